// Effects that a prop plays when the player taps it, or when a character walks into it. Further touches are ignored
// until the effect has ended.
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
    bool IsCoordinated() const override { return false; }
    virtual Routine Perform() = 0; // must choose what to play before its first YIELD

private:
    Routine PerformAndStop();
    bool playing = false;
};

// Plays one clip.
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

// Plays three clips, each of which can be left out.
class TraitPropFXAnimSeqTouch final : public TraitPropFXTouch {
public:
    std::vector<ConditionalAnimSeq> touchSeqs;
    void Stop() override;

private:
    Routine Perform() override;
};
