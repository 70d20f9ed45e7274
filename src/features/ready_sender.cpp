#include "features/ready_sender.h"

#include <fmt/format.h>

#include "input/backend_names.h"

namespace corvane {

ReadySender ready_sender(InputRuntime& runtime) {
  if (!runtime.ensure_ready()) return {nullptr, to_product_runtime_status(runtime.status().text)};
  if (auto sender = runtime.sender()) return {std::move(sender), {}};
  // Lost in this very moment, to another feature's failed send.
  return {nullptr, fmt::format("環境未就緒：{} 初始化失敗",
                               to_product_backend_label(backend_display_name(runtime.status().backend)))};
}

}  // namespace corvane
