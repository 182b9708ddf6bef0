#pragma once
#include "engine/assets/asset_kind.h"
#include "engine/render/color.h"
#include "engine/render/rect.h"
#include "engine/render/serial.h"
#include <string>
#include <string_view>
#include <vector>

namespace gfx {
// An image that widgets and meshes can show. Its pixels are RGBA, with the top row first.
class Image : public Obj {
public:
    Image(int width, int height) : width(width), height(height), pixels(size_t(width) * size_t(height) * 4) {}
    uint8_t* At(int x, int y) { return &pixels[(size_t(y) * size_t(width) + size_t(x)) * 4]; }
    const uint8_t* At(int x, int y) const { return const_cast<Image*>(this)->At(x, y); }
    Ref<Image> Crop(Rect part) const;     // transparent where `part` is outside this image
    void Apply() { ++stamp; }             // must be called after changing `pixels`, otherwise the old ones are drawn
    Color Sample(float u, float v) const; // interpolates between pixels; 0, 0 is the lower left corner

    const Serial serial;
    std::string name;
    const int width, height;
    std::vector<uint8_t> pixels;
    bool tiled = false; // repeats beyond its edges, and has mipmaps
    uint32_t stamp = 0;
    static const AssetKind Kind;
};

// DecodeImage and LoadImage read PNG and JPEG. They throw if the file is neither, is damaged, or has a side longer than
// `largestSide`. No image in the game exceeds the default.
Ref<Image> DecodeImage(std::string_view file, int largestSide = 8192);
Ref<Image> LoadImage(const std::string& path);
std::string EncodePng(const Image& image);
std::string EncodeJpeg(const Image& image, int quality = 75);
void SavePng(const std::string& path, const Image& image);
}
