// Turns the XML of a dialogue script into a tree of nodes.
#pragma once
#include "scripting/dialog/dialog_nodes.h"

namespace Zavivuvev::DialogReader {
// The tree of a script. What it doesn't know, or what stands in the wrong place, is logged and skipped. A number or
// a truth that can't be read throws std::invalid_argument. Both name `filename` and the line.
Ref<RootNode> Read(std::string_view xmlData, const std::string& filename);
}
