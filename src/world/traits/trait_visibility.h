#pragma once
#include "engine/object/component.h"

// Knows whether a camera sees its object, and tells others.
class TraitVisibility final : public Component {
public:
    std::vector<Ptr<SceneObject>> messageReceivers;
    bool isVisible = false;

    void OnBecameVisible() override;
    void OnBecameInvisible() override;
};
