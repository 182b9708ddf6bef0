#pragma once
#include "engine/object/component.h"

// Names the atlas of the sprite on its object. All sprites are in one atlas, so this component only makes sure that the
// atlas is loaded.
class TAtlasLoader final : public Component {
public:
    std::string atlasName;

    void Load();
    void Awake() override { Load(); }
};
