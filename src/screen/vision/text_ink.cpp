#include "screen/vision/text_ink.h"

#include <algorithm>
#include <array>
#include <opencv2/imgproc.hpp>
#include <optional>

namespace corvane {

int brightness(const cv::Vec3b& pixel) {
  const int grey = (pixel[0] * 29 + pixel[1] * 150 + pixel[2] * 77) >> 8;
  return (6 * grey + 4 * std::max({pixel[0], pixel[1], pixel[2]})) / 10;
}

namespace {

constexpr int STROKE_WIDTH = 7;   // wider things are no strokes
constexpr int CLEAR_STROKE = 55;  // how far one stands out against what lies around it
constexpr int TEXT_BRIGHTNESS = 140;
constexpr int LEAST_INK = 150;  // of one colour, by its brightness; about three pixels
constexpr std::size_t MOST_COLOURS = 12;
constexpr int WIDEST_LETTER = 30;
constexpr int CALM = 100;  // pixels of faint strokes in a colour; where the world has any, there are more

// Colours in 32 steps a channel.
constexpr std::size_t STEPS = 32768;
int step_of(const cv::Vec3b& pixel) {
  return (pixel[0] >> 3) | (pixel[1] >> 3) << 5 | (pixel[2] >> 3) << 10;
}
cv::Vec3b middle_of(int step) {
  const auto channel = [](int value) { return std::uint8_t((value & 31) * 8 + 4); };
  return {channel(step), channel(step >> 5), channel(step >> 10)};
}

// How much of a text's colour a pixel shows, 0 to 1: the edges of letters are darker, never of another hue.
float coverage(const cv::Vec3f& pixel, const Colour& colour) {
  const float share = pixel.dot(colour) / colour.dot(colour);
  const float other_hue = float(cv::norm(pixel - share * colour));
  return std::clamp((share - .35F) / .6F, 0.F, 1.F) * std::clamp(1.6F - other_hue / 35, 0.F, 1.F);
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

constexpr std::uint8_t SOME = 1, FULL = 255;  // of a colour

// For each colour, how much of it the strokes show.
std::vector<cv::Mat> separate(const cv::Mat& picture, const cv::Mat& strokes,
                              const std::vector<Colour>& colours) {
  using Shown = std::array<std::uint8_t, MOST_COLOURS>;
  std::vector<std::optional<Shown>> shown_by(STEPS);
  const auto shown = [&](const cv::Vec3b& pixel) -> const Shown& {
    std::optional<Shown>& known = shown_by[std::size_t(step_of(pixel))];
    if (!known) {
      known.emplace();
      for (std::size_t i = 0; i < colours.size(); ++i) {
        const float covered = coverage(middle_of(step_of(pixel)), colours[i]);
        (*known)[i] = covered > .86F ? FULL : covered > .5F ? SOME : 0;
      }
    }
    return *known;
  };
  std::vector<cv::Mat> layers;
  for (std::size_t i = 0; i < colours.size(); ++i) layers.push_back(cv::Mat::zeros(picture.size(), CV_8U));
  for (int y = 0; y < picture.rows; ++y) {
    const auto* pixel = picture.ptr<cv::Vec3b>(y);
    const auto* stroke = strokes.ptr<std::uint8_t>(y);
    for (int x = 0; x < picture.cols; ++x) {
      if (stroke[x] < CLEAR_STROKE) continue;
      const Shown& of_each = shown(pixel[x]);
      for (std::size_t i = 0; i < layers.size(); ++i) layers[i].at<std::uint8_t>(y, x) = of_each[i];
    }
  }
  return layers;
}

// Letters may touch each other; the joints of a wall are a wide net with nothing in it.
bool may_be_letters(const Component& stroke) {
  const cv::Rect& box = stroke.box;
  if (box.height > LARGEST_TEXT) return false;
  return box.width < WIDEST_LETTER || (box.height >= SMALLEST_TEXT && 4 * stroke.area > box.area());
}

Ink tell_letters(const Colour& colour, const cv::Mat& layer) {
  const auto [labels, strokes] = find_components(layer);
  std::vector<int> full(strokes.size(), 0);  // pixels of each
  for (int y = 0; y < layer.rows; ++y) {
    const auto* shown = layer.ptr<std::uint8_t>(y);
    const auto* label = labels.ptr<int>(y);
    for (int x = 0; x < layer.cols; ++x) full[std::size_t(label[x])] += shown[x] == FULL;
  }

  std::vector<std::uint8_t> is_letter(strokes.size(), 0);
  std::vector<std::size_t> faint;
  int faint_area = 0;
  for (std::size_t i = 1; i < strokes.size(); ++i) {
    if (!may_be_letters(strokes[i])) continue;
    if (5 * full[i] > strokes[i].area) {
      is_letter[i] = 255;
    } else {
      faint.push_back(i);
      faint_area += strokes[i].area;
    }
  }
  Ink ink{colour, cv::Mat(layer.size(), CV_8U), {}};
  for (const std::size_t i : faint) {
    if (faint_area < CALM) {
      is_letter[i] = 255;
    } else {
      ink.faint.push_back(strokes[i]);
    }
  }
  for (int y = 0; y < layer.rows; ++y) {
    const auto* label = labels.ptr<int>(y);
    std::transform(label, label + layer.cols, ink.letters.ptr<std::uint8_t>(y),
                   [&](int of) { return is_letter[std::size_t(of)]; });
  }
  return ink;
}

}  // namespace

cv::Mat draw_ink(const cv::Mat& picture, const cv::Mat& strokes, const std::vector<Colour>& colours) {
  // By its own colour alone, as if the world were black.
  cv::Mat shown(picture.size(), CV_32F);
  cv::Mat is_ground(picture.size(), CV_32F), ground(picture.size(), CV_32FC3);
  for (int y = 0; y < picture.rows; ++y) {
    for (int x = 0; x < picture.cols; ++x) {
      const cv::Vec3f pixel = picture.at<cv::Vec3b>(y, x);
      const float clear = std::min(1.F, float(strokes.at<std::uint8_t>(y, x)) / CLEAR_STROKE);
      const float covered = clear * coverage(pixel, colours[std::size_t(x)]);
      shown.at<float>(y, x) = covered;
      is_ground.at<float>(y, x) = covered < .15F ? 1.F : 0.F;
      ground.at<cv::Vec3f>(y, x) = is_ground.at<float>(y, x) * pixel;
    }
  }
  const cv::Size around(7, 7);
  cv::boxFilter(is_ground, is_ground, -1, around, {-1, -1}, false, cv::BORDER_CONSTANT);
  cv::boxFilter(ground, ground, -1, around, {-1, -1}, false, cv::BORDER_CONSTANT);

  // By how far it lies on the way from the ground around it to the text's colour. The one misses letters over
  // a bright ground, the other thin lines close together; together they read best.
  cv::Mat ink(picture.size(), CV_8U);
  for (int y = 0; y < picture.rows; ++y) {
    for (int x = 0; x < picture.cols; ++x) {
      const cv::Vec3f behind = ground.at<cv::Vec3f>(y, x) / std::max(1.F, is_ground.at<float>(y, x));
      const cv::Vec3f way = colours[std::size_t(x)] - behind;
      const cv::Vec3f pixel = cv::Vec3f(picture.at<cv::Vec3b>(y, x)) - behind;
      const float share = pixel.dot(way) / std::max(1.F, way.dot(way));
      const float astray = share > 1 ? 0 : float(cv::norm(pixel - share * way));
      const float covered =
          std::clamp((share - .2F) / .75F, 0.F, 1.F) * std::clamp(1.6F - astray / 45, 0.F, 1.F);
      ink.at<std::uint8_t>(y, x) = std::uint8_t(255 - 255 * (shown.at<float>(y, x) + covered) / 2);
    }
  }
  return ink;
}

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

std::vector<Ink> find_inks(const cv::Mat& picture, const cv::Mat& strokes) {
  const std::vector<Colour> colours = find_text_colours(picture, strokes);
  const std::vector<cv::Mat> layers = separate(picture, strokes, colours);
  std::vector<Ink> inks;
  for (std::size_t i = 0; i < colours.size(); ++i) inks.push_back(tell_letters(colours[i], layers[i]));
  return inks;
}

}  // namespace corvane
