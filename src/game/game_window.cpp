#include "game/game_window.h"

#include <string>
#include <vector>

#include "base/app_identity.h"
#include "base/text_utils.h"
#include "settings/lenient_values.h"
#include "settings/number_settings.h"

namespace corvane {
namespace {

std::vector<std::string> keywords_of(const ConfigValue& value) {
  const auto* list = value.as<ConfigSequence>();
  std::vector<std::string> keywords;
  for (const ConfigValue& entry : list ? *list : ConfigSequence{value}) {
    if (std::string keyword = read_entry(entry); !keyword.empty()) keywords.push_back(std::move(keyword));
  }
  return keywords;
}

WindowSearch search_for(const ConfigManager& settings, const ConfigValue& aliases,
                        std::int64_t min_match_score) {
  return {
      .title = read_entry(settings.get("game_window.window_title", "Lineage Classic")),
      .fallback_keywords = keywords_of(aliases),
      // The control panel's own title may name the game, too.
      .exclude_titles = {read_entry(settings.get("disguise.window_title", "")), std::string(APP_BRAND_NAME)},
      .min_match_score = static_cast<int>(min_match_score),
  };
}

}  // namespace

WindowSearch read_game_window_search(const ConfigManager& settings) {
  const ConfigSequence names{"Lineage", "天堂"};
  WindowSearch search = search_for(settings, settings.get("game_window.window_title_aliases", names), 1);
  if (to_lower(search.title).find("lineage") != std::string::npos) search.fallback_keywords.push_back("天堂");
  return search;
}

WindowSearch read_screen_info_window_search(const ConfigManager& settings) {
  return search_for(settings, settings.get("screen_info.window_aliases", ConfigSequence{}),
                    whole_setting(settings, "screen_info.window_min_match_score", 900, {1, 100000}));
}

std::optional<WindowRecord> GameWindow::find() const {
  return find_window_rect(search_);
}

std::vector<WindowRecord> GameWindow::find_all() const {
  return find_windows(search_);
}

}  // namespace corvane
