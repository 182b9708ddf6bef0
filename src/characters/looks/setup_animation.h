// Plays clips on models that aren't characters: portraits, mannequins, and people who just stand around in a template.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

class ClipPlayer;

// Adds the clips of `animSet` to `animation` one frame after the start.
class SetupAnimationBase : public Component {
public:
    Ptr<ClipPlayer> animation; // null: the ClipPlayer on this object, or else on the skeleton of its EquipParts
    Ptr<ClipPlayer> animSet;

    void Start() final { StartRoutine(SetUp()); }

protected:
    virtual void OnClipsReady() = 0;
    bool HasClip(const std::string& name) const;

private:
    Routine SetUp();
};

// Plays one clip as the idle clip. Missing clips are ignored.
class SetupAnimation final : public SetupAnimationBase {
public:
    std::string playClip;

    void ResetPlay();
    void ResetCrossFade();
    // Plays the clip once, then returns to `playClip`. If the clips aren't ready yet, plays it as soon as they are.
    void PlayOnce(const std::string& anim);

private:
    void OnClipsReady() override;
    Routine PlayAndWait(std::string anim);

    std::string clipToBeginWith; // was requested before the clips were ready; empty: none
};

// Plays its clips forever: in order, starting with the second clip, or at random.
class SetupAnimationSequence final : public SetupAnimationBase {
public:
    struct ClipInfo {
        std::string clipName;
        Vec2 time; // minimum and maximum seconds that a looping clip plays
    };
    std::vector<ClipInfo> playClips;
    bool random = false;

private:
    void OnClipsReady() override { StartRoutine(KeepPlayingClips()); }
    Routine KeepPlayingClips();
    float PlayClip(const ClipInfo& info); // returns the seconds until the next clip
};
