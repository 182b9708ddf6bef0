#pragma once
#include "engine/animation/curve.h"
#include "engine/object/loader.h"

// How the parts of an object move, in a clip of any length. Each line of a motion's file says how the position, angles,
// scale or alpha of a part differs from its rest pose, at times from 0 to 1. An example from assets/motions/Hop.txt:
//   "" position.y  0 0  0.12 8  0.24 0  0.32 4  0.4 0  1 0
struct Motion final : Obj {
    enum Property { PositionX, PositionY, PositionZ, AnglesX, AnglesY, AnglesZ, ScaleX, ScaleY, ScaleZ, Alpha };
    struct Track {
        std::string part; // the first object with this name below the ClipPlayer's object; empty: that object itself
        Property property;
        Curve curve; // multiplies scale and alpha, and is added to the other properties
    };
    std::vector<Track> tracks;
    static Ref<Motion> Load(const std::string& name); // null: not found
};

NAMED_ENUM(WrapMode, Default, Once, Loop, PingPong, ClampForever) // Default: a ClipState uses its clip's mode

struct AnimationEvent {
    float time = 0;     // seconds into the clip
    std::string method; // called on the components of the ClipPlayer's object
    int value = 0;      // passed to the method if it takes an argument
};

// An animation clip. The game often waits until a clip ends, so a clip needs a length even if nothing moves.
// Clips come in sets, with one file per set in assets/clips/. A clip can name a shared motion, and have its own tracks
// in the indented lines below it:
//   hop    length=1.2 wrap=Loop motion=Hop events=[0.4,OnLand,1]
//   start  length=3
//     Engine position.x  0 0  1 40
// With the setting `smooth`, the corners of all these tracks are rounded.
// The clips of characters are easier to write as poses (see key_poses.h). `like=walk01` copies the poses, length and
// wrap of an earlier clip, and `mirrored` swaps their sides.
// Templates and code refer to a clip by its set and name, "Train/start". A ClipPlayer knows it as "start".
class AnimationClip final : public Obj {
public:
    std::string name; // without the name of its set
    float length = 1;
    WrapMode wrap = WrapMode::Once;
    Ref<Motion> motion;                 // null: nothing moves
    std::vector<AnimationEvent> events; // sent by every ClipPlayer that plays this clip

    // These throw if there is no such clip or set. If a set has an error, the exception names the file and line.
    static Ref<AnimationClip> Find(const std::string& setAndName);
    static const std::vector<Ref<AnimationClip>>& FindSet(const std::string& name); // the clips in the file's order
    static std::vector<Ref<AnimationClip>> ParseSet(const std::string& text, const std::string& file);
};
void ReadField(Ref<AnimationClip>& v, std::string_view s, Loader& l); // reads a name such as Train/start
// Reads a list such as Train/start,Balloon. An item without a slash is a whole set.
void ReadField(std::vector<Ref<AnimationClip>>& v, std::string_view s, Loader& l);
