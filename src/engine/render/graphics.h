#pragma once
#include "engine/object/fn.h"
#include "engine/render/render_texture.h"

class Camera;

// Lets the game use the graphics card in the middle of a frame. The functions are empty if there is no Display.
struct Graphics {
    static inline Action<Camera&> render;       // draws the camera's target texture
    static inline Action<RenderTexture&> fetch; // fills its `pixels` from the graphics card
    static inline Fn<Ref<gfx::Image>()> screen; // returns the screen as it currently looks
};
