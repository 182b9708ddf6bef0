// Whole files and folders. How files are written: engine/assets/new_file.h
#pragma once
#include <optional>
#include <string>
#include <vector>

std::optional<std::string> ReadFile(const std::string& path);   // none: it can't be read
std::vector<std::string> FilesBelow(const std::string& folder); // relative to it, sorted; none if it is missing
