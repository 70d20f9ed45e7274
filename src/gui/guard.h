#pragma once

#include <QObject>
#include <functional>
#include <string_view>

// The boundary of the window's thread: no exception gets past it, and the window lives on.
namespace corvane {

// Runs one action of the player or one posted call. An exception is logged under `failure`; then
// `failed`, when given, shows it.
void run_guarded(std::string_view failure, const std::function<void()>& action,
                 const std::function<void()>& failed = {});

// From any thread: runs the call on `receiver`'s thread later, in the order of the posts, also when
// called on that thread. It is dropped when `receiver` is gone by then.
void post_to(QObject* receiver, std::function<void()> call);

}  // namespace corvane
