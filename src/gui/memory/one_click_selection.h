#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace corvane {

// The number that an option such as "007 話島-中央" begins with; none when there is none above 0.
std::optional<int> extract_one_click_option_index(std::string_view option);

// Which locations of the shown profile a run covers. Each profile's last selection comes back with it.
class OneClickSelection {
 public:
  // Takes a profile's options. Without an earlier selection, or after an empty one, all are selected.
  void show(std::vector<std::string> options, std::string profile_label);
  // Indices that no option has are dropped.
  void select(const std::set<int>& indices);

  const std::vector<std::string>& options() const { return options_; }
  const std::set<int>& selected() const { return selected_; }
  std::vector<std::string> selected_options() const;
  int selectable_count() const;  // options that have an index
  std::string hint() const;
  bool nothing_selected() const { return selected_.empty() && selectable_count() > 0; }

 private:
  std::set<int> all_indices() const;

  std::vector<std::string> options_;
  std::set<int> selected_;
  std::string profile_label_;
  std::map<std::string, std::set<int>> selected_by_profile_;
};

}  // namespace corvane
