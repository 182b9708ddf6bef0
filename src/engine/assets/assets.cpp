#include "engine/assets/assets.h"
#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>

std::string Assets::Path(const std::string& name) {
    static const char* root = std::getenv("CLIENT_ASSETS");
    return std::string(root ? root : ASSET_FOLDER) + "/" + name;
}

std::optional<std::string> Assets::Read(const std::string& name) {
    std::ifstream file(Path(name), std::ios::binary);
    if (!file) return std::nullopt;
    return std::string(std::istreambuf_iterator<char>(file), {});
}

std::vector<std::string> Assets::Names(const std::string& folder) {
    std::vector<std::string> names;
    for (auto& file : std::filesystem::directory_iterator(Path(folder))) names.push_back(file.path().stem().string());
    std::ranges::sort(names);
    return names;
}
