#include "settings/config_value.h"

#include <algorithm>

namespace corvane {

ConfigMapping::ConfigMapping(std::initializer_list<std::pair<std::string, ConfigValue>> entries) {
  for (const auto& [key, value] : entries) set(key, value);
}

const ConfigValue* ConfigMapping::find(std::string_view key) const {
  for (const auto& [name, value] : entries_) {
    if (const auto* text = name.as<std::string>(); text && *text == key) return &value;
  }
  return nullptr;
}

ConfigValue* ConfigMapping::find(std::string_view key) {
  return const_cast<ConfigValue*>(std::as_const(*this).find(key));
}

ConfigValue& ConfigMapping::operator[](const ConfigValue& key) {
  const auto entry =
      std::find_if(entries_.begin(), entries_.end(), [&](const Entry& e) { return e.first == key; });
  return entry != entries_.end() ? entry->second : entries_.emplace_back(key, ConfigValue()).second;
}

ConfigValue& ConfigMapping::set(const ConfigValue& key, ConfigValue value) {
  return (*this)[key] = std::move(value);
}

bool ConfigMapping::empty() const {
  return entries_.empty();
}

std::size_t ConfigMapping::size() const {
  return entries_.size();
}

std::vector<ConfigMapping::Entry>::const_iterator ConfigMapping::begin() const {
  return entries_.begin();
}

std::vector<ConfigMapping::Entry>::const_iterator ConfigMapping::end() const {
  return entries_.end();
}

bool ConfigMapping::operator==(const ConfigMapping& other) const {
  return entries_ == other.entries_;
}

}  // namespace corvane
