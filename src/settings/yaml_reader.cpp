#include "settings/yaml_reader.h"

#include <fmt/format.h>
#include <yaml.h>

#include <map>

#include "base/text_utils.h"
#include "settings/config_tree.h"
#include "settings/yaml_scalars.h"

namespace corvane {
namespace {

constexpr int MAX_DEPTH = 200;
constexpr std::string_view TAG_PREFIX = "tag:yaml.org,2002:";

struct Event : yaml_event_t {
  Event() : yaml_event_t{} {}
  Event(const Event&) = delete;
  Event& operator=(const Event&) = delete;
  ~Event() { yaml_event_delete(this); }
};

std::string text_of(const yaml_char_t* text) {
  return text ? reinterpret_cast<const char*>(text) : "";
}

// A value's size in memory, roughly.
std::size_t weight(const ConfigValue& value) {
  std::size_t total = 1;
  if (const auto* text = value.as<std::string>()) total += text->size() / sizeof(ConfigValue);
  if (const auto* items = value.as<ConfigSequence>()) {
    for (const auto& item : *items) total += weight(item);
  }
  if (const auto* entries = value.as<ConfigMapping>()) {
    for (const auto& [key, entry] : *entries) total += weight(key) + weight(entry);
  }
  return total;
}

class Reader {
 public:
  Reader(std::string_view text, const std::string& source) : source_(source) {
    if (!yaml_parser_initialize(&parser_)) throw std::bad_alloc();
    yaml_parser_set_encoding(&parser_, YAML_UTF8_ENCODING);
    yaml_parser_set_input_string(&parser_, reinterpret_cast<const unsigned char*>(text.data()), text.size());
  }
  Reader(const Reader&) = delete;
  Reader& operator=(const Reader&) = delete;
  ~Reader() { yaml_parser_delete(&parser_); }

  ConfigValue read_document() {
    Event event;
    next(event);  // the stream's start
    Event start;
    next(start);
    if (start.type == YAML_STREAM_END_EVENT) return {};
    ConfigValue root = read_next(0);
    Event end;
    next(end);
    Event last;
    next(last);
    if (last.type != YAML_STREAM_END_EVENT) fail("expected a single document", last.start_mark);
    return root;
  }

 private:
  [[noreturn]] void fail(std::string_view problem, const yaml_mark_t& mark) const {
    throw YamlError(
        fmt::format("{}, in \"{}\", line {}, column {}", problem, source_, mark.line + 1, mark.column + 1));
  }

  void next(Event& event) {
    if (yaml_parser_parse(&parser_, &event)) return;
    if (parser_.error == YAML_MEMORY_ERROR) throw std::bad_alloc();
    if (parser_.error == YAML_READER_ERROR) {
      throw YamlError(
          fmt::format("{}, in \"{}\", position {}", parser_.problem, source_, parser_.problem_offset));
    }
    fail(parser_.problem ? parser_.problem : "unreadable", parser_.problem_mark);
  }

  ConfigValue read_next(int depth) {
    Event event;
    next(event);
    return read_node(event, depth);
  }

  ConfigValue read_node(const Event& event, int depth) {
    if (depth > MAX_DEPTH) fail("nested too deeply", event.start_mark);
    switch (event.type) {
      case YAML_ALIAS_EVENT:
        return read_alias(event);
      case YAML_SCALAR_EVENT:
        return remember(event.data.scalar.anchor, read_scalar(event));
      case YAML_SEQUENCE_START_EVENT:
        expect_tag(event, event.data.sequence_start.tag, "seq");
        return remember(event.data.sequence_start.anchor, read_sequence(depth));
      default:
        expect_tag(event, event.data.mapping_start.tag, "map");
        return remember(event.data.mapping_start.anchor, read_mapping(depth));
    }
  }

  ConfigValue remember(const yaml_char_t* anchor, ConfigValue value) {
    if (anchor) anchors_[text_of(anchor)] = value;
    return value;
  }

  // Every alias is a copy: a few lines of aliases to aliases would otherwise fill the memory.
  ConfigValue read_alias(const Event& event) {
    constexpr std::size_t MOST_COPIED = 1'000'000;
    const auto anchor = anchors_.find(text_of(event.data.alias.anchor));
    if (anchor == anchors_.end()) fail("found undefined alias", event.start_mark);
    copied_ += weight(anchor->second);
    if (copied_ > MOST_COPIED) fail("aliases grow too large", event.start_mark);
    return anchor->second;
  }

  void expect_tag(const Event& event, const yaml_char_t* tag, std::string_view plain) const {
    const std::string name = text_of(tag);
    if (name.empty() || name == "!" || name == fmt::format("{}{}", TAG_PREFIX, plain)) return;
    fail("not plain data: " + name, event.start_mark);
  }

  ConfigValue read_scalar(const Event& event) const {
    const auto& scalar = event.data.scalar;
    std::string text(reinterpret_cast<const char*>(scalar.value), scalar.length);
    if (scalar.plain_implicit) return read_plain_scalar(text);
    const std::string tag = text_of(scalar.tag);
    if (scalar.quoted_implicit || tag == "!" || tag == fmt::format("{}str", TAG_PREFIX)) return text;

    ConfigValue value = read_plain_scalar(text);
    const auto is_tagged = [&](std::string_view type) {
      return tag == fmt::format("{}{}", TAG_PREFIX, type);
    };
    const auto* whole = value.as<std::int64_t>();
    if (is_tagged("float") && whole) return static_cast<double>(*whole);
    if ((is_tagged("null") && value.is_null()) || (is_tagged("bool") && value.as<bool>()) ||
        (is_tagged("int") && whole) || (is_tagged("float") && value.as<double>()) ||
        (is_tagged("timestamp") && value.as<ConfigTimestamp>())) {
      return value;
    }
    fail("not plain data: " + tag, event.start_mark);
  }

  ConfigSequence read_sequence(int depth) {
    ConfigSequence items;
    while (true) {
      Event event;
      next(event);
      if (event.type == YAML_SEQUENCE_END_EVENT) return items;
      items.push_back(read_node(event, depth + 1));
    }
  }

  ConfigMapping read_mapping(int depth) {
    ConfigMapping merged;
    ConfigMapping own;
    while (true) {
      Event event;
      next(event);
      if (event.type == YAML_MAPPING_END_EVENT) break;
      const bool merges = event.type == YAML_SCALAR_EVENT && event.data.scalar.plain_implicit &&
                          text_of(event.data.scalar.value) == "<<";
      ConfigValue key = read_node(event, depth + 1);
      if (key.as<ConfigSequence>() || key.as<ConfigMapping>()) fail("found unhashable key", event.start_mark);
      ConfigValue value = read_next(depth + 1);
      if (merges) {
        merge_into(merged, value, event);
      } else {
        // Players append a section that stands further up already: what both say counts.
        ConfigMapping entry;
        entry.set(key, std::move(value));
        own = deep_merge_mapping(std::move(own), entry);
      }
    }
    // What a mapping says itself wins over what it merges, wherever the "<<" stands.
    if (merged.empty()) return own;
    for (const auto& [key, value] : own) merged.set(key, value);
    return merged;
  }

  void merge_into(ConfigMapping& merged, const ConfigValue& value, const Event& event) const {
    if (const auto* entries = value.as<ConfigMapping>()) {
      for (const auto& [key, entry] : *entries) merged.set(key, entry);
    } else if (const auto* items = value.as<ConfigSequence>()) {
      // Of several, the first that has a key wins.
      for (auto item = items->rbegin(); item != items->rend(); ++item) {
        if (!item->as<ConfigMapping>()) fail("expected a mapping for merging", event.start_mark);
        merge_into(merged, *item, event);
      }
    } else {
      fail("expected a mapping or list of mappings for merging", event.start_mark);
    }
  }

  const std::string& source_;
  yaml_parser_t parser_;
  std::map<std::string, ConfigValue> anchors_;
  std::size_t copied_ = 0;
};

}  // namespace

ConfigValue read_yaml(std::string_view text, const std::string& source) {
  return Reader(without_byte_order_mark(text), source).read_document();
}

}  // namespace corvane
