#include "startup/about_texts.h"

#include "base/app_identity.h"
#include "settings/lenient_values.h"
#include "startup/public_website.h"

namespace corvane {

AboutTexts read_about_texts(const ConfigManager& settings) {
  return {
      .content =
          {
              .title = get_app_name(),
              .description = "放在遊戲旁邊的控制面板，用真實的鍵盤與滑鼠輸入代勞重複的操作。",
              .features_title = "主要功能",
              .features = {{
                  "快速記憶地點",
                  "一鍵記憶整份地點清單",
                  "自動施法與累積加速",
                  "左鍵連點與自動撿物（F4）",
                  "自動打字",
                  "快速話術",
                  "一鍵退隊",
                  "下載並檢視地監地圖",
              }},
              .coming_soon = "",
          },
      .version = std::string(APP_VERSION),
      .warning = "使用本工具可能違反遊戲規章而有鎖帳號之風險。請自行評估後再斟酌使用。",
      .contact_email = read_entry(settings.get("about.contact_email", ConfigValue())),
      .open_website = has_public_website(settings) ? [&settings] { open_public_website(settings); }
                                                   : std::function<void()>(),
  };
}

}  // namespace corvane
