#pragma once
#include "world/effects/trait_prop_fx.h"

class TraitPropActionPointSit;

// The swinging part of a seat. Characters swing with it, and get on or off only when it has come to rest.
class TraitPropFXActorSwing final : public TraitPropFX {
public:
    Ptr<TraitPropActionPointSit> actionPoint;
    Ptr<SceneObject> swingPart; // turns about its x axis
    float l = 0.5f;             // length of the swing; longer swings are slower
    float maxAngle = 30;

    void Play() override;
    void Stop() override { playing = false; } // the seat keeps swinging until it hangs straight
    void Reset() override;
    bool IsSwingMove() const { return bool(swinging); }

    float GetSwingAngle(float time) const;
    float GetSwingAngleClamp0(float time, float prevAngle) const; // 0 once the swing has passed the middle

private:
    Routine Swing();
    bool playing = false;
    Ptr<Running> swinging;
};
