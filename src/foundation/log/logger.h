#pragma once
#include "foundation/log/log_channels.h"

// Where helpers and scripts tell their errors: the game's own log.
namespace logger {
template<class... A> void error(std::string_view format, const A&... args) { LCon::LogError(format, args...); }
}
