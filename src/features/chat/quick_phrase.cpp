#include "features/chat/quick_phrase.h"

#include <utility>

#include "base/text_utils.h"
#include "features/say_in_chat.h"

namespace corvane {

QuickPhrase::QuickPhrase(const FeatureServices& services, QuickPhraseCard& card, FeatureRun& auto_type)
    : services_(services),
      auto_type_(auto_type),
      run_(services,
           {.feature = Feature::QuickPhrase,
            .thread_name = "remember-location-auto-type-quick",
            .failure = danger("快捷話術送出失敗")},
           card) {
  card.bind({.send = [this](const std::string& text) { send(text); }});
  card.show_phrases(load_quick_phrases(services.settings));
}

void QuickPhrase::send(const std::string& text) {
  const std::string phrase = trim(text);
  if (phrase.empty()) return run_.refuse(info("請先輸入話術內容"));
  if (auto_type_.gives_way()) return run_.refuse(info("快捷話術送出中"));
  if (!auto_type_.running()) return say(phrase, info("快捷話術送出中"));
  auto_type_.stop(muted("已停止自動說話，送出快速話術中"), [this, phrase] { say(phrase, {}); });
}

void QuickPhrase::say(const std::string& phrase, Status status) {
  run_.start(std::move(status), [this, phrase](const RunStop& stop, const auto& sender) {
    return say_in_chat_once(phrase, services_, *sender, "auto_type_quick_send", stop);
  });
}

}  // namespace corvane
