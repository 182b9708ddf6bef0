#pragma once
#include "engine/object/fn.h"
#include "engine/render/render_texture.h"

class Camera;

// What the game asks of the graphics card in the middle of a frame. Empty where nothing is drawn.
struct Graphics {
    static inline Action<Camera&> render;       // on its target texture
    static inline Action<RenderTexture&> fetch; // into its pixels
    static inline Fn<Ref<gfx::Image>()> screen; // as it looks now
};
