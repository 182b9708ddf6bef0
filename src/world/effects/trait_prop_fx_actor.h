#pragma once
#include "protocol/names.h"
#include "world/effects/trait_prop_fx.h"
#include <map>

class CharacterBase;
class TraitPropActionPointPlay;
class TraitRoutineQ;

// Base of the effects that animate a prop while characters play with it. The characters' states start and stop these
// effects, and animate the characters. The prop's start clip plays immediately. The idle and end clips wait for
// their turn in its routine queue. A missing clip is logged as an error, and takes no time.
class TraitPropFXActor : public TraitPropFX {
public:
    struct PropPlay {          // the prop's animation for one action point; clip names can be empty
        bool loopIdle = false; // false: ends after one round of the idle clip
        Ptr<ClipPlayer> anim;
        std::string startClip, idleClip, endClip;
    };
    Ptr<TraitPropActionPointPlay> actionPoint;
    Blueprint::Gender actorGender = {};

    void SetActorHint(Blueprint::Gender gender) { actorGender = gender; } // selects gender-specific idle clips
    // Adds the animation set to the actor, unless they already have this clip. Returns false if the prop doesn't belong
    // to a thing in the town.
    bool EnsureActorAnimationLoaded(Ptr<CharacterBase> actor, const std::string& animSet, const std::string& clipName);
    void Reset() override;

protected:
    Ptr<TraitRoutineQ> Queue() const;
    // PlayPhase and PlayEndClip return the clip's length. `field` is the name of the clip's field, for error messages.
    float PlayPhase(Ptr<ClipPlayer> player, const std::string& clipName, const char* field) const;
    Routine PlayOneRound(Ptr<ClipPlayer> player, std::string clipName, std::string field) const;
    static Routine WaitForRoundEnd(Ptr<ClipPlayer> player, std::string clipName);
    // If there is no end clip, PlayEndClip resets the prop's pose instead.
    float PlayEndClip(Ptr<ClipPlayer> player, const std::string& endClip) const;

    // Start and end the prop's animation for one action point. EndAt does nothing for a point that isn't playing.
    void BeginAt(int index, PropPlay play, bool withStartClip);
    void EndAt(int index);

private:
    Routine Perform(PropPlay play, float startLength);
    Routine Conclude(PropPlay play);
    std::string IdleClipOf(const PropPlay& play) const;

    std::map<int, PropPlay> playing;    // keyed by point index
    std::vector<Ptr<ClipPlayer>> moved; // the ClipPlayers used since the last Reset
};
