#include "spare/gui/hp_rules.h"

#include <algorithm>

namespace corvane {

TextColor hunt_state_color(bool running, std::string_view state) {
  if (!running) return TextColor::Muted;
  if (state == "HEALING" || state == "CHECKING_HP") return TextColor::Warning;
  if (state == "LOOTING" || state == "ATTACKING" || state == "SEARCHING") return TextColor::Success;
  return TextColor::Info;
}

ThresholdHint hp_threshold_hint(double percent) {
  if (percent < 15) return {"HP 低於此值補血（危險：低於 15% 容易來不及）", TextColor::Danger};
  if (percent < 25) return {"HP 低於此值補血（偏低：建議再提高一點）", TextColor::Warning};
  return {"HP 低於此百分比會進入補血模式。", TextColor::Muted};
}

HpLook HpAlarm::look(std::optional<double> fraction, double threshold_percent) {
  const bool low = fraction && std::clamp(*fraction, 0.0, 1.0) <= threshold_percent / 100;
  danger_ = low && !danger_;
  if (!fraction) return HpLook::Unknown;
  if (!low) return HpLook::Safe;
  return danger_ ? HpLook::Danger : HpLook::Warning;
}

}  // namespace corvane
