// Calls from the shared blocks to the screens of features, which they know by id alone. The screen lists the method in
// its COMPONENT line; one that doesn't is an error in the log.
//   TellScreen("PropSelect Widget", "ChangeTabIndex", 6);
#pragma once
#include "engine/object/arg.h"
#include <string>

// False, and nothing happens, when there is no such screen now.
bool TellScreen(const std::string& id, std::string_view method, const Arg& argument = {});
