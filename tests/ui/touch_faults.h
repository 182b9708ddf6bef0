#pragma once
#include <string>
#include <vector>

// What is on the screen now and doesn't answer as it looks, a line for each picture or text. Each is tapped in its middle,
// and near its edges.
// - What stands below a button in the tree is a part of it, and answers as that does.
// - A picture on a screen lets no tap through, to the town or to the backdrop that closes it.
// - No part of a button lies below something of its screen that takes touches unseen.
// A screen on which nothing can be pressed is air, as a line of news or a coin that flies, and so is a panel that isn't
// `touchable`.
std::vector<std::string> TouchFaults();
