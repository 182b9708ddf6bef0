// The body of an operation that others call already, but that does nothing yet: it says so in the log.
#pragma once
#include "engine/routine/routine.h"
#include <string>

inline constexpr std::string_view NotBuiltPrefix = "Not built yet: ";

void NotBuilt(const std::string& what);
Routine NotBuiltJob(std::string what); // says it when its turn comes
