#include "engine/render/image.h"
#include <png.h>
#include <stdexcept>

namespace gfx {
static png_image Png() {
    png_image p{};
    p.version = PNG_IMAGE_VERSION;
    return p;
}

Ref<Image> LoadPng(const std::string& path) {
    png_image p = Png();
    if (!png_image_begin_read_from_file(&p, path.c_str())) throw std::runtime_error(path + ": " + p.message);
    p.format = PNG_FORMAT_RGBA;
    auto image = New<Image>(int(p.width), int(p.height));
    if (!png_image_finish_read(&p, nullptr, image->pixels.data(), 0, nullptr))
        throw std::runtime_error(path + ": " + p.message);
    return image;
}

void SavePng(const std::string& path, const Image& image) {
    png_image p = Png();
    p.width = uint32_t(image.width);
    p.height = uint32_t(image.height);
    p.format = PNG_FORMAT_RGBA;
    p.flags = PNG_IMAGE_FLAG_FAST;
    if (!png_image_write_to_file(&p, path.c_str(), 0, image.pixels.data(), 0, nullptr))
        throw std::runtime_error(path + ": " + p.message);
}
}
