#pragma once
#include "world/objects/model_holder.h"

// A specialty maker in the scene. Its model may have a TraitWorkCycle, and a socket for the marks of helpers.
class SpecialtyMakerObject final : public ModelHolder {
public:
    Action<> onModelLoaded;

    void PlayProcessAnim(bool active); // shows the maker working or idle; does nothing without a model, or while frozen
    void SetAnimFrozen(bool frozen) { offAnim = frozen; } // while frozen, the animation doesn't change
    Ptr<SceneObject> HelperMarkSocket() const;            // null: no model, or it has no socket

private:
    void OnModelLoaded() override;

    bool offAnim = false;
};
