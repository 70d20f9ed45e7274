#pragma once

// The header names a field "explicit".
#define explicit explicit_
#include <xcb/xkb.h>
#undef explicit
