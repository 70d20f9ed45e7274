#include "gui/clicks/page_key_watcher.h"

#include <chrono>
#include <stop_token>
#include <string_view>
#include <utility>

#include "base/timed_wait.h"
#include "gui/guard.h"
#include "input/player_input.h"

namespace corvane {

PageKeyWatcher::PageKeyWatcher(std::function<void()> page_up, std::function<void()> page_down)
    : thread_([page_up = std::move(page_up), page_down = std::move(page_down)](const std::stop_token& stop) {
        struct PageKey {
          int code;
          const std::function<void()>& pressed;
          std::string_view failure;
          bool down = false;
        };
        PageKey keys[] = {{platform::VK_PAGEUP, page_up, "全域熱鍵 PageUp 觸發失敗"},
                          {platform::VK_PAGEDOWN, page_down, "全域熱鍵 PageDown 觸發失敗"}};
        do {
          for (PageKey& key : keys) {
            run_guarded(key.failure, [&] {
              const bool was_down = std::exchange(key.down, is_virtual_key_pressed(key.code));
              if (key.down && !was_down) key.pressed();
            });
          }
        } while (wait_for(stop, std::chrono::milliseconds(30)));
      }) {}

}  // namespace corvane
