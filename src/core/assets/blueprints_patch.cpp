/*
 * Reads a list of data files from JSON, refusing names that lead out of the folder, and writes a
 * file's content to disk, unpacked if the list says so.
 */
#include "core/assets/blueprints_patch.h"
#include "engine/assets/lz4.h"
#include "engine/assets/new_file.h"
#include "foundation/text/json_util.h"
#include <filesystem>

// Normalizing first exposes hidden steps upwards: "a/../../b" becomes "../b" and is refused, while
// "a/../b" becomes "b" and is accepted.
static bool StaysInFolder(const std::string& file) {
    auto path = std::filesystem::path(file).lexically_normal();
    return !path.empty() && path.is_relative() && *path.begin() != "..";
}

BlueprintsPatch ParseBlueprintsPatch(const std::string& text) {
    auto list = JsonUtil::ReadObject(text);
    // Path and Compress are optional, Files isn't. Compress is set by the JSON value true, but not
    // by the text "true".
    BlueprintsPatch patch{list.value("Path", ""), list.value("Compress", nlohmann::json()) == true, {}};
    for (auto& [file, version] : list.at("Files").items()) {
        if (!StaysInFolder(file)) throw std::runtime_error(file + " does not belong to the game's data");
        patch.Files[file] = version.at("md5");
    }
    return patch;
}

void BlueprintsPatch::Save(const std::string& file, const std::string& content, const std::string& folder) const {
    constexpr size_t largestTable = 64 << 20;
    if (Compress)
        UnpackLz4(content, folder + "/" + file, largestTable);
    else
        WriteFile(folder + "/" + file, content);
}
