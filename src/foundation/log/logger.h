#pragma once
#include "foundation/log/log_channels.h"

// Errors in scripts are reported here and written to the game's own log.
namespace logger {
template<class... A> void error(std::string_view format, const A&... args) { LCon::LogError(format, args...); }
}
