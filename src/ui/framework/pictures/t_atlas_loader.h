#pragma once
#include "engine/object/component.h"

// Names the atlas of the sprite beside it. All sprites stand in one, so it only sees to it that this one is loaded.
class TAtlasLoader final : public Component {
public:
    std::string atlasName;

    void Load();
    void Awake() override { Load(); }
};
