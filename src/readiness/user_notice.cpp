#include "readiness/user_notice.h"

#include <string_view>

#include "base/text_utils.h"
#include "log/logger.h"

namespace corvane {
namespace {

std::string_view word(NoticeLevel level) {
  switch (level) {
    case NoticeLevel::Info:
      return "info";
    case NoticeLevel::Warning:
      return "warning";
    case NoticeLevel::Error:
      return "error";
  }
  return "";
}

std::string on_one_line(std::string text) {
  constexpr std::string_view SEPARATOR = " | ";
  for (std::size_t at = 0; (at = text.find('\n', at)) != text.npos; at += SEPARATOR.size()) {
    text.replace(at, 1, SEPARATOR);
  }
  return text;
}

}  // namespace

bool notify_user(const ShowNotice& show, Notice notice) {
  notice.message = trim(notice.message);
  if (notice.message.empty()) return true;
  if (notice.title.empty()) notice.title = Notice{}.title;
  logging::root.info("使用者提示[{}]: {}", word(notice.level), on_one_line(notice.message));
  try {
    return show(notice);
  } catch (...) {
    logging::root.exception("顯示提示視窗失敗");
    return true;
  }
}

}  // namespace corvane
