/*
 * Leaves the reading of the pixels to `Graphics::fetch`.
 */
#include "engine/render/render_texture.h"
#include "engine/render/graphics.h"

void RenderTexture::Fetch() { Call(Graphics::fetch, *this); }
