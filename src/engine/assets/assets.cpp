#include "engine/assets/assets.h"
#include "engine/assets/files.h"
#include "engine/object/guard.h"
#include "engine/object/per_game.h"
#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <malloc.h>

static std::string WrittenFolder() {
    static const char* chosen = std::getenv("CLIENT_ASSETS");
    return chosen ? chosen : ASSET_FOLDER;
}

static std::vector<std::string> WrittenAndPaintedFiles() {
    std::vector<std::string> all;
    std::ranges::set_union(FilesBelow(WrittenFolder()), FilesBelow(PAINTED_FOLDER), std::back_inserter(all));
    return all;
}

namespace {
// The folder assets/, and what is made by name from the lists in it.
struct BuiltInAssets final : AssetBundle {
    BuiltInAssets()
        : AssetBundle(WrittenAndPaintedFiles(), [](std::string path) { return Assets::Read(path).value(); }) {}

    Ref<Obj> Load(const std::string& path, const AssetKind& kind) override {
        if (!kind.builtIn) return AssetBundle::Load(path, kind);
        Ref<Obj> asset;
        Guard(path.c_str(), [&] { asset = kind.builtIn(path.substr(path.rfind('/') + 1)); });
        return asset;
    }
};

PerGame<BuiltInAssets> builtIn;
}

Ref<AssetBundle> Assets::BuiltIn() { return &*builtIn; }

size_t Assets::AllocatedBytes() { return mallinfo2().uordblks; }

std::string Assets::Path(const std::string& name) {
    std::string written = WrittenFolder() + "/" + name, painted = PAINTED_FOLDER "/" + name;
    return !std::filesystem::exists(written) && std::filesystem::is_regular_file(painted) ? painted : written;
}

std::optional<std::string> Assets::Read(const std::string& name) { return ReadFile(Path(name)); }

std::vector<std::string> Assets::Names(const std::string& folder) {
    std::vector<std::string> names;
    for (auto& file : std::filesystem::directory_iterator(Path(folder))) names.push_back(file.path().stem().string());
    std::ranges::sort(names);
    return names;
}
