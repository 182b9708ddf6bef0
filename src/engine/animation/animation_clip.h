#pragma once
#include "engine/animation/curve.h"
#include "engine/object/loader.h"

// How parts of an object move, whatever the time it takes: each line says what a part's place, turn, size or colour differs
// by from its rest, at times from 0 to 1.   assets/motions/Walk.txt:   "Bip001 L Thigh" angles.x  0 30  0.5 -30  1 30
struct Motion final : Obj {
    enum Property { PositionX, PositionY, PositionZ, AnglesX, AnglesY, AnglesZ, ScaleX, ScaleY, ScaleZ, Alpha };
    struct Track {
        std::string part; // the first below the player with this name; empty: its own object
        Property property;
        Curve curve; // sizes and alpha multiply, the rest adds
    };
    std::vector<Track> tracks;
    static Ref<Motion> Load(const std::string& name); // null when there is none
};

NAMED_ENUM(WrapMode, Default, Once, Loop, PingPong, ClampForever) // Default: the clip's own

struct AnimationEvent {
    float time = 0;     // seconds into the clip
    std::string method; // of the components beside the player
    int value = 0;      // given to it when it takes one
};

// A clip of an animation: above all a length, which the game waits for. assets/clips.txt has a line for each:
//   walk01 length=0.8 wrap=Loop motion=Walk events=[0.4,OnStep,1]
class AnimationClip final : public Obj {
public:
    std::string name;
    float length = 1;
    WrapMode wrap = WrapMode::Once;
    Ref<Motion> motion;                                      // none: nothing moves
    std::vector<AnimationEvent> events;                      // for all who play the clip
    static Ref<AnimationClip> Find(const std::string& name); // one that is not listed takes a second
};
void ReadField(Ref<AnimationClip>& v, std::string_view s, Loader& l);
