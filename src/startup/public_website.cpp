#include "startup/public_website.h"

#include <QDesktopServices>
#include <QUrl>

#include "base/text_utils.h"
#include "log/logger.h"
#include "settings/lenient_values.h"

namespace corvane {
namespace {

std::string website_address(const ConfigManager& settings) {
  return trim(read_text(settings.get("about.public_website_url", ConfigValue())));
}

}  // namespace

bool has_public_website(const ConfigManager& settings) {
  return !website_address(settings).empty();
}

bool open_public_website(const ConfigManager& settings) {
  const std::string address = website_address(settings);
  if (address.empty()) {
    logging::root.info("未設定官方網站網址");
    return false;
  }
  const QUrl url(QString::fromStdString(address), QUrl::StrictMode);
  // Anything else, such as a file, would be opened by whatever program the desktop has for it.
  const bool web = url.isValid() && (url.scheme() == "https" || url.scheme() == "http");
  if (web && QDesktopServices::openUrl(url)) return true;
  logging::root.warning("無法開啟官方網站: {}", address);
  return false;
}

}  // namespace corvane
