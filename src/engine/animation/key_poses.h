// Clips of characters, written as poses at certain times. The joints move smoothly from one pose to the next.
// A rig, in assets/rigs/, defines the joints, and poses that its clips share:
//   joint head  "Bip001 Head"                 turns by x,y,z degrees
//   joint lift  "Bip001 Pelvis" position      moves by x,y,z instead
//   joint arm   "Bip001 ? UpperArm"           a pair, where ? is R or L: armR, armL, or arm for both. Values are for
//                                             the right one, and are mirrored for the left one
//   pose Cheer  arm=0,0,130 head=-10
// A clip names its rig, and has a line for each pose:
//   joy01 length=1 rig=Human base=Seated      base: a pose added to all poses of the clip
//     @0.2,0.6  Cheer head=0,15               at these seconds. All poses and values on a line are added up; joints
//                                             that it doesn't mention are at rest
//     @0.4      .. mirrored                   ".." is the pose of the line above; "mirrored" swaps the sides of
//                                             everything before it on the line
// A clip begins and ends with its base, unless it has poses there. With wrap=Loop, it returns to its first pose.
#pragma once
#include "engine/animation/animation_clip.h"
#include <map>

class Rig final : public Obj {
public:
    using Pose = std::vector<Vec3>; // for each joint, the difference from its rest pose
    struct Key {
        float seconds;
        Pose pose;
    };

    // All of these throw if a name is unknown or a value is invalid.
    static Ref<Rig> Find(const std::string& name);
    static Ref<Rig> Parse(const std::string& text, const std::string& file);
    Pose ReadPose(const std::string& words, const Pose& above = {}) const;
    // Adds the keys of a line such as "@0.2,0.6 Cheer".
    void ReadKeys(const std::string& line, std::vector<Key>& keys) const;

    std::vector<Motion::Track> TracksOf(std::vector<Key> keys, const Pose& base, const AnimationClip& clip) const;
    Pose Mirrored(const Pose& pose) const;

private:
    struct Joint {
        std::string name, part;
        bool shifts;
        size_t twin; // the matching joint on the other side; if there is none, this joint itself
        bool left;
    };
    void AddJoint(const std::string& name, std::string part, bool shifts);
    void AddValue(Pose& pose, const std::string& jointName, const std::string& numbers) const;

    std::vector<Joint> joints;
    std::map<std::string, Pose> poses;
};
