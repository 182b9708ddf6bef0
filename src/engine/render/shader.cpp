/*
 * Reads the shader definitions into a map by name, from which Find answers. Materials can keep the
 * references that Find returns while the map exists, because adding to a std::map doesn't move its
 * elements.
 */
#include "engine/render/shader.h"
#include "engine/assets/settings_file.h"
#include "engine/object/per_game.h"
#include <map>

namespace {
struct Shaders final : Obj {
    // `std::less<>` lets Find search with a string_view without creating a string.
    std::map<std::string, Shader, std::less<>> byName;
    Shaders() {
        for (auto& line : ReadSettings("shaders.txt")) {
            Shader& s = byName[line.name];
            s.name = line.name;
            line.Read("queue", s.queue);
            line.Read("blend", s.blend);
            line.Read("unlit", s.unlit);
            line.Read("twoSided", s.twoSided);
            line.Read("overlay", s.overlay);
            line.Read("sways", s.sways);
            line.Read("rim", s.rim);
            line.Read("soft", s.soft);
            line.Read("faint", s.faint);
            line.Read("clipsX", s.clipsX);
            line.Read("shadow", s.shadow);
            line.Read("cutoff", s.cutoff);
            line.Read("detail", s.detail);
            line.CheckAllRead();
        }
    }
};

PerGame<Shaders> shaders;
}

const Shader& Shader::Find(std::string_view name) {
    auto& all = shaders->byName;
    auto known = all.find(name);
    if (known != all.end()) return known->second;
    LogException("shader", ("there is none named " + std::string(name)).c_str());
    Shader plain;
    plain.name = name;
    // Adding the plain shader under the unknown name makes the next Find succeed, so the message
    // isn't repeated.
    return all[std::string(name)] = plain;
}
