// The files under assets/, and the pictures that the build paints from art/, wherever the client was started from.
#pragma once
#include "engine/assets/asset_bundle.h"
#include <optional>
#include <string>
#include <vector>

namespace Assets {
Ref<AssetBundle> BuiltIn(); // all that the program brings along, by kind: BuiltIn()->Load<AudioClip>("BGM-Title")
size_t AllocatedBytes();    // by the whole program, now
std::string Path(const std::string& name);
std::optional<std::string> Read(const std::string& name);  // "templates/Main HUD.txt"; none: there is no such file
std::vector<std::string> Names(const std::string& folder); // without extension, sorted
}
