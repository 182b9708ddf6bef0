#pragma once
#include "engine/object/component.h"

// Knows whether a camera sees its object, and notifies other objects.
class TraitVisibility final : public Component {
public:
    std::vector<Ptr<SceneObject>> messageReceivers;
    bool isVisible = false;

    void OnBecameVisible() override;
    void OnBecameInvisible() override;
};
