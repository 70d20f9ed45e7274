#include "screen/vision/text_lines.h"

#include <algorithm>
#include <cmath>
#include <opencv2/imgproc.hpp>

#include "screen/vision/mat.h"

namespace corvane {
namespace {

constexpr int STROKE_WIDTH = 7;   // wider things are no strokes
constexpr int CLEAR_STROKE = 55;  // how far one stands out against what lies around it
constexpr int TEXT_BRIGHTNESS = 140;
constexpr int LEAST_INK = 500;     // of one colour, by its brightness; about ten pixels
constexpr int LEAST_DENSITY = 20;  // of text in a row, 255 being all ink
constexpr float FAINT_STROKE = 1;  // ink in a column, in pixels
constexpr std::size_t MOST_COLOURS = 12;
constexpr int SMALLEST_TEXT = 7, LARGEST_TEXT = 48;  // height in pixels

using Colour = cv::Vec3f;  // blue, green, red

// As it strikes the eye: pure red and blue are dark, yet legible.
int brightness(const cv::Vec3b& pixel) {
  const int grey = (pixel[0] * 29 + pixel[1] * 150 + pixel[2] * 77) >> 8;
  return (6 * grey + 4 * std::max({pixel[0], pixel[1], pixel[2]})) / 10;
}

// Colours in 32 steps a channel.
constexpr std::size_t STEPS = 32768;
int step_of(const cv::Vec3b& pixel) {
  return (pixel[0] >> 3) | (pixel[1] >> 3) << 5 | (pixel[2] >> 3) << 10;
}
cv::Vec3b middle_of(int step) {
  const auto channel = [](int value) { return std::uint8_t((value & 31) * 8 + 4); };
  return {channel(step), channel(step >> 5), channel(step >> 10)};
}

// How much of a pixel is covered by a letter in `colour`, 0 to 1: its edges are darker, never of another hue.
float coverage(const cv::Vec3b& pixel, const Colour& colour) {
  const cv::Vec3f given = pixel;
  const float share = given.dot(colour) / colour.dot(colour);
  const cv::Vec3f rest = given - share * colour;
  const float other_hue = std::sqrt(rest.dot(rest));
  float covered = std::clamp((share - .35F) / .6F, 0.F, 1.F) * std::clamp(1.6F - other_hue / 35, 0.F, 1.F);
  if (share > 1.15F) covered *= std::clamp(1 - (share - 1.15F) * 5, 0.F, 1.F);
  return covered;
}

// How far each pixel stands out as part of a thin bright stroke.
cv::Mat find_strokes(const cv::Mat& picture) {
  cv::Mat bright(picture.size(), CV_8U);
  for (int y = 0; y < picture.rows; ++y) {
    const auto* from = picture.ptr<cv::Vec3b>(y);
    auto* to = bright.ptr<std::uint8_t>(y);
    for (int x = 0; x < picture.cols; ++x) to[x] = std::uint8_t(brightness(from[x]));
  }
  // In a dark frame, or strokes at the edge would be lost.
  constexpr int FRAME = STROKE_WIDTH / 2 + 1;
  cv::Mat framed, strokes;
  cv::copyMakeBorder(bright, framed, FRAME, FRAME, FRAME, FRAME, cv::BORDER_CONSTANT, cv::Scalar(0));
  cv::morphologyEx(framed, strokes, cv::MORPH_TOPHAT,
                   cv::getStructuringElement(cv::MORPH_RECT, {STROKE_WIDTH, STROKE_WIDTH}));
  return strokes(cv::Rect(FRAME, FRAME, picture.cols, picture.rows));
}

// The commonest colours of strokes, no two of which take the same pixels.
std::vector<Colour> find_text_colours(const cv::Mat& picture, const cv::Mat& strokes) {
  std::vector<int> weight(STEPS);
  for (int y = 0; y < picture.rows; ++y) {
    const auto* pixel = picture.ptr<cv::Vec3b>(y);
    const auto* stroke = strokes.ptr<std::uint8_t>(y);
    for (int x = 0; x < picture.cols; ++x) {
      const int bright = brightness(pixel[x]);
      if (stroke[x] >= CLEAR_STROKE && bright >= TEXT_BRIGHTNESS)
        weight[std::size_t(step_of(pixel[x]))] += bright - 60;
    }
  }
  std::vector<int> order;
  for (int step = 0; step < int(weight.size()); ++step) {
    if (weight[std::size_t(step)] > LEAST_INK) order.push_back(step);
  }
  std::sort(order.begin(), order.end(),
            [&](int a, int b) { return weight[std::size_t(a)] > weight[std::size_t(b)]; });

  std::vector<Colour> colours;
  for (int step : order) {
    const cv::Vec3b middle = middle_of(step);
    const bool taken = std::any_of(colours.begin(), colours.end(),
                                   [&](const Colour& colour) { return coverage(middle, colour) > .4F; });
    if (taken) continue;
    colours.emplace_back(middle);
    if (colours.size() == MOST_COLOURS) break;
  }
  return colours;
}

// For each colour, which strokes may be written in it.
std::vector<cv::Mat> separate(const cv::Mat& picture, const cv::Mat& strokes,
                              const std::vector<Colour>& colours) {
  constexpr int UNKNOWN = -1;
  std::vector<int> possible_of(STEPS, UNKNOWN);  // a bit for each colour
  const auto possible = [&](const cv::Vec3b& pixel) {
    int& bits = possible_of[std::size_t(step_of(pixel))];
    if (bits == UNKNOWN) {
      bits = 0;
      for (std::size_t i = 0; i < colours.size(); ++i) {
        if (coverage(middle_of(step_of(pixel)), colours[i]) > .5F) bits |= 1 << i;
      }
    }
    return bits;
  };
  std::vector<cv::Mat> masks;
  for (std::size_t i = 0; i < colours.size(); ++i) masks.push_back(cv::Mat::zeros(picture.size(), CV_8U));
  for (int y = 0; y < picture.rows; ++y) {
    const auto* pixel = picture.ptr<cv::Vec3b>(y);
    const auto* stroke = strokes.ptr<std::uint8_t>(y);
    for (int x = 0; x < picture.cols; ++x) {
      if (stroke[x] < CLEAR_STROKE) continue;
      const int bits = possible(pixel[x]);
      for (std::size_t i = 0; bits >> i; ++i) {
        if (bits >> i & 1) masks[i].at<std::uint8_t>(y, x) = 255;
      }
    }
  }
  return masks;
}

// A stretch of text in one colour.
struct Piece {
  cv::Rect box;
  Colour colour;
  double weight;  // how much bright ink it has
};

struct Line {
  cv::Rect box;
  std::vector<Piece> pieces;  // side by side
};

// Where a colour's strokes stand close together in a row.
void find_pieces(const cv::Mat& mask, const cv::Mat& strokes, const Colour& colour,
                 std::vector<Piece>& pieces) {
  cv::Mat dense;
  cv::boxFilter(mask, dense, CV_8U, {25, 3});
  cv::threshold(dense, dense, LEAST_DENSITY, 255, cv::THRESH_BINARY);
  cv::Mat labels, stats, centres;
  const int count = cv::connectedComponentsWithStats(dense, labels, stats, centres, 8);
  for (int i = 1; i < count; ++i) {
    const cv::Rect area(stats.at<int>(i, cv::CC_STAT_LEFT), stats.at<int>(i, cv::CC_STAT_TOP),
                        stats.at<int>(i, cv::CC_STAT_WIDTH), stats.at<int>(i, cv::CC_STAT_HEIGHT));
    if (area.height < 4) continue;
    const cv::Rect ink = cv::boundingRect(mask(area));
    if (ink.height < 4) continue;
    const cv::Rect box = ink + area.tl();
    const double bright = brightness(cv::Vec3b(colour)) - 60;
    pieces.push_back(
        {box, colour, bright * bright * cv::mean(strokes(box), mask(box))[0] * cv::countNonZero(mask(box))});
  }
}

int gap(const cv::Rect& a, const cv::Rect& b) {  // below 0 when one is above the other
  return std::max(a.x, b.x) - std::min(a.br().x, b.br().x);
}

bool on_one_row(const cv::Rect& a, const cv::Rect& b) {
  const int shared = std::min(a.br().y, b.br().y) - std::max(a.y, b.y);
  return shared * 2 > std::min(a.height, b.height);
}

// Names, brackets and numbers of one line may each have a colour of their own. But what shines through
// between the letters, a bar or the world, has a colour, too: where two claim a place, the brighter ink wins.
std::vector<Line> join_lines(std::vector<Piece> pieces) {
  std::sort(pieces.begin(), pieces.end(), [](const Piece& a, const Piece& b) { return a.weight > b.weight; });
  std::vector<Line> lines;
  for (const Piece& piece : pieces) {
    const auto shines_through = [&](const Line& line) {
      return on_one_row(line.box, piece.box) &&
             std::any_of(line.pieces.begin(), line.pieces.end(), [&](const Piece& other) {
               return -gap(other.box, piece.box) * 4 > std::min(piece.box.width, other.box.width);
             });
    };
    if (std::any_of(lines.begin(), lines.end(), shines_through)) continue;
    lines.push_back({piece.box, {piece}});
  }
  const auto belong_together = [](const Line& a, const Line& b) {
    return on_one_row(a.box, b.box) && gap(a.box, b.box) <= 2 * std::max({a.box.height, b.box.height, 12});
  };
  for (std::size_t before = 0; before != lines.size();) {
    before = lines.size();
    for (std::size_t i = 0; i < lines.size(); ++i) {
      for (std::size_t j = i + 1; j < lines.size();) {
        if (!belong_together(lines[i], lines[j])) {
          ++j;
          continue;
        }
        lines[i].box |= lines[j].box;
        lines[i].pieces.insert(lines[i].pieces.end(), lines[j].pieces.begin(), lines[j].pieces.end());
        lines.erase(lines.begin() + std::ptrdiff_t(j));
      }
    }
  }
  return lines;
}

// How black a pixel is on the picture that the engine gets, 0 to 1.
float ink_at(const cv::Mat& picture, const cv::Mat& strokes, int x, int y, const Colour& colour) {
  const float clear = std::min(1.F, float(strokes.at<std::uint8_t>(y, x)) / CLEAR_STROKE);
  return clear * coverage(picture.at<cv::Vec3b>(y, x), colour);
}

// The thin strokes of some letters are too faint to be found by themselves, but not beside the line's others.
void add_faint_ends(const cv::Mat& picture, const cv::Mat& strokes, Line& line) {
  const auto by_right_end = [](const Piece& piece) { return piece.box.br().x; };
  const Colour& colour = std::ranges::max_element(line.pieces, {}, by_right_end)->colour;
  const int most_room = line.box.height * 3 / 4;
  int end = line.box.br().x;
  for (int x = end; x < std::min(picture.cols, end + most_room); ++x) {
    float ink = 0;
    for (int y = line.box.y; y < line.box.br().y; ++y) ink += ink_at(picture, strokes, x, y, colour);
    if (ink >= FAINT_STROKE) end = x + 1;
  }
  line.box.width = end - line.box.x;
}

TextLinePicture lift(const cv::Mat& picture, const cv::Mat& strokes, const Line& line) {
  constexpr int MARGIN = 3;
  const cv::Rect area = cv::Rect(line.box.x - MARGIN, line.box.y - MARGIN, line.box.width + 2 * MARGIN,
                                 line.box.height + 2 * MARGIN) &
                        cv::Rect(0, 0, picture.cols, picture.rows);
  std::vector<const Colour*> colour_at;
  for (int x = area.x; x < area.br().x; ++x) {
    const auto distance = [x](const Piece& piece) {
      return std::max({piece.box.x - x, x - piece.box.br().x, 0});
    };
    colour_at.push_back(
        &std::min_element(line.pieces.begin(), line.pieces.end(), [&](const Piece& a, const Piece& b) {
           return distance(a) < distance(b);
         })->colour);
  }
  cv::Mat ink(area.size(), CV_8U);
  for (int y = 0; y < area.height; ++y) {
    auto* to = ink.ptr<std::uint8_t>(y);
    for (int x = 0; x < area.width; ++x) {
      const float covered = ink_at(picture, strokes, area.x + x, area.y + y, *colour_at[std::size_t(x)]);
      to[x] = std::uint8_t(255 - std::min(255.F, 255 * covered));
    }
  }
  return {ink, {line.box.x, line.box.y, line.box.width, line.box.height}};
}

}  // namespace

std::vector<TextLinePicture> find_text_lines(const Picture& picture) {
  if (picture.empty()) return {};
  cv::Mat pixels = mat_of(picture);
  if (pixels.channels() == 1) cv::cvtColor(pixels, pixels, cv::COLOR_GRAY2BGR);
  const cv::Mat strokes = find_strokes(pixels);
  const std::vector<Colour> colours = find_text_colours(pixels, strokes);

  const std::vector<cv::Mat> masks = separate(pixels, strokes, colours);

  std::vector<Piece> pieces;
  for (std::size_t i = 0; i < colours.size(); ++i) find_pieces(masks[i], strokes, colours[i], pieces);
  std::vector<Line> lines = join_lines(std::move(pieces));
  std::erase_if(lines, [](const Line& line) {
    return line.box.height < SMALLEST_TEXT || line.box.height > LARGEST_TEXT;
  });
  for (Line& line : lines) add_faint_ends(pixels, strokes, line);
  std::sort(lines.begin(), lines.end(), [](const Line& a, const Line& b) {
    return std::pair(a.box.y, a.box.x) < std::pair(b.box.y, b.box.x);
  });
  std::vector<TextLinePicture> result;
  for (const Line& line : lines) result.push_back(lift(pixels, strokes, line));
  return result;
}

}  // namespace corvane
