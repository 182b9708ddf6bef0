#pragma once
#include "engine/object/obj.h"
#include <string>
#include <vector>

// How assets of one kind come to be. A class whose objects can be loaded has one: static const AssetKind Kind;
// What its functions throw goes into the log; the asset is then missing.
struct AssetKind {
    std::vector<std::string> extensions;                          // of its files: ".png"; none given: it takes any
    Ref<Obj> (*read)(const std::string& bytes, std::string name); // null: there are no files of this kind
    Ref<Obj> (*builtIn)(const std::string& name) = nullptr;       // finds those that the program brings along
    bool namesHaveFolders = false;                                // false: to builtIn "Sounds/Bell" is "Bell"
};

struct TextAsset final : Obj { // a text, or any other bytes
    TextAsset(std::string name, std::string text) : name(std::move(name)), text(std::move(text)) {}
    std::string name, text;
    static const AssetKind Kind;
};
