#pragma once
#include "protocol/names.h"
#include "world/effects/trait_prop_fx.h"
#include <map>

class CharacterBase;
class TraitPropActionPointPlay;
class TraitRoutineQ;

// Base of the effects of a prop that characters play with. The characters' states call them, and play their own clips.
// The prop's steps run one after another, in its routine queue. A clip that it lacks is an error in the log, and takes
// no time.
class TraitPropFXActor : public TraitPropFX {
public:
    struct PropPlay {          // of the prop's part that belongs to one point; names may be empty
        bool loopIdle = false; // false: the play ends after one round
        Ptr<ClipPlayer> anim;
        std::string startClip, idleClip, endClip;
    };
    Ptr<TraitPropActionPointPlay> actionPoint;
    Blueprint::Gender actorGender = {};

    void SetActorHint(Blueprint::Gender gender) { actorGender = gender; } // for idle clips that have a gender
    // Gives the actor the set, unless it has that clip of it. False: the prop belongs to nothing that could have it.
    bool EnsureActorAnimationLoaded(Ptr<CharacterBase> actor, const std::string& animSet, const std::string& clipName);
    void Reset() override;

protected:
    Ptr<TraitRoutineQ> Queue() const;
    // These give the clip's length. `field` names it in the log.
    float PlayPhase(Ptr<ClipPlayer> player, const std::string& clipName, const char* field) const;
    Routine PlayOneRound(Ptr<ClipPlayer> player, std::string clipName, std::string field) const;
    static Routine FinishRound(Ptr<ClipPlayer> player, std::string clipName);
    float PlayEndOf(Ptr<ClipPlayer> player, const std::string& endClip) const; // without one, what loops is stopped

    // For actors who come and go each by himself. Only a point that plays can be ended, and only once.
    void BeginAt(int index, PropPlay play, bool withStart);
    void EndAt(int index);

private:
    Routine Perform(PropPlay play, float startLength);
    Routine Conclude(PropPlay play);
    std::string IdleClipOf(const PropPlay& play) const;

    std::map<int, PropPlay> playing;    // by their points
    std::vector<Ptr<ClipPlayer>> moved; // since the last Reset
};
