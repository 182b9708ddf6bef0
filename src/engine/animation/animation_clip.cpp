#include "engine/animation/animation_clip.h"
#include "engine/assets/assets.h"
#include "engine/assets/settings_file.h"
#include "engine/object/component_type.h"
#include "engine/object/per_game.h"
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
    static constexpr const char* names[] = {"position.x", "position.y", "position.z", "angles.x", "angles.y",
        "angles.z", "scale.x", "scale.y", "scale.z", "alpha"};
    for (int i = 0; auto known : names)
        if (++i; name == known) return Motion::Property(i - 1);
    throw std::runtime_error("nothing moves by " + name);
}

Ref<Motion> Motion::Load(const std::string& name) {
    auto text = Assets::Read("motions/" + name + ".txt");
    if (!text) return nullptr;
    auto motion = New<Motion>();
    std::istringstream lines(*text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream in(line);
        Track track;
        std::string property;
        if (line.empty() || line[0] == '#' || !(in >> std::quoted(track.part) >> property)) continue;
        track.property = PropertyNamed(property);
        for (float time, value; in >> time >> value;) track.curve.keys.push_back({time, value});
        motion->tracks.push_back(std::move(track));
    }
    return motion;
}

namespace {
struct Clips final : Obj {
    std::map<std::string, Ref<AnimationClip>> all;
    std::map<std::string, Ref<Motion>> motions;

    Ref<Motion> MotionOf(const std::string& name) {
        auto [known, isNew] = motions.try_emplace(name);
        if (isNew && !(known->second = Motion::Load(name))) LogException("missing motion", name.c_str());
        return known->second;
    }

    Clips() {
        for (auto& line : ReadSettings("clips.txt")) {
            auto clip = all[line.name] = New<AnimationClip>();
            clip->name = line.name;
            std::string motion;
            line.Read("length", clip->length);
            line.Read("wrap", clip->wrap);
            line.Read("motion", motion);
            line.Read("events", clip->events);
            line.Finish();
            if (clip->length <= 0) throw std::runtime_error("clips.txt: " + line.name + " takes no time");
            if (!motion.empty()) clip->motion = MotionOf(motion);
        }
    }
};

PerGame<Clips> clips;
}

Ref<AnimationClip> AnimationClip::Find(const std::string& name) {
    auto& clip = clips->all[name];
    if (clip) return clip;
    clip = New<AnimationClip>();
    clip->name = name;
    return clip;
}

void ReadField(Ref<AnimationClip>& v, std::string_view s, Loader&) { v = AnimationClip::Find(std::string(s)); }
