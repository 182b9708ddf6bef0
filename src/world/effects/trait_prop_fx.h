#pragma once
#include "core/resources/poolable_component.h"

class ClipPlayer;

// An effect of a prop, on the root of its model. The effects of one prop hear each other begin and end. One that is
// hidden or pooled while it plays is at rest when it comes back. docs/props.md tells how a template puts them together.
class TraitPropFX : public PoolableComponent {
public:
    std::string coordKey;
    bool globalCoordination = false; // PropFXManager plays it now and then, in turn with the others of its key

    virtual void Play();    // sends OnPropFXPlay to its object
    virtual void Stop();    // sends OnPropFXStop; most kinds first play their end
    virtual void Reset() {} // at rest at once, and nobody is told
    virtual bool PausesIdle() const { return false; }

    void OnLoadPool() override;
    void OnFreePool() override;
    void OnDisable() final;

protected:
    virtual bool TakesTurns() const { return globalCoordination; }
    void EndTurn(); // frees its key

    // Plays it with the prop's events. Its length; 0 when there is no such player or clip.
    static float PlayClip(Ptr<ClipPlayer> anim, const std::string& clipName);
    static void CutShort(Ptr<ClipPlayer> anim); // takes back its pose, and what its events have switched
};

struct ConditionalAnimClip {
    std::string clipName, selectIf;
};
struct Loader;
void ReadField(ConditionalAnimClip& v, std::string_view s, Loader& l); // [clipName,selectIf]
