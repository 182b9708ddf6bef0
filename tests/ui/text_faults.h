#pragma once
#include <string>
#include <vector>

// What is wrong with the texts that are on the screen now, a line for each label: it is cut by the edge of its panel or
// of the screen, stands on another, has shrunk until nobody can read it, hardly differs from what it stands on, or lacks
// what its "{$0}" stands for. Scrolling out of view is no fault. All else is drawn as well, so that a picture that isn't
// there is an error in the log.
std::vector<std::string> TextFaults();
