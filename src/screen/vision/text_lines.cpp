#include "screen/vision/text_lines.h"

#include <algorithm>
#include <opencv2/imgproc.hpp>

#include "screen/vision/mat.h"
#include "screen/vision/text_ink.h"

namespace corvane {
namespace {

// A stretch of text in one colour.
struct Piece {
  cv::Rect box;
  const Ink* ink;
  double weight;  // how much bright ink it has
};

struct Line {
  cv::Rect box;
  std::vector<Piece> pieces;  // side by side
};

// Whether strokes go on above and below. Those of grass and walls do; a line of text stands between clear
// rows.
bool runs_on(const cv::Mat& letters, const cv::Rect& box) {
  constexpr int ROWS = 2;
  const cv::Rect taller =
      cv::Rect(box.x, box.y - ROWS, box.width, box.height + 2 * ROWS) & cv::Rect({}, letters.size());
  const double inside = cv::countNonZero(letters(box));
  const double around = cv::countNonZero(letters(taller)) - inside;
  return around * box.area() > 0.3 * inside * (taller.area() - box.area());
}

// Where letters of one colour stand close together in a row.
std::vector<Piece> find_pieces(const Ink& ink, const cv::Mat& strokes) {
  constexpr int LEAST_DENSITY = 9;  // of 255; a thin "1" has 10
  cv::Mat dense;
  cv::boxFilter(ink.letters, dense, CV_8U, {25, 3});
  cv::threshold(dense, dense, LEAST_DENSITY, 255, cv::THRESH_BINARY);
  const std::vector<Component> stretches = find_components(dense).parts;
  std::vector<Piece> pieces;
  for (std::size_t i = 1; i < stretches.size(); ++i) {
    // The first and the last row of a letter may be too thin to be dense.
    const cv::Rect& found = stretches[i].box;
    const cv::Rect area =
        cv::Rect(found.x, found.y - 1, found.width, found.height + 2) & cv::Rect({}, dense.size());
    const cv::Rect box = cv::boundingRect(ink.letters(area)) + area.tl();
    if (box.height < 4 || runs_on(ink.letters, box)) continue;
    const cv::Mat letters = ink.letters(box);
    const double bright = brightness(cv::Vec3b(ink.colour)) - 60;
    pieces.push_back(
        {box, &ink, bright * bright * cv::mean(strokes(box), letters)[0] * cv::countNonZero(letters)});
  }
  return pieces;
}

// Grass, walls and stones have common colours, too. But they show them everywhere.
bool is_the_worlds(const Ink& ink, const std::vector<Piece>& pieces) {
  int text = 0, world = 0;
  for (const Piece& piece : pieces) text += cv::countNonZero(ink.letters(piece.box));
  for (const Component& stroke : ink.faint) {
    const bool in_text = std::ranges::any_of(
        pieces, [&](const Piece& piece) { return (piece.box & stroke.box) == stroke.box; });
    (in_text ? text : world) += stroke.area;
  }
  return world > 3 * text;
}

int gap(const cv::Rect& a, const cv::Rect& b) {  // below 0 when one is above the other
  return std::max(a.x, b.x) - std::min(a.br().x, b.br().x);
}

bool on_one_row(const cv::Rect& a, const cv::Rect& b) {
  const int shared = std::min(a.br().y, b.br().y) - std::max(a.y, b.y);
  return shared * 2 > std::min(a.height, b.height);
}

// Names, brackets and numbers of one line may each have a colour of their own.
void join_neighbours(std::vector<Line>& lines) {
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
}

// What shines through between the letters, a bar or the world, has a colour, too: where two claim a place,
// the brighter ink wins.
std::vector<Line> choose_pieces(std::vector<Piece> pieces) {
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
  return lines;
}

// The thin strokes of some letters are too faint to be found by themselves, but not beside the line's others.
void add_faint_ends(Line& line) {
  const int height = line.box.height;
  const cv::Rect most(line.box.x - 2 * height, line.box.y - 2, line.box.width + 4 * height, height + 4);
  std::vector<cv::Rect> near;
  for (const Piece& piece : line.pieces) {
    for (const Component& stroke : piece.ink->faint) {
      if ((stroke.box & most) == stroke.box) near.push_back(stroke.box);
    }
  }
  for (bool grows = true; grows;) {
    const cv::Rect before = line.box;
    for (const cv::Rect& stroke : near) {
      if (gap(stroke, line.box) > height * 3 / 4) continue;
      const int right = std::max(line.box.br().x, stroke.br().x);
      line.box.x = std::min(line.box.x, stroke.x);
      line.box.width = right - line.box.x;
    }
    grows = line.box != before;
  }
}

TextLinePicture lift(const cv::Mat& picture, const cv::Mat& strokes, const Line& line) {
  constexpr int MARGIN = 3;
  const cv::Rect area = cv::Rect(line.box.x - MARGIN, line.box.y - MARGIN, line.box.width + 2 * MARGIN,
                                 line.box.height + 2 * MARGIN) &
                        cv::Rect(0, 0, picture.cols, picture.rows);
  std::vector<Colour> colours;
  for (int x = area.x; x < area.br().x; ++x) {
    const auto distance = [x](const Piece& piece) {
      return std::max({piece.box.x - x, x - piece.box.br().x, 0});
    };
    colours.push_back(
        std::min_element(line.pieces.begin(), line.pieces.end(), [&](const Piece& a, const Piece& b) {
          return distance(a) < distance(b);
        })->ink->colour);
  }
  return {draw_ink(picture(area), strokes(area), colours),
          {line.box.x, line.box.y, line.box.width, line.box.height}};
}

}  // namespace

std::vector<TextLinePicture> find_text_lines(const Picture& picture) {
  if (picture.empty()) return {};
  cv::Mat pixels = mat_of(picture);
  if (pixels.channels() == 1) cv::cvtColor(pixels, pixels, cv::COLOR_GRAY2BGR);
  const cv::Mat strokes = find_strokes(pixels);
  const std::vector<Ink> inks = find_inks(pixels, strokes);

  std::vector<Piece> pieces;
  for (const Ink& ink : inks) {
    const std::vector<Piece> own = find_pieces(ink, strokes);
    if (!is_the_worlds(ink, own)) pieces.insert(pieces.end(), own.begin(), own.end());
  }
  std::vector<Line> lines = choose_pieces(std::move(pieces));
  for (Line& line : lines) add_faint_ends(line);
  join_neighbours(lines);
  std::erase_if(lines, [](const Line& line) {
    return line.box.height < SMALLEST_TEXT || line.box.height > LARGEST_TEXT;
  });
  std::sort(lines.begin(), lines.end(), [](const Line& a, const Line& b) {
    return std::pair(a.box.y, a.box.x) < std::pair(b.box.y, b.box.x);
  });
  std::vector<TextLinePicture> result;
  for (const Line& line : lines) result.push_back(lift(pixels, strokes, line));
  return result;
}

}  // namespace corvane
