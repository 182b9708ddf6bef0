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
std::optional<std::string> Read(const std::string& name); // "templates/Main HUD.txt"; none: there is no such file

// Files by their names. Below the folder of a kind ("templates", "models") they may lie in a folder for each subject. Such a
// folder begins with a small letter and is no part of the name; one that begins with a capital is:
//   templates/ranch/cow.txt is "cow"          templates/ranch/Animations/cow.txt is "Animations/cow"
std::string NameOf(const std::string& fileBelowKind);
std::vector<std::string> Names(const std::string& kind); // sorted, each once
// The file of that name, as Read takes it; none when there is none. Throws when there are two.
std::optional<std::string> Find(const std::string& kind, const std::string& name);
// For a name that each subject may have.
std::vector<std::string> FindAll(const std::string& kind, const std::string& name);
}
