#pragma once
#include "world/effects/trait_prop_fx.h"

class TraitPropActionPointSit;

// The swinging part of a seat. Who sits there swings with it, and waits for it to come to rest.
class TraitPropFXActorSwing final : public TraitPropFX {
public:
    Ptr<TraitPropActionPointSit> actionPoint;
    Ptr<SceneObject> swingPart; // about its x
    float l = 0.5f;             // its length: longer ones are slower
    float maxAngle = 30;

    void Play() override;
    void Stop() override { playing = false; } // it swings on until it hangs straight
    void Reset() override;
    bool IsSwingMove() const { return bool(swinging); }

    float GetSwingAngle(float time) const;
    float GetSwingAngleClamp0(float time, float prevAngle) const; // 0 once it has passed the middle

private:
    Routine Swing();
    bool playing = false;
    Ptr<Running> swinging;
};
