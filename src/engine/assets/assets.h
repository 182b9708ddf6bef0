// The files under assets/, wherever the client was started from.
#pragma once
#include <optional>
#include <string>
#include <vector>

namespace Assets {
std::string Path(const std::string& name);
std::optional<std::string> Read(const std::string& name);  // "templates/Main HUD.txt"; none: there is no such file
std::vector<std::string> Names(const std::string& folder); // without extension, sorted
}
