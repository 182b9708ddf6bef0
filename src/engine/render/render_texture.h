#pragma once
#include "engine/render/image.h"

// An image that cameras draw on the graphics card. Widgets and materials can show it like any other image.
struct RenderTexture final : gfx::Image {
    using Image::Image;
    void Fetch(); // fills `pixels`, so that they can be saved or copied
};
