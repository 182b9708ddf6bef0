#pragma once
#include "engine/animation/curve.h"
#include "engine/object/loader.h"

// How parts of an object move, whatever the time it takes: each line says what a part's place, turn, size or colour differs
// by from its rest, at times from 0 to 1.   assets/motions/Hop.txt:   "" position.y  0 0  0.12 8  0.24 0  0.32 4  0.4 0  1 0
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

// A clip of an animation: above all a length, which the game waits for. Clips come in sets, a file each in assets/clips/.
// Indented lines are the tracks of a clip's own motion, in addition to those of a motion that it shares:
//   hop    length=1.2 wrap=Loop motion=Hop events=[0.4,OnLand,1]
//   start  length=3
//     Engine position.x  0 0  1 40
// With `smooth` its tracks have no corners.
// A figure's clips are better written as poses (key_poses.h); `like=walk01` takes over those of a clip above, with its
// length and wrap, and `mirrored` swaps their sides.
// Templates and code name a clip with its set, "Train/start"; a ClipPlayer knows it as "start".
class AnimationClip final : public Obj {
public:
    std::string name; // without its set
    float length = 1;
    WrapMode wrap = WrapMode::Once;
    Ref<Motion> motion;                 // none: nothing moves
    std::vector<AnimationEvent> events; // for all who play this clip of this set

    // These throw when there is no such clip or set, and with file and line when the set is faulty.
    static Ref<AnimationClip> Find(const std::string& setAndName);
    static const std::vector<Ref<AnimationClip>>& Set(const std::string& name); // in the file's order
    static std::vector<Ref<AnimationClip>> ParseSet(const std::string& text, const std::string& file);
};
void ReadField(Ref<AnimationClip>& v, std::string_view s, Loader& l); // Train/start
// As Train/start,Balloon: also whole sets.
void ReadField(std::vector<Ref<AnimationClip>>& v, std::string_view s, Loader& l);
