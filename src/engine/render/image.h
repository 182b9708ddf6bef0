#pragma once
#include "engine/object/obj.h"
#include <string>
#include <vector>

namespace gfx {
struct Image final : Obj { // RGBA, top row first
    Image(int width, int height) : width(width), height(height), pixels(size_t(width) * size_t(height) * 4) {}
    int width, height;
    std::vector<uint8_t> pixels;
    uint8_t* At(int x, int y) { return &pixels[(size_t(y) * size_t(width) + size_t(x)) * 4]; }
};
Ref<Image> LoadPng(const std::string& path); // both throw with the path
void SavePng(const std::string& path, const Image& image);
}
