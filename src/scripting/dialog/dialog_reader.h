// Turns the XML of a dialogue script into a tree of nodes.
#pragma once
#include "scripting/dialog/dialog_nodes.h"

namespace Zavivuvev::DialogReader {
// Returns a script's tree. Elements that are unknown or in the wrong place are logged and skipped. Throws
// std::invalid_argument if a number or bool can't be parsed, or if groups are nested too deeply. All these messages
// contain `filename` and the line.
Ref<RootNode> Read(std::string_view xmlData, const std::string& filename);
}
