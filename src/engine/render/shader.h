#pragma once
#include "engine/object/enum_type.h"

// How a material is drawn. The game picks shaders by their names; assets/shaders.txt tells what each name looks like.
struct Shader {
    NESTED_ENUM(Blend, None, Mix, Add);

    static constexpr int FirstSortedQueue = 2500; // from it on things are drawn from back to front

    std::string name;
    int queue = 2000; // lower ones are drawn first
    Blend blend = Blend::None;
    bool unlit = false, twoSided = false;
    bool overlay = false; // drawn over whatever stands before it
    bool sways = false;   // with the wind of the global values, the more the higher
    bool rim = false;     // edges turned away from the viewer shine in "_RimColor"
    bool soft = false;    // sun and sky reach round it, so that no side of a face is dark
    bool faint = false;   // for solid things while they are see-through: their nearest faces still hide their others
    bool clipsX = false;  // only what lies between the x and the y of "_XRange", along the world's x, is drawn
    bool shadow = false;  // it falls away from the sun, and isn't tinted with its thing
    float cutoff = 0;     // pixels below this alpha are left out

    bool IsClear() const { return blend != Blend::None && !faint; } // always see-through: glass, water, eyes, light
    static const Shader& Find(std::string_view name); // an unknown one is logged once, and drawn as a plain surface
};
