#pragma once

#include <condition_variable>
#include <cstddef>
#include <deque>
#include <iterator>
#include <mutex>
#include <optional>
#include <stop_token>
#include <utility>
#include <vector>

namespace corvane {

enum class WhenFull {
  RefuseNew,   // what waits stays
  DropOldest,  // the newest matters most
};

// Hands items from one thread to another. Whoever puts never waits.
template <typename Item>
class BoundedQueue {
 public:
  BoundedQueue(std::size_t capacity, WhenFull when_full) : capacity_(capacity), when_full_(when_full) {}

  void put(Item item) {
    std::lock_guard lock(mutex_);
    if (items_.size() >= capacity_) {
      if (when_full_ == WhenFull::RefuseNew) return;
      items_.pop_front();
    }
    items_.push_back(std::move(item));
    added_.notify_one();
  }

  // Waits for an item; none as soon as a stop is requested, whatever still waits.
  std::optional<Item> take(std::stop_token stop) {
    std::unique_lock lock(mutex_);
    added_.wait(lock, stop, [this] { return !items_.empty(); });
    if (stop.stop_requested()) return std::nullopt;
    Item item = std::move(items_.front());
    items_.pop_front();
    return item;
  }

  // All that wait now, the oldest first.
  std::vector<Item> take_all() {
    std::lock_guard lock(mutex_);
    std::vector<Item> items(std::make_move_iterator(items_.begin()), std::make_move_iterator(items_.end()));
    items_.clear();
    return items;
  }

  std::size_t size() const {
    std::lock_guard lock(mutex_);
    return items_.size();
  }

 private:
  const std::size_t capacity_;
  const WhenFull when_full_;
  mutable std::mutex mutex_;
  std::condition_variable_any added_;
  std::deque<Item> items_;
};

}  // namespace corvane
