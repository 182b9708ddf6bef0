/*
 * Loads a whole file into a string, and lists a folder tree in a stable order.
 */
#include "engine/assets/files.h"
#include <algorithm>
#include <filesystem>
#include <fstream>

std::optional<std::string> ReadFile(const std::string& path) {
    std::error_code failure;
    // An empty file gives an empty string, not nullopt, because reading 0 bytes succeeds.
    std::string bytes(
        std::filesystem::is_regular_file(path, failure) ? std::filesystem::file_size(path, failure) : 0, '\0');
    std::ifstream file(path, std::ios::binary);
    if (failure || !file.read(bytes.data(), long(bytes.size()))) return std::nullopt;
    return bytes;
}

std::vector<std::string> FilesBelow(const std::string& folder) {
    std::vector<std::string> paths;
    if (!std::filesystem::is_directory(folder)) return paths;
    for (auto& file : std::filesystem::recursive_directory_iterator(folder))
        if (file.is_regular_file()) paths.push_back(file.path().lexically_relative(folder).string());
    // Directory iterators have no defined order. Sorting makes results the same on every machine.
    std::ranges::sort(paths);
    return paths;
}
