// Calls to the screens of features by who knows them by id alone: the shared blocks, and other features. The screen lists
// the method in its COMPONENT line; one that doesn't is an error in the log.
//   TellScreen("PropSelect Widget", "ChangeTabIndex", 6);
#pragma once
#include "engine/object/arg.h"
#include <string>

// False, and nothing happens, when there is no such screen now.
bool TellScreen(const std::string& id, std::string_view method, const Arg& argument = {});

// Only a screen that shows something already: one that is just coming up reads the news by itself.
void RefreshScreen(const std::string& id, std::string_view method);
