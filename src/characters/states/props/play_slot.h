#pragma once
#include "engine/object/component.h"

class CharacterBase;
class TraitPropActionPoint;
class TraitPropFXActorNPlay;
class TraitPropFXActorPlay;

// One actor's place at a plaything, which has either a single place or several independent ones.
class PlaySlot {
public:
    struct Clips { // the actor's clips; empty: none
        std::string animSet, start, idle, end;
    };

    explicit PlaySlot(Ptr<TraitPropFXActorPlay> effect) : single(effect) {}
    explicit PlaySlot(Ptr<TraitPropFXActorNPlay> effect, int index = -1) : several(effect), index(index) {}
    void SetIndexFor(Ptr<CharacterBase> actor); // finds the actor's place among several

    bool IsOneOfSeveral() const { return bool(several); }
    int Index() const { return index; }
    Ptr<TraitPropFXActorPlay> Single() const { return single; }
    Ptr<TraitPropFXActorNPlay> Several() const { return several; }
    Ptr<Component> Effect() const; // null: the prop was destroyed
    Ptr<TraitPropActionPoint> ActionPoint() const;
    Clips ActorClips() const;
    bool HasLoopingIdle() const;

    bool LoadClip(Ptr<CharacterBase> actor, const std::string& clip) const; // false: there is no clip to play
    void Play(Ptr<CharacterBase> actor) const;                              // plays the prop's own animation
    void Stop() const;

private:
    Ptr<TraitPropFXActorPlay> single;
    Ptr<TraitPropFXActorNPlay> several;
    int index = -1;
};
