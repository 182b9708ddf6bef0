/*
 * Converts between PNG or JPEG files and RGBA images whose first row is the top one. DecodeImage
 * chooses a decoder by the first bytes, and LoadImage puts a cache of decoded pixels in front of
 * it. Both decoders check the size in the header before they allocate pixels. libjpeg reports
 * errors with a longjmp, so its calls are in functions that own no objects with destructors and
 * return false on failure. Their callers then throw a std::runtime_error, as the PNG functions do.
 */
#include "engine/render/image.h"
#include "engine/assets/files.h"
#include "engine/assets/kept_between_games.h"
#include "engine/assets/new_file.h"
#include <algorithm>
#include <cmath>
#include <csetjmp>
#include <cstdio>
#include <iterator>
#include <jerror.h>
#include <jpeglib.h>
#include <png.h>
#include <stdexcept>

namespace gfx {
// Limits the memory that a small file can demand, and keeps both sides within the range of int for
// the casts that follow.
static void CheckSize(uint32_t width, uint32_t height, int largestSide) {
    if (!width || !height || std::max(width, height) > uint32_t(largestSide))
        throw std::runtime_error("invalid image size: " + std::to_string(width) + " x " + std::to_string(height));
}

// `part` may extend beyond the image; only the overlap is copied. With x = -2 and w = 5 in an
// image 10 pixels wide, `from` is 2 and `to` is 5, so columns 0 to 2 of the image land in columns
// 2 to 4 of the result.
Ref<Image> Image::Crop(Rect part) const {
    auto cut = New<Image>(int(part.w), int(part.h));
    int left = int(part.x), top = int(part.y);
    int from = std::max(0, -left), to = std::min(cut->width, width - left);
    // Without overlap in x, `from` isn't below `to`, and the loop ends before copy_n could get a
    // negative count.
    for (int y = std::max(0, -top); from < to && y < std::min(cut->height, height - top); ++y)
        std::copy_n(At(left + from, top + y), (to - from) * 4, cut->At(from, y));
    return cut;
}

// Mixes the four nearest pixels. v counts from the bottom, but rows from the top, hence 1 - v.
Color Image::Sample(float u, float v) const {
    // Pixel centres lie at half steps: u = 0.5 in a width of 4 gives 1.5, halfway between columns
    // 1 and 2. Clamping repeats the border pixels outside.
    auto clamped = [](float at, int size) { return std::clamp(at * float(size) - 0.5f, 0.f, float(size - 1)); };
    float x = clamped(u, width), y = clamped(1 - v, height), fx = x - std::floor(x), fy = y - std::floor(y);
    int left = int(x), top = int(y), right = std::min(left + 1, width - 1), bottom = std::min(top + 1, height - 1);
    float mixed[4];
    for (int i = 0; i < 4; ++i) {
        float above = std::lerp(float(At(left, top)[i]), float(At(right, top)[i]), fx);
        float below = std::lerp(float(At(left, bottom)[i]), float(At(right, bottom)[i]), fx);
        mixed[i] = std::lerp(above, below, fy) / 255;
    }
    return {mixed[0], mixed[1], mixed[2], mixed[3]};
}

static png_image Png() {
    png_image p{};
    p.version = PNG_IMAGE_VERSION;
    return p;
}

static Ref<Image> DecodePng(std::string_view file, int largestSide) {
    png_image p = Png();
    struct Free { // libpng only frees images that it has read completely
        png_image& p;
        ~Free() { png_image_free(&p); }
    } free{p};
    if (!png_image_begin_read_from_memory(&p, file.data(), file.size())) throw std::runtime_error(p.message);
    CheckSize(p.width, p.height, largestSide);
    // Makes libpng convert every kind of PNG to four bytes per pixel, which is what `pixels` has
    // room for.
    p.format = PNG_FORMAT_RGBA;
    auto image = New<Image>(int(p.width), int(p.height));
    if (!png_image_finish_read(&p, nullptr, image->pixels.data(), 0, nullptr)) throw std::runtime_error(p.message);
    return image;
}

namespace {
// Errors leave libjpeg with a longjmp, which must not skip any destructor.
struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf back;
    char message[JMSG_LENGTH_MAX];
    JpegErrors() {
        jpeg_std_error(this);
        // libjpeg requires that this doesn't return. The cast works because `err` points to the
        // jpeg_error_mgr inside a JpegErrors. The message is formatted first, while the details of
        // the error are still in place.
        error_exit = [](j_common_ptr j) {
            auto* me = static_cast<JpegErrors*>(j->err);
            me->format_message(j, me->message);
            std::longjmp(me->back, 1);
        };
        // Turns the warning about a truncated file into an error. Otherwise the rest of the image would be grey.
        emit_message = [](j_common_ptr j, int) {
            if (j->err->msg_code == JWRN_JPEG_EOF || j->err->msg_code == JWRN_HIT_MARKER) j->err->error_exit(j);
        };
    }
};

// Call Begin, then Read if Begin succeeded. `j` points to the other members, so a reader must stay
// where it was created.
struct JpegReader {
    JpegErrors errors;
    jpeg_decompress_struct j{};
    jpeg_progress_mgr progress{};
    JpegReader() {
        j.err = &errors;
        progress.progress_monitor = [](j_common_ptr j) { // otherwise a small file with many scans could take minutes
            if (reinterpret_cast<j_decompress_ptr>(j)->input_scan_number > 100) ERREXIT(j, JERR_BAD_PROG_SCRIPT);
        };
    }
    ~JpegReader() { jpeg_destroy_decompress(&j); }

    bool Begin(std::string_view file) {
        // Each method needs its own setjmp, because a longjmp into a function that has already
        // returned is undefined.
        if (setjmp(errors.back)) return false;
        jpeg_create_decompress(&j);
        // Must follow jpeg_create_decompress, which zeroes everything in `j` except the error
        // handler and client data.
        j.progress = &progress;
        jpeg_save_markers(&j, JPEG_APP0 + 1, 0xffff); // Exif
        // Only keeps a pointer, so the file's bytes must exist until Read is done.
        jpeg_mem_src(&j, reinterpret_cast<const unsigned char*>(file.data()), static_cast<unsigned long>(file.size()));
        jpeg_read_header(&j, TRUE);
        // Must follow jpeg_read_header, which sets a default colour space. The fourth byte of each
        // pixel becomes 255.
        j.out_color_space = JCS_EXT_RGBA;
        return true;
    }

    bool Read(Image& image) {
        if (setjmp(errors.back)) return false;
        jpeg_start_decompress(&j);
        while (j.output_scanline < j.output_height) {
            JSAMPROW row = image.At(0, int(j.output_scanline));
            jpeg_read_scanlines(&j, &row, 1);
        }
        jpeg_finish_decompress(&j);
        return true;
    }
};
}

// Returns how the camera was held, according to the Exif data: 1 is upright, 2 to 8 are rotated or mirrored.
static int OrientationOf(const jpeg_decompress_struct& j) {
    constexpr std::string_view exif("Exif\0\0", 6);
    std::string_view notes;
    for (auto* part = j.marker_list; part; part = part->next) {
        std::string_view bytes(reinterpret_cast<const char*>(part->data), part->data_length);
        if (bytes.starts_with(exif)) notes = bytes.substr(exif.size());
    }
    // Reads an unsigned number in the file's byte order. Notes that begin with 'I' have the lowest
    // byte first: the bytes 12 01 (hexadecimal) are then read backwards and give 0x112.
    auto number = [&](size_t at, size_t size) { // returns 0 beyond the end
        uint32_t n = 0;
        for (size_t i = 0; i < size && at + size <= notes.size(); ++i)
            n = n << 8 | uint8_t(notes[notes[0] == 'I' ? at + size - 1 - i : at + i]);
        return n;
    };
    constexpr uint32_t orientation = 0x112;
    // Bytes 4 to 7 hold the position of a list, which starts with a two-byte count. If the
    // position lies beyond the end, the count is 0 and the image is treated as upright.
    const size_t list = number(4, 4), count = number(list, 2);
    for (size_t i = 0; i < count; ++i)
        if (size_t entry = list + 2 + i * 12; number(entry, 2) == orientation) return int(number(entry + 8, 2));
    return 1;
}

// Mirrors the coordinates first and then, for 5 to 8, swaps them. For orientation 6 and an image
// of 4 x 3, the top left pixel gets right = 0 and down = 2, and lands at (2, 0), the top right
// corner of the 3 x 4 result.
static Ref<Image> ApplyOrientation(Ref<Image> held, int orientation) {
    if (orientation < 2 || orientation > 8) return held;
    auto isOneOf = [=](std::initializer_list<int> those) { return std::ranges::count(those, orientation) > 0; };
    const bool isTurned = orientation > 4, fromRight = isOneOf({2, 3, 7, 8}), fromBelow = isOneOf({3, 4, 6, 7});
    auto upright = isTurned ? New<Image>(held->height, held->width) : New<Image>(held->width, held->height);
    for (int y = 0; y < held->height; ++y)
        for (int x = 0; x < held->width; ++x) {
            const int right = fromRight ? held->width - 1 - x : x, down = fromBelow ? held->height - 1 - y : y;
            std::copy_n(held->At(x, y), 4, isTurned ? upright->At(down, right) : upright->At(right, down));
        }
    return upright;
}

static Ref<Image> DecodeJpeg(std::string_view file, int largestSide) {
    JpegReader reader;
    if (!reader.Begin(file)) throw std::runtime_error(reader.errors.message);
    CheckSize(reader.j.image_width, reader.j.image_height, largestSide);
    auto image = New<Image>(int(reader.j.image_width), int(reader.j.image_height));
    const int orientation = OrientationOf(reader.j); // before Read, which frees the Exif data
    if (!reader.Read(*image)) throw std::runtime_error(reader.errors.message);
    return ApplyOrientation(image, orientation);
}

Ref<Image> DecodeImage(std::string_view file, int largestSide) {
    if (file.starts_with("\x89PNG")) return DecodePng(file, largestSide);
    if (file.starts_with("\xff\xd8")) return DecodeJpeg(file, largestSide);
    throw std::runtime_error("neither PNG nor JPEG");
}

// The content determines the format, not the extension.
const AssetKind Image::Kind{{".png", ".jpg", ".tga"}, [](const std::string& bytes, std::string name) -> Ref<Obj> {
                                auto image = DecodeImage(bytes);
                                image->name = name;
                                return image;
                            }};

namespace {
// A copy of the size and pixels alone. Again makes a new image each time, so changes to a returned
// image don't reach the cache.
struct Decoded {
    int width, height;
    std::vector<uint8_t> pixels;
    explicit Decoded(const Image& image) : width(image.width), height(image.height), pixels(image.pixels) {}
    Ref<Image> Again() const {
        auto image = New<Image>(width, height);
        image->pixels = pixels;
        return image;
    }
};
KeptBetweenGames<Decoded> decoded;
}

Ref<Image> LoadImage(const std::string& path) {
    if (auto* known = decoded.Find(path)) return known->Again();
    // An unreadable file is reported outside the `try`, otherwise its message would contain the
    // path twice.
    auto file = ReadFile(path);
    if (!file) throw std::runtime_error(path + ": cannot be read");
    try {
        auto image = DecodeImage(*file);
        decoded.Keep(path, *image);
        return image;
    } catch (const std::runtime_error& e) {
        throw std::runtime_error(path + ": " + e.what());
    }
}

std::string EncodePng(const Image& image) {
    png_image p = Png();
    p.width = uint32_t(image.width);
    p.height = uint32_t(image.height);
    p.format = PNG_FORMAT_RGBA;
    p.flags = PNG_IMAGE_FLAG_FAST;
    // An upper bound for the file's size, so one call is enough. The call sets `size` to the real
    // length, and the string is shortened to it.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(p);
    std::string file(size, '\0');
    if (!png_image_write_to_memory(&p, file.data(), &size, 0, image.pixels.data(), 0, nullptr))
        throw std::runtime_error(p.message);
    file.resize(size);
    return file;
}

// Leaves the encoded file in `out`, which the caller must free. It is separate from EncodeJpeg so
// that a longjmp doesn't cross the lifetime of a std::string.
static bool WriteJpeg(const Image& image, int quality, JpegErrors& errors, unsigned char*& out, unsigned long& size) {
    jpeg_compress_struct j{};
    j.err = &errors;
    // After an error, execution returns here with `fine` false, skips the encoding and still
    // reaches jpeg_destroy_compress.
    bool fine = !setjmp(errors.back);
    if (fine) {
        jpeg_create_compress(&j);
        jpeg_mem_dest(&j, &out, &size);
        j.image_width = JDIMENSION(image.width);
        j.image_height = JDIMENSION(image.height);
        j.input_components = 4;
        j.in_color_space = JCS_EXT_RGBA;
        // Needs the input colour space to choose the defaults. The quality is set afterwards,
        // because this call resets it.
        jpeg_set_defaults(&j);
        jpeg_set_quality(&j, quality, TRUE);
        jpeg_start_compress(&j, TRUE);
        while (j.next_scanline < j.image_height) {
            JSAMPROW row = const_cast<JSAMPROW>(image.At(0, int(j.next_scanline)));
            jpeg_write_scanlines(&j, &row, 1);
        }
        jpeg_finish_compress(&j);
    }
    jpeg_destroy_compress(&j);
    return fine;
}

std::string EncodeJpeg(const Image& image, int quality) {
    JpegErrors errors;
    unsigned char* out = nullptr;
    unsigned long size = 0;
    bool fine = WriteJpeg(image, quality, errors, out, size);
    std::string file(reinterpret_cast<char*>(out), out ? size : 0);
    // libjpeg allocated the buffer with malloc, so `delete` would be wrong here.
    std::free(out);
    if (!fine) throw std::runtime_error(errors.message);
    return file;
}

void SavePng(const std::string& path, const Image& image) { WriteFile(path, EncodePng(image)); }
}
