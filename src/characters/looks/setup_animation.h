// Clips for figures that are no characters: portraits, mannequins, people who only stand about in a template.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

class ClipPlayer;

// A frame after its start it gives `animation` the clips of `animSet`.
class SetupAnimationBase : public Component {
public:
    Ptr<ClipPlayer> animation; // none: that of its object, or else that of the skeleton of an EquipParts there
    Ptr<ClipPlayer> animSet;

    void Start() final { StartRoutine(SetUp()); }

protected:
    virtual void OnClipsReady() = 0;
    bool HasClip(const std::string& name) const;

private:
    Routine SetUp();
};

// Rests with one clip. A clip that is not there is not played.
class SetupAnimation final : public SetupAnimationBase {
public:
    std::string playClip;

    void ResetPlay();
    void ResetCrossFade();
    void PlayOnce(const std::string& anim); // then it rests again

private:
    void OnClipsReady() override { ResetPlay(); }
    Routine PlayAndWait(std::string anim);
};

// Plays its clips for ever: in turn, beginning with the second, or by chance.
class SetupAnimationSequence final : public SetupAnimationBase {
public:
    struct ClipInfo {
        std::string clipName;
        Vec2 time; // the least and the most seconds for which a loop plays
    };
    std::vector<ClipInfo> playClips;
    bool random = false;

private:
    void OnClipsReady() override { StartRoutine(PlayAll()); }
    Routine PlayAll();
    float PlayClip(const ClipInfo& info); // gives the seconds until the next
};
