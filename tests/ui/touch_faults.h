#pragma once
#include <string>
#include <vector>

// Lists the visible pictures and labels that don't react to touches as their appearance suggests, one line for each.
// Each is tapped in its middle and near its edges.
// - Everything below a button in the tree is a part of it, and must react like the button.
// - A picture on a screen must not let taps through to the town, or to the backdrop that closes the screen.
// - An invisible part of a screen that takes touches must not cover a part of a button.
// - A list must scroll when a drag begins between two cells, even if it has been scrolled before.
// Screens on which nothing can be pressed are ignored, such as a line of news or a flying coin. So are panels that
// aren't `touchable`.
std::vector<std::string> TouchFaults();
