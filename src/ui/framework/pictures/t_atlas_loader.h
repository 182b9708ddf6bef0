#pragma once
#include "engine/object/component.h"

// Names the atlas of the sprite on its object. All sprites are in one atlas, so it only makes sure that this is loaded.
class TAtlasLoader final : public Component {
public:
    std::string atlasName;

    void Load();
    void Awake() override { Load(); }
};
