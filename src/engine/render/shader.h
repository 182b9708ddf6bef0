#pragma once
#include "engine/object/enum_type.h"

// Defines how a material is drawn. The game selects shaders by name, and assets/shaders.txt defines each of them.
struct Shader {
    NESTED_ENUM(Blend, None, Mix, Add);

    static constexpr int FirstSortedQueue = 2500; // from this queue on, items are drawn from back to front

    std::string name;
    int queue = 2000; // lower queues are drawn first
    Blend blend = Blend::None;
    bool unlit = false, twoSided = false;
    bool overlay = false; // drawn even over objects that are in front of it
    bool sways = false;   // moves in the wind of GlobalValues; higher parts sway more
    bool rim = false;     // edges turned away from the viewer shine in "_RimColor"
    bool soft = false;    // lit from all sides, so that no part of a face is dark
    bool faint = false;   // for solid objects while they are see-through: their front still hides their back
    bool clipsX = false;  // only drawn where the world's x is between the x and the y of "_XRange"
    bool shadow = false;  // a shadow, which falls away from the sun and isn't tinted with its object
    float cutoff = 0;     // pixels below this alpha aren't drawn
    int detail = 0;       // if the Screen's shaderDetail is lower, the texture isn't drawn

    bool IsAlwaysTransparent() const { // true for glass, water, eyes and light, for example
        return blend != Blend::None && !faint;
    }
    static const Shader& Find(std::string_view name); // an unknown name is logged once, and gets a plain shader
};
