/*
 * Reads motions and sets of clips from text assets. ParseSet works in two passes: it collects the
 * clips with their poses as written, then Finished smooths and mirrors them and turns the poses
 * into tracks. The second pass has to wait, because a clip can take over the unchanged poses of
 * one above it. FindSet keeps the parsed sets, so its callers share the clips, and a change to one
 * shows wherever it is used.
 */
#include "engine/animation/animation_clip.h"
#include "engine/animation/key_poses.h"
#include "engine/assets/assets.h"
#include "engine/assets/settings_file.h"
#include "engine/object/component_type.h"
#include "engine/object/per_game.h"
#include <algorithm>
#include <iomanip>
#include <map>
#include <sstream>
#include <stdexcept>

static void ReadField(AnimationEvent& v, std::string_view s, Loader& l) {
    ReadField(v.time, Loader::Next(s), l);
    v.method = Loader::Next(s);
    if (!s.empty()) ReadField(v.value, s, l);
}

static Motion::Property PropertyNamed(const std::string& name) {
    // The order must match Motion::Property, since the index becomes the enum value: "angles.x" is
    // the fourth name and gives 3.
    static constexpr const char* names[] = {"position.x", "position.y", "position.z", "angles.x", "angles.y",
        "angles.z", "scale.x", "scale.y", "scale.z", "alpha"};
    for (int i = 0; auto known : names)
        if (++i; name == known) return Motion::Property(i - 1);
    throw std::runtime_error("unknown property " + name);
}

static void AddTrack(Motion& motion, const std::string& line, const std::string& where) {
    auto text = Trimmed(line);
    if (text.empty() || text[0] == '#') return;
    // A comment at the end of a line needs a space before its '#', so a '#' within a word is kept.
    std::istringstream in(line.substr(0, line.find(" #")));
    Motion::Track track;
    std::string property;
    in >> std::quoted(track.part) >> property;
    try {
        track.property = PropertyNamed(property);
        // A key is added in the loop's step, after its value was read: "0 0 0.5 30" gives the keys
        // (0, 0) and (0.5, 30).
        for (float time, value; in >> time; track.curve.keys.push_back({time, value}))
            if (!(in >> value)) throw std::runtime_error("a time has no value");
        // Reading stops at the first text that is no number. If that isn't the end of the line,
        // the line is rejected.
        if (!in.eof() || track.curve.keys.empty()) throw std::runtime_error("a track needs times and values");
    } catch (const std::runtime_error& e) {
        throw std::runtime_error(where + ": " + e.what());
    }
    motion.tracks.push_back(std::move(track));
}

// Reads the file anew on each call. Clips add their own tracks to the motion they get, so a shared
// one would pass these on to other clips.
Ref<Motion> Motion::Load(const std::string& name) {
    auto file = Assets::Find("motions", name);
    if (!file) return nullptr;
    auto motion = New<Motion>();
    std::istringstream lines(Assets::Read(*file).value());
    int number = 0;
    for (std::string line; std::getline(lines, line);) AddTrack(*motion, line, *file + ":" + std::to_string(++number));
    return motion;
}

namespace {
struct ClipSets final : Obj {
    std::map<std::string, std::vector<Ref<AnimationClip>>> byName;
};

PerGame<ClipSets> clipSets;
}

namespace {
struct WrittenClip {
    Ref<AnimationClip> clip = New<AnimationClip>();
    std::string where;
    Ref<Rig> rig;
    Rig::Pose base;
    std::vector<Rig::Key> keys;
    bool mirrored = false, smooth = false;
};
}

static Ref<AnimationClip> ClipNamed(const std::vector<Ref<AnimationClip>>& set, const std::string& name) {
    auto found = std::ranges::find_if(set, [&](auto& clip) { return clip->name == name; });
    return found == set.end() ? nullptr : *found;
}

template<class F> static void WithErrorLocation(const std::string& where, F read) {
    try {
        read();
    } catch (const std::runtime_error& e) {
        throw std::runtime_error(where + ": " + e.what());
    }
}

// Leaves out the motion, tracks and events, and the mirrored and smooth switches. The keys are
// copied before any mirroring, so the new clip's own switch decides whether they are mirrored.
static void InheritFrom(WrittenClip& written, const WrittenClip& model) {
    written.clip->length = model.clip->length;
    written.clip->wrap = model.clip->wrap;
    written.rig = model.rig;
    written.base = model.base;
    written.keys = model.keys;
}

static WrittenClip ReadClip(SettingsLine& line, const std::string& where, const std::vector<WrittenClip>& above) {
    auto findAbove = [&](const std::string& name) {
        return std::ranges::find_if(above, [&](auto& other) { return other.clip->name == name; });
    };
    if (findAbove(line.name) != above.end()) line.Fail("it is defined twice");
    WrittenClip written;
    auto& clip = *written.clip;
    written.where = where;
    clip.name = line.name;
    std::string like, motion, rig, base;
    // Comes before the other fields, so that they can replace what was inherited.
    line.Read("like", like);
    if (!like.empty() && findAbove(like) == above.end()) line.Fail("there is no clip " + like + " above it");
    if (!like.empty()) InheritFrom(written, *findAbove(like));
    line.Read("length", clip.length);
    line.Read("wrap", clip.wrap);
    line.Read("motion", motion);
    line.Read("events", clip.events);
    line.Read("rig", rig);
    line.Read("base", base);
    line.Read("mirrored", written.mirrored);
    line.Read("smooth", written.smooth);
    line.CheckAllRead();
    if (clip.length <= 0) line.Fail("its length must be positive");
    if (!motion.empty() && !(clip.motion = Motion::Load(motion))) line.Fail("no motion " + motion);
    WithErrorLocation(where, [&] {
        // The rig comes first because it reads the base pose. Without a name here, an inherited
        // rig does so.
        if (!rig.empty()) written.rig = Rig::Find(rig);
        if (!base.empty()) written.base = written.rig->ReadPose(base);
    });
    return written;
}

static Motion& OwnMotion(AnimationClip& clip) {
    if (!clip.motion) clip.motion = New<Motion>();
    return *clip.motion;
}

static void AddLine(WrittenClip& written, const std::string& line, const std::string& where) {
    // AddTrack puts the location into its own errors, so it stays outside WithErrorLocation, which
    // would add it again.
    if (!Trimmed(line).starts_with('@')) return AddTrack(OwnMotion(*written.clip), line, where);
    if (!written.rig) throw std::runtime_error(where + ": a pose needs a clip with a rig");
    WithErrorLocation(where, [&] { written.rig->ReadKeys(line, written.keys); });
}

static Ref<AnimationClip> Finished(WrittenClip written) {
    // Runs before the pose tracks are added, so it smooths only those from the motion file and the
    // clip's own track lines.
    if (written.smooth)
        for (auto& track : OwnMotion(*written.clip).tracks) track.curve.Smooth();
    if (!written.rig) return written.clip;
    // The base and the keys are mirrored together so that they still match. Tracks that were
    // written out stay as they are.
    if (written.mirrored) {
        written.base = written.rig->Mirrored(written.base);
        for (auto& key : written.keys) key.pose = written.rig->Mirrored(key.pose);
    }
    WithErrorLocation(written.where, [&] {
        auto tracks = written.rig->TracksOf(std::move(written.keys), written.base, *written.clip);
        std::ranges::move(tracks, std::back_inserter(OwnMotion(*written.clip).tracks));
    });
    return written.clip;
}

std::vector<Ref<AnimationClip>> AnimationClip::ParseSet(const std::string& text, const std::string& file) {
    std::vector<WrittenClip> written;
    std::istringstream lines(text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        std::string where = file + ":" + std::to_string(++number);
        // An indented line belongs to the last clip begun above it, even if blank lines lie
        // between.
        if (line.starts_with(' ') && !written.empty())
            AddLine(written.back(), line, where);
        else if (SettingsLine entry(line, where); !entry.name.empty())
            written.push_back(ReadClip(entry, where, written));
    }
    std::vector<Ref<AnimationClip>> set;
    for (auto& clip : written) set.push_back(Finished(std::move(clip)));
    return set;
}

const std::vector<Ref<AnimationClip>>& AnimationClip::FindSet(const std::string& name) {
    auto& sets = clipSets->byName;
    if (auto known = sets.find(name); known != sets.end()) return known->second;
    auto file = Assets::Find("clips", name);
    if (!file) Loader::ThrowExpected(name, "set of clips");
    auto set = ParseSet(Assets::Read(*file).value(), *file);
    // Stored only once parsing has succeeded. The returned reference stays valid when more sets
    // are added, since a std::map doesn't move its elements.
    return sets[name] = std::move(set);
}

Ref<AnimationClip> AnimationClip::Find(const std::string& setAndName) {
    // "hero/walk" means the clip walk of the set hero. A name without a slash fails like an
    // unknown clip.
    size_t slash = setAndName.find('/');
    auto clip = slash == setAndName.npos
                    ? nullptr
                    : ClipNamed(FindSet(setAndName.substr(0, slash)), setAndName.substr(slash + 1));
    if (!clip) Loader::ThrowExpected(setAndName, "clip of a set");
    return clip;
}

void ReadField(Ref<AnimationClip>& v, std::string_view s, Loader&) { v = AnimationClip::Find(std::string(s)); }

void ReadField(std::vector<Ref<AnimationClip>>& v, std::string_view s, Loader&) {
    v.clear();
    while (!s.empty()) {
        std::string name(Loader::Next(s));
        // A word without a slash stands for a whole set: "hero elf/wave" gives the clips of hero,
        // then one of elf.
        if (name.find('/') == name.npos)
            std::ranges::copy(AnimationClip::FindSet(name), std::back_inserter(v));
        else
            v.push_back(AnimationClip::Find(name));
    }
}
