// What a prop does when the player taps it, or somebody walks into it. A touch that comes while it plays starts nothing.
#pragma once
#include "world/effects/trait_prop_fx.h"

class TraitPropFXTouch : public TraitPropFX {
public:
    Ptr<ClipPlayer> anim;

    bool IsPlaying() const { return playing; }
    void Play() override;
    void Stop() override;
    void Reset() override;

protected:
    bool TakesTurns() const override { return false; }
    virtual Routine Perform() = 0; // chooses what to play before its first wait

private:
    Routine PerformAndStop();
    bool playing = false; // also when its routine was ended by hiding the prop, until Reset
};

// One clip.
class TraitPropFXAnimTouch final : public TraitPropFXTouch {
public:
    std::vector<ConditionalAnimClip> touchClips;
    bool PausesIdle() const override { return true; }

private:
    Routine Perform() override;
};

struct ConditionalAnimSeq {
    std::string beginClip, holdClip;
    float holdTime = 0; // 0: the length of the hold clip
    std::string endClip, selectIf;
};

// Three clips, any of which may be left out.
class TraitPropFXAnimSeqTouch final : public TraitPropFXTouch {
public:
    std::vector<ConditionalAnimSeq> touchSeqs;
    void Stop() override;

private:
    Routine Perform() override;
};
