/*
 * Turns the text of rigs and poses into motion tracks. A pose holds one value per joint, in the
 * order of the rig's joints, and words on a line are added up in it. ReadKeys collects the timed
 * poses of a clip line by line, and TracksOf then completes them at the clip's ends, adds the base
 * and makes one smoothed curve for each axis that moves.
 */
#include "engine/animation/key_poses.h"
#include "engine/assets/assets.h"
#include "engine/object/per_game.h"
#include <algorithm>
#include <iomanip>
#include <sstream>
#include <stdexcept>

namespace {
struct Rigs final : Obj {
    std::map<std::string, Ref<Rig>> byName;
};

PerGame<Rigs> rigs;
}

static std::vector<float> ReadNumbers(std::string_view text) {
    std::vector<float> numbers;
    Loader none;
    while (!text.empty()) ReadField(numbers.emplace_back(), Loader::Next(text), none);
    return numbers;
}

// Mirroring flips sideways shifts along x, but for turns it keeps x and flips y and z. Doing it
// twice gives the old value again.
static Vec3 MirroredValue(Vec3 value, bool shifts) { return Times(value, shifts ? Vec3{-1, 1, 1} : Vec3{1, -1, -1}); }

// `more` may be shorter than `sum`, even empty, but not longer.
static void AddPose(Rig::Pose& sum, const Rig::Pose& more) {
    for (size_t i = 0; i < more.size(); ++i) sum[i] += more[i];
}

static std::string RestOf(std::istringstream& words) {
    std::string rest;
    std::getline(words, rest);
    return rest;
}

// ---- the rig

Ref<Rig> Rig::Find(const std::string& name) {
    if (auto known = At(rigs->byName, name)) return known;
    auto file = Assets::Find("rigs", name);
    if (!file) Loader::ThrowExpected(name, "rig");
    // Parse runs before the entry is made, so a rig with an error isn't remembered.
    return rigs->byName[name] = Parse(Assets::Read(*file).value(), *file);
}

Ref<Rig> Rig::Parse(const std::string& text, const std::string& file) {
    auto rig = New<Rig>();
    std::istringstream lines(text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) try {
            ++number;
            std::istringstream words(line.substr(0, line.find('#')));
            std::string kind, name, part, moves;
            if (!(words >> kind >> name)) continue;
            if (kind == "joint") {
                words >> std::quoted(part) >> moves;
                rig->AddJoint(name, part, moves == "position");
            } else if (kind == "pose") {
                // Poses are read at once, so the joints and poses that a line uses must stand
                // above it.
                auto pose = rig->ReadPose(RestOf(words));
                rig->poses[name] = pose;
            } else
                throw std::runtime_error("expected joint or pose");
        } catch (const std::runtime_error& e) {
            throw std::runtime_error(file + ":" + std::to_string(number) + ": " + e.what());
        }
    return rig;
}

void Rig::AddJoint(const std::string& name, std::string part, bool shifts) {
    size_t side = part.find('?'), index = joints.size();
    // `index` is where the next joint will be stored. A joint without a pair is its own twin, so
    // Mirrored needs no special case.
    if (side == part.npos) return joints.push_back({name, part, shifts, index, /*left=*/false});
    joints.push_back({name + "R", part.replace(side, 1, "R"), shifts, index + 1, /*left=*/false});
    // `part` already contains the R from the line above, and the L replaces it at the same place.
    joints.push_back({name + "L", part.replace(side, 1, "L"), shifts, index, /*left=*/true});
}

// ---- poses

Rig::Pose Rig::ReadPose(const std::string& text, const Pose& above) const {
    Pose pose(joints.size());
    std::istringstream words(text.substr(0, text.find('#')));
    for (std::string word; words >> word;) {
        size_t equals = word.find('=');
        if (equals != word.npos)
            AddValue(pose, word.substr(0, equals), word.substr(equals + 1));
        else if (word == "mirrored")
            pose = Mirrored(pose);
        else if (word == "..")
            AddPose(pose, above);
        else if (poses.contains(word))
            AddPose(pose, poses.at(word));
        else
            Loader::ThrowExpected(word, "pose");
    }
    return pose;
}

void Rig::AddValue(Pose& pose, const std::string& jointName, const std::string& numbers) const {
    auto xyz = ReadNumbers(numbers);
    if (xyz.size() > 3) Loader::ThrowExpected(numbers, "x,y,z");
    // Missing numbers are 0, so `head=0,15` means 0,15,0.
    xyz.resize(3);
    Vec3 value{xyz[0], xyz[1], xyz[2]};
    bool known = false;
    for (size_t i = 0; i < joints.size(); ++i) {
        std::string_view name = joints[i].name;
        // Compares the name without its last letter, so `arm` finds both armR and armL.
        bool isOfPair = joints[i].twin != i && name.substr(0, name.size() - 1) == jointName;
        if (name != jointName && !isOfPair) continue;
        // With `arm=0,0,130`, armR turns by 130 around z and armL by -130. A value for armL alone
        // is mirrored too.
        pose[i] += joints[i].left ? MirroredValue(value, joints[i].shifts) : value;
        known = true;
    }
    if (!known) Loader::ThrowExpected(jointName, "joint");
}

Rig::Pose Rig::Mirrored(const Pose& pose) const {
    Pose mirrored(joints.size());
    for (size_t i = 0; i < pose.size(); ++i) mirrored[joints[i].twin] = MirroredValue(pose[i], joints[i].shifts);
    return mirrored;
}

void Rig::ReadKeys(const std::string& line, std::vector<Key>& keys) const {
    std::istringstream words(line);
    std::string times;
    words >> times;
    // For the first line there is no pose above, so ".." adds nothing.
    Pose pose = ReadPose(RestOf(words), keys.empty() ? Pose() : keys.back().pose);
    // Skips the @. A line with several times adds the same pose at each of them.
    for (float seconds : ReadNumbers(std::string_view(times).substr(1))) keys.push_back({seconds, pose});
}

// ---- clips

std::vector<Motion::Track> Rig::TracksOf(std::vector<Key> keys, const Pose& base, const AnimationClip& clip) const {
    const Pose rest(joints.size());
    // Stable, so poses at the same time keep the order of their lines and make a jump in that
    // direction.
    std::ranges::stable_sort(keys, {}, &Key::seconds);
    if (keys.empty()) keys.push_back({0, rest});
    if (keys.front().seconds < 0 || keys.back().seconds > clip.length)
        throw std::runtime_error("a pose is outside the clip's length");
    // Adds two keys from the previous loop and two from the next, so that the transition is smooth.
    if (clip.wrap == WrapMode::Loop) {
        // A copy, because `keys` grows in the loop. With length 1 and poses at 0.2 and 0.6, the
        // times become -0.8, -0.4, 0.2, 0.6, 1.2 and 1.6. Smooth leaves the outermost slopes at 0,
        // which then lie outside the clip.
        auto round = keys;
        for (size_t i = 0; i < std::min<size_t>(2, round.size()); ++i) {
            auto& late = round[round.size() - 1 - i];
            keys.insert(keys.begin(), {late.seconds - clip.length, late.pose});
            keys.push_back({round[i].seconds + clip.length, round[i].pose});
        }
    } else {
        if (keys.front().seconds > 0) keys.insert(keys.begin(), {0, rest});
        if (keys.back().seconds < clip.length) keys.push_back({clip.length, rest});
    }
    // Comes after the rest poses are filled in, so that these become the base.
    for (auto& key : keys) AddPose(key.pose, base);

    std::vector<Motion::Track> tracks;
    for (size_t joint = 0; joint < joints.size(); ++joint)
        for (int property = joints[joint].shifts ? Motion::PositionX : Motion::AnglesX;
            auto axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
            auto moved = Motion::Property(property++);
            // An axis that stays at 0 gets no track, so the clip doesn't touch it.
            if (std::ranges::all_of(keys, [&](auto& key) { return key.pose[joint].*axis == 0; })) continue;
            auto& track = tracks.emplace_back(joints[joint].part, moved);
            // Curves run from 0 to 1 over the clip, whatever its length.
            for (auto& key : keys) track.curve.keys.push_back({key.seconds / clip.length, key.pose[joint].*axis});
            track.curve.Smooth();
        }
    return tracks;
}
