// Reads whole files and lists folders. To write a file, see engine/assets/new_file.h
#pragma once
#include <optional>
#include <string>
#include <vector>

std::optional<std::string> ReadFile(const std::string& path);   // nullopt: the file can't be read
std::vector<std::string> FilesBelow(const std::string& folder); // relative to `folder`, sorted; empty if it is missing
