#pragma once

#include <functional>
#include <optional>
#include <stop_token>
#include <string>

#include "platform/window_records.h"

// Windows on the desktop. Every call may come from any thread. A window that is gone, or a desktop
// that can't be reached, is a normal answer: false, none or an empty text.
namespace corvane::platform {

// Front to back, until `visit` answers false: every window that the player can get to, minimised ones and
// those on other workspaces included. False when there is no desktop.
bool EnumWindows(const std::function<bool(WindowHandle)>& visit);

bool IsWindow(WindowHandle window);
bool IsIconic(WindowHandle window);               // minimised
std::string GetWindowTextW(WindowHandle window);  // UTF-8
// The program that shows the window; empty when that can't be known, as for another user's.
std::string GetWindowModuleFileName(WindowHandle window);

std::optional<WinRect> GetWindowRect(WindowHandle window);  // with its frame, on the screen
std::optional<WinRect> GetClientRect(WindowHandle window);  // origin (0, 0)
// How far the frame will reach beyond each side of a window that isn't shown yet; none when nobody can tell.
std::optional<WinRect> ExpectedFrame(WindowHandle window);
std::optional<WinPoint> ClientToScreen(WindowHandle window, WinPoint point);

WindowHandle WindowFromPoint(WinPoint point);  // the one that a click there would reach

WindowHandle GetForegroundWindow();
// Returns when the window is in front, or after a bounded wait. After a stop the front stays as it is.
bool SetForegroundWindow(WindowHandle window, const std::stop_token& stop = {});
// Switches to the window's workspace, brings it back when it is minimised and waits, bounded, until it is in
// its place; any other stays as it is.
bool RestoreWindow(WindowHandle window);

}  // namespace corvane::platform
