#pragma once
#include "engine/object/obj.h"
#include <string>
#include <vector>

// How the files of one kind become objects. A class whose objects can be loaded has one: static const AssetKind Kind;
struct AssetKind {
    std::vector<std::string> extensions; // of its files: ".png"; none given: it takes any
    Ref<Obj> (*read)(
        const std::string& bytes, std::string name); // what it throws goes into the log; the asset is then missing
};

struct TextAsset final : Obj { // a text, or any other bytes
    TextAsset(std::string name, std::string text) : name(std::move(name)), text(std::move(text)) {}
    std::string name, text;
    static const AssetKind Kind;
};
