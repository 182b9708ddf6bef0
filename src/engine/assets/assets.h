// Reads the files under assets/, and the images and sounds that the build makes. The working directory doesn't matter.
#pragma once
#include "engine/assets/asset_bundle.h"
#include <optional>
#include <string>
#include <vector>

namespace Assets {
Ref<AssetBundle> BuiltIn(); // all assets of the program: BuiltIn()->Load<AudioClip>("BGM-Title")
size_t HeapBytesInUse();    // heap memory that the whole program is using
std::string Path(const std::string& name);
std::optional<std::string> Read(const std::string& name); // such as "templates/House.txt"; nullopt: no such file

// Files are found by kind and name. A kind is a folder ("templates", "models"), and its files can be in subfolders. A
// subfolder that begins with a lower-case letter only groups files by subject, and isn't part of the name. A subfolder
// that begins with a capital is part of the name:
//   templates/ranch/cow.txt is "cow"          templates/ranch/Animations/cow.txt is "Animations/cow"
std::string NameOf(const std::string& fileBelowKind);
std::vector<std::string> Names(const std::string& kind); // sorted, without duplicates
// Returns the file with that name as a path for Read, or nullopt if there is none. Throws if there are several.
std::optional<std::string> Find(const std::string& kind, const std::string& name);
// Returns all files with that name: each subject's folder can have one.
std::vector<std::string> FindAll(const std::string& kind, const std::string& name);
}
