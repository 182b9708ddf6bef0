/*
 * Converts between bytes in memory and LZ4 frames. Packing happens in one call, while unpacking
 * goes through a small buffer into a NewFile, which replaces the target only at the end.
 */
#include "engine/assets/lz4.h"
#include "engine/assets/new_file.h"
#include <lz4frame.h>
#include <memory>
#include <stdexcept>

static size_t Check(size_t result, const std::string& what) {
    if (LZ4F_isError(result)) throw std::runtime_error(what + ": " + LZ4F_getErrorName(result));
    return result;
}

std::string PackLz4(std::string_view bytes) {
    LZ4F_preferences_t how{};
    how.frameInfo.blockSizeID = LZ4F_max1MB;
    how.frameInfo.contentChecksumFlag = LZ4F_contentChecksumEnabled;
    // The bound is the largest size that the frame can need. The string is then cut to the size
    // really used.
    std::string packed(LZ4F_compressFrameBound(bytes.size(), &how), '\0');
    packed.resize(Check(LZ4F_compressFrame(packed.data(), packed.size(), bytes.data(), bytes.size(), &how), "packing"));
    return packed;
}

void UnpackLz4(std::string_view packed, std::string path, size_t largest) {
    LZ4F_dctx* made = nullptr;
    Check(LZ4F_createDecompressionContext(&made, LZ4F_VERSION), path);
    std::unique_ptr<LZ4F_dctx, decltype(&LZ4F_freeDecompressionContext)> context(made, LZ4F_freeDecompressionContext);
    NewFile file(path);
    std::string part(1 << 16, '\0');
    // LZ4F_decompress returns 0 once the frame is complete. Before each call, `in` and `out` hold
    // the space available, and afterwards the bytes consumed and produced.
    for (size_t missing = 1; missing;) {
        size_t in = packed.size(), out = part.size();
        missing = Check(LZ4F_decompress(made, part.data(), &out, packed.data(), &in, nullptr), path);
        if (missing && !in && !out) throw std::runtime_error(path + ": the compressed data is truncated");
        if (out > largest) throw std::runtime_error(path + ": its uncompressed size exceeds the limit");
        // `largest` is what may still be written. With a limit of 100000, a first part of 65536
        // leaves 34464, so another full part throws.
        largest -= out;
        packed.remove_prefix(in);
        file.Write({part.data(), out});
    }
    file.Finish();
}
