// Clips of figures, written as poses at moments; the joints move smoothly from one to the next.
// A rig, in assets/rigs/, names the joints and the poses that its clips share:
//   joint head  "Bip001 Head"                 turns by x,y,z degrees
//   joint lift  "Bip001 Pelvis" position      is shifted instead
//   joint arm   "Bip001 ? UpperArm"           a pair, ? being R and L: armR, armL, and arm for both. Values are those of
//                                             the right one, and are mirrored for the left one
//   pose Cheer  arm=0,0,130 head=-10
// A clip names its rig, and has a line for each pose:
//   joy01 length=1 rig=Human base=Seated      base: what lies under all its poses
//     @0.2,0.6  Cheer head=0,15               at these seconds. All on a line adds up; what it doesn't name is at rest
//     @0.4      .. mirrored                   ".." is the pose of the line above; "mirrored" swaps the sides so far
// A clip that plays once begins and ends with its base, unless it has poses there. A loop leads back to its first pose.
#pragma once
#include "engine/animation/animation_clip.h"
#include <map>

class Rig final : public Obj {
public:
    using Pose = std::vector<Vec3>; // for each joint, what it differs by from its rest
    struct Key {
        float seconds;
        Pose pose;
    };

    // All these throw when a name is unknown or a value faulty.
    static Ref<Rig> Find(const std::string& name);
    static Ref<Rig> Parse(const std::string& text, const std::string& file);
    Pose ReadPose(const std::string& words, const Pose& above = {}) const;
    void ReadKeys(const std::string& line, std::vector<Key>& keys) const; // adds those of "@0.2,0.6 Cheer"

    std::vector<Motion::Track> TracksOf(std::vector<Key> keys, const Pose& base, const AnimationClip& clip) const;
    Pose Mirrored(const Pose& pose) const;

private:
    struct Joint {
        std::string name, part;
        bool shifts;
        size_t twin; // on the other side; itself in the middle
        bool left;
    };
    void AddJoint(const std::string& name, std::string part, bool shifts);
    void AddValue(Pose& pose, const std::string& jointName, const std::string& numbers) const;

    std::vector<Joint> joints;
    std::map<std::string, Pose> poses;
};
