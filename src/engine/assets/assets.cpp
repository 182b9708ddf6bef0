/*
 * Presents two folders as one bundle, and finds the files of a kind by name. A file in
 * AssetFolder() hides the one with the same path in PAINTED_FOLDER. Listings are made once and
 * kept, whereas Read goes to the disk on each call.
 */
#include "engine/assets/assets.h"
#include "engine/assets/files.h"
#include "engine/object/guard.h"
#include "engine/object/per_game.h"
#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <filesystem>
#include <malloc.h>
#include <map>
#include <stdexcept>

static std::string AssetFolder() {
    // The environment variable replaces the folder that was set at build time.
    static const char* chosen = std::getenv("CLIENT_ASSETS");
    return chosen ? chosen : ASSET_FOLDER;
}

// Lists the files only once, because the assets don't change while the program is running.
static const std::vector<std::string>& AllAssetFiles() {
    static const auto all = [] {
        std::vector<std::string> both;
        // set_union needs both lists in sorted order, and lists a path that is in both only once.
        std::ranges::set_union(FilesBelow(AssetFolder()), FilesBelow(PAINTED_FOLDER), std::back_inserter(both));
        return both;
    }();
    return all;
}

namespace {
// All assets of the program: its files, and what lists in these files define, such as materials.
struct BuiltInAssets final : AssetBundle {
    BuiltInAssets() : AssetBundle(AllAssetFiles(), [](std::string path) { return Assets::Read(path).value(); }) {}

    // Load is virtual, so LoadAsync gets here too, but LoadAll doesn't. Assets from `builtIn`
    // bypass the bundle's cache: each call asks `builtIn` again.
    Ref<Obj> Load(const std::string& path, const AssetKind& kind) override {
        if (!kind.builtIn) return AssetBundle::Load(path, kind);
        Ref<Obj> asset;
        std::string name = kind.namesHaveFolders ? path : path.substr(path.rfind('/') + 1);
        Guard(path.c_str(), [&] { asset = kind.builtIn(name); });
        return asset;
    }
};

PerGame<BuiltInAssets> builtIn;
}

Ref<AssetBundle> Assets::BuiltIn() { return &*builtIn; }

size_t Assets::HeapBytesInUse() { return mallinfo2().uordblks; }

std::string Assets::Path(const std::string& name) {
    std::string written = AssetFolder() + "/" + name, painted = PAINTED_FOLDER "/" + name;
    // Only regular files are taken from PAINTED_FOLDER. For a folder this returns the path in
    // AssetFolder(), so FilesOfKind doesn't list painted files.
    return !std::filesystem::exists(written) && std::filesystem::is_regular_file(painted) ? painted : written;
}

std::optional<std::string> Assets::Read(const std::string& name) { return ReadFile(Path(name)); }

// Folders that begin with a lower-case letter are left out of the name: "animals/Farm/Cow.png"
// becomes "Farm/Cow".
std::string Assets::NameOf(const std::string& fileBelowKind) {
    std::filesystem::path file = fileBelowKind;
    std::string name;
    for (auto& folder : file.parent_path())
        if (!std::islower(uint8_t(folder.string()[0]))) name += folder.string() + "/";
    return name + file.stem().string();
}

using FilesByName = std::map<std::string, std::vector<std::string>>;

// The returned reference stays valid when other kinds are added, because a std::map doesn't move
// its entries.
static const FilesByName& FilesOfKind(const std::string& kind) {
    static std::map<std::string, FilesByName> kinds;
    auto [files, isNew] = kinds.try_emplace(kind);
    if (isNew)
        for (auto& file : FilesBelow(Assets::Path(kind)))
            files->second[Assets::NameOf(file)].push_back(kind + "/" + file);
    return files->second;
}

std::vector<std::string> Assets::Names(const std::string& kind) {
    std::vector<std::string> names;
    for (auto& [name, files] : FilesOfKind(kind)) names.push_back(name);
    return names;
}

std::vector<std::string> Assets::FindAll(const std::string& kind, const std::string& name) {
    auto& all = FilesOfKind(kind);
    auto found = all.find(name);
    return found == all.end() ? std::vector<std::string>() : found->second;
}

std::optional<std::string> Assets::Find(const std::string& kind, const std::string& name) {
    auto files = FindAll(kind, name);
    if (files.empty()) return std::nullopt;
    // This can happen because names omit some folders and the extension: "Cow.png" and
    // "animals/Cow.png" are both "Cow".
    if (files.size() > 1) throw std::runtime_error(files[0] + " and " + files[1] + " have the same name");
    return files[0];
}
