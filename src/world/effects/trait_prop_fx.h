#pragma once
#include "core/resources/poolable_component.h"

class ClipPlayer;

// An effect of a prop, on the root of its model. The effects of a prop are notified when one of them starts or ends. If
// an effect is hidden or pooled while it is playing, it is at rest when it is shown again. docs/props.md explains how a
// template combines effects.
class TraitPropFX : public PoolableComponent {
public:
    std::string coordKey;
    bool globalCoordination = false; // true: PropFXManager plays it now and then

    virtual void Play();    // sends OnPropFXPlay to the effect's object
    virtual void Stop();    // sends OnPropFXStop; some kinds play an end animation first
    virtual void Reset() {} // returns to rest immediately, without notifying the other effects
    virtual bool PausesIdle() const { return false; }

    void OnLoadPool() override;
    void OnFreePool() override;
    void OnDisable() final;

protected:
    virtual bool IsCoordinated() const { return globalCoordination; }
    void FreeCoordKey();

    // Plays the clip with the prop's events. Returns its length, or 0 if there is no such player or clip.
    static float PlayClip(Ptr<ClipPlayer> anim, const std::string& clipName);
    static void ResetAnimation(Ptr<ClipPlayer> anim); // resets the pose and reverts all changes by the clip's events
};

struct ConditionalAnimClip {
    std::string clipName, selectIf;
};
struct Loader;
void ReadField(ConditionalAnimClip& v, std::string_view s, Loader& l); // reads [clipName,selectIf]
