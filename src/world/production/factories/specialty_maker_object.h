#pragma once
#include "world/objects/model_holder.h"

// A specialty maker in the scene. Its model may have a TraitWorkCycle, and a socket for the marks of helping hands.
class SpecialtyMakerObject final : public ModelHolder {
public:
    Action<> onModelLoaded;

    void PlayProcessAnim(bool active); // at work or at rest; does nothing without a model, and while it is frozen
    void SetOffAnim(bool frozen) { offAnim = frozen; } // what it shows goes on
    Ptr<SceneObject> HandSocket() const;               // none without a model

private:
    void OnModelLoaded() override;

    bool offAnim = false;
};
