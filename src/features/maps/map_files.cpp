#include "features/maps/map_files.h"

#include <fmt/format.h>

#include <array>
#include <charconv>
#include <string_view>

#include "base/paths.h"
#include "features/maps/map_log.h"

namespace corvane {
namespace {

namespace fs = std::filesystem;

std::string with_one_decimal(double number) {
  std::array<char, 32> text;
  const auto [end, _] =
      std::to_chars(text.data(), text.data() + text.size(), number, std::chars_format::fixed, 1);
  return {text.data(), end};
}

}  // namespace

fs::path get_maps_dir(const fs::path& runtime_dir) {
  fs::path folder = runtime_dir / "assets" / "maps";
  std::error_code failure;
  fs::create_directories(folder, failure);
  if (failure) map_log.warning("無法建立地圖資料夾 {}：{}", folder.string(), failure.message());
  return folder;
}

bool delete_map(const fs::path& map) {
  if (!is_file(map)) return false;
  try {
    fs::remove(map);
  } catch (const fs::filesystem_error&) {
    map_log.exception("刪除地圖失敗：{}", map.string());
    return false;
  }
  map_log.info("已刪除地圖：{}", map.string());
  return true;
}

std::string format_file_size(std::uintmax_t bytes) {
  constexpr std::uintmax_t KB = 1024;
  constexpr std::uintmax_t MB = KB * KB;
  if (bytes < KB) return fmt::format("{} B", bytes);
  if (bytes < MB) return with_one_decimal(static_cast<double>(bytes) / KB) + " KB";
  return with_one_decimal(static_cast<double>(bytes) / MB) + " MB";
}

std::string describe_map(const fs::path& map) {
  if (!is_file(map)) return "未下載";
  std::error_code unreadable;
  const std::uintmax_t size = fs::file_size(map, unreadable);
  return unreadable ? "已下載" : fmt::format("已下載（{}）", format_file_size(size));
}

}  // namespace corvane
