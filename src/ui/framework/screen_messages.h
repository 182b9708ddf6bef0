// Calls a screen's method by name. For code that only knows the screen's ID, such as shared code or another feature.
// The screen must list the method in its COMPONENT line, otherwise an error is logged.
//   TellScreen("PropSelect Widget", "ChangeTabIndex", 6);
#pragma once
#include "engine/object/arg.h"
#include <string>

// Calls the method of the screen with this ID. Returns false if the screen doesn't exist.
bool TellScreen(const std::string& id, std::string_view method, const Arg& argument = {});

// Like TellScreen, but only if the screen's view has been set up. A screen that is still opening reads the data anyway.
void RefreshScreen(const std::string& id, std::string_view method);
