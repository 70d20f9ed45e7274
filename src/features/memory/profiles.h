#pragma once

#include <span>
#include <string>
#include <string_view>

// The versions of the game's talking scroll. Each character class sees another list of locations.
namespace corvane {

enum class ProfileSource { Embedded, File };

struct OneClickProfileDefinition {
  std::string label;
  std::string file_path = {};
  ProfileSource source = ProfileSource::Embedded;
};

// One entry of the scroll's list: its name, and where to click in a game window of 1280 × 960.
struct EmbeddedPoint {
  std::string_view name;
  int x;
  int y;
};

inline constexpr std::string_view DEFAULT_ACTIVE_PROFILE = "通用";

// In the order in which the player chooses among them.
std::span<const OneClickProfileDefinition> profile_definitions();

// Both trim the label. Null, and no points, for a label that no profile has.
const OneClickProfileDefinition* get_profile_definition(std::string_view label);
std::span<const EmbeddedPoint> get_profile_points(std::string_view label);

}  // namespace corvane
