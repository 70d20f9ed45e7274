#include "gui/memory/one_click_selection.h"

#include <algorithm>
#include <charconv>

#include "base/text_utils.h"

namespace corvane {
namespace {

std::vector<std::string> without_blank(const std::vector<std::string>& texts) {
  std::vector<std::string> kept;
  for (const std::string& text : texts) {
    if (std::string trimmed = trim(text); !trimmed.empty()) kept.push_back(std::move(trimmed));
  }
  return kept;
}

}  // namespace

std::optional<int> extract_one_click_option_index(std::string_view option) {
  const std::string text = trim(option);
  int index = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), index);
  if (error != std::errc() || index <= 0) return std::nullopt;
  return index;
}

void OneClickSelection::show(std::vector<std::string> options, std::string profile_label) {
  options_ = without_blank(options);
  profile_label_ = trim(profile_label);
  if (options_.empty()) {
    // The profile's points may only be missing for now: what was selected for it stays remembered.
    selected_.clear();
    return;
  }
  const auto remembered = selected_by_profile_.find(profile_label_);
  const bool has_selection = remembered != selected_by_profile_.end() && !remembered->second.empty();
  select(has_selection ? std::set<int>(remembered->second) : all_indices());
}

void OneClickSelection::select(const std::set<int>& indices) {
  const std::set<int> allowed = all_indices();
  selected_.clear();
  std::set_intersection(indices.begin(), indices.end(), allowed.begin(), allowed.end(),
                        std::inserter(selected_, selected_.end()));
  if (!profile_label_.empty()) selected_by_profile_[profile_label_] = selected_;
}

std::vector<std::string> OneClickSelection::selected_options() const {
  std::vector<std::string> chosen;
  for (const std::string& option : options_) {
    const std::optional<int> index = extract_one_click_option_index(option);
    if (index && selected_.contains(*index)) chosen.push_back(option);
  }
  return chosen;
}

int OneClickSelection::selectable_count() const {
  return static_cast<int>(std::count_if(options_.begin(), options_.end(), [](const std::string& option) {
    return extract_one_click_option_index(option).has_value();
  }));
}

std::string OneClickSelection::hint() const {
  return "已勾選：" + std::to_string(selected_.size()) + "/" + std::to_string(selectable_count());
}

std::set<int> OneClickSelection::all_indices() const {
  std::set<int> indices;
  for (const std::string& option : options_) {
    if (const std::optional<int> index = extract_one_click_option_index(option)) indices.insert(*index);
  }
  return indices;
}

}  // namespace corvane
