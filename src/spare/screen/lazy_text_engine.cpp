#include "spare/screen/lazy_text_engine.h"

namespace corvane {

std::vector<OcrLine> LazyTextEngine::read(const Picture& picture, std::stop_token stop) {
  if (!engine_) engine_ = start_();
  return engine_->read(picture, std::move(stop));
}

}  // namespace corvane
