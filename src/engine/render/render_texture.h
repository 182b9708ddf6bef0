#pragma once
#include "engine/render/image.h"

// A picture that cameras draw on the graphics card. Widgets and materials show it like any other.
struct RenderTexture final : gfx::Image {
    using Image::Image;
    void Fetch(); // fills the pixels, to save or copy them
};
