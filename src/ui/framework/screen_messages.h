// Calls a method of a screen that the caller knows only by its ID, such as from shared code or another feature. The
// screen must list the method in its COMPONENT line, otherwise an error is logged.
//   TellScreen("PropSelect Widget", "ChangeTabIndex", 6);
#pragma once
#include "engine/object/arg.h"
#include <string>

// Returns false, and does nothing, if the screen doesn't exist.
bool TellScreen(const std::string& id, std::string_view method, const Arg& argument = {});

// The same, but only if the screen's view has been set up: a screen that is still opening reads the data by itself.
void RefreshScreen(const std::string& id, std::string_view method);
