#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace corvane {

class ConfigValue;
using ConfigSequence = std::vector<ConfigValue>;

// Keys in the order of the file. A key is whatever the file makes of it; lookups find text keys only.
class ConfigMapping {
 public:
  using Entry = std::pair<ConfigValue, ConfigValue>;

  ConfigMapping() = default;
  ConfigMapping(std::initializer_list<std::pair<std::string, ConfigValue>> entries);

  const ConfigValue* find(std::string_view key) const;
  ConfigValue* find(std::string_view key);
  // An existing key keeps its place, a new one goes last, with null.
  ConfigValue& operator[](const ConfigValue& key);
  ConfigValue& set(const ConfigValue& key, ConfigValue value);

  bool empty() const;
  std::size_t size() const;
  std::vector<Entry>::const_iterator begin() const;
  std::vector<Entry>::const_iterator end() const;
  bool operator==(const ConfigMapping&) const;

 private:
  std::vector<Entry> entries_;
};

// A date or time as the file writes it.
struct ConfigTimestamp {
  std::string text;
  bool operator==(const ConfigTimestamp&) const = default;
};

// One value of the settings: YAML's plain data, owned and copied like any other value.
class ConfigValue {
 public:
  using Data = std::variant<std::monostate, bool, std::int64_t, double, std::string, ConfigTimestamp,
                            ConfigSequence, ConfigMapping>;

  ConfigValue() = default;  // null
  ConfigValue(bool value) : data_(value) {}
  ConfigValue(int value) : data_(std::int64_t{value}) {}
  ConfigValue(std::int64_t value) : data_(value) {}
  ConfigValue(double value) : data_(value) {}
  ConfigValue(const char* text) : data_(std::string(text)) {}
  ConfigValue(std::string text) : data_(std::move(text)) {}
  ConfigValue(ConfigTimestamp time) : data_(std::move(time)) {}
  ConfigValue(ConfigSequence items) : data_(std::move(items)) {}
  ConfigValue(ConfigMapping entries) : data_(std::move(entries)) {}

  bool is_null() const { return std::holds_alternative<std::monostate>(data_); }
  // The value when it is of type T, else null: `if (const auto* text = value.as<std::string>())`.
  template <typename T>
  const T* as() const {
    return std::get_if<T>(&data_);
  }
  template <typename T>
  T* as() {
    return std::get_if<T>(&data_);
  }

  const Data& data() const { return data_; }
  bool operator==(const ConfigValue&) const = default;

 private:
  Data data_;
};

}  // namespace corvane
