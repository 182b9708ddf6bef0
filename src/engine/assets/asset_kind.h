#pragma once
#include "engine/object/obj.h"
#include <string>
#include <vector>

// Describes how assets of one kind are created. Each class whose objects can be loaded has one, as its static member
// `Kind`. If one of these functions throws, the exception is logged, and the asset counts as missing.
struct AssetKind {
    std::vector<std::string> extensions;                          // such as ".png"; empty: any extension
    Ref<Obj> (*read)(const std::string& bytes, std::string name); // null: all assets of this kind are built in
    Ref<Obj> (*builtIn)(const std::string& name) = nullptr;       // used by Assets::BuiltIn(); null: `read` is used
    bool namesHaveFolders = false;                                // false: `builtIn` gets "Bell" for "Sounds/Bell"
};

struct TextAsset final : Obj { // text, or any other bytes
    TextAsset(std::string name, std::string text) : name(std::move(name)), text(std::move(text)) {}
    std::string name, text;
    static const AssetKind Kind;
};
