/*
 * Converts between encodings with ICU, with UTF-8 always on one side. Equal encodings and empty
 * input skip ICU, and the bytes are returned as they are.
 */
#include "foundation/text/text_encoding.h"
#include <stdexcept>
#include <unicode/ucnv.h>

static std::string Recoded(std::string_view bytes, const std::string& from, const std::string& to) {
    if (from == to || bytes.empty()) return std::string(bytes);
    std::string out;
    auto convert = [&] {
        UErrorCode status = U_ZERO_ERROR;
        int32_t length = ucnv_convert(
            to.c_str(), from.c_str(), out.data(), int32_t(out.size()), bytes.data(), int32_t(bytes.size()), &status);
        // The first call has no room in `out`, so it reports an overflow along with the length
        // needed. That is expected; other failures throw.
        if (U_FAILURE(status) && status != U_BUFFER_OVERFLOW_ERROR)
            throw std::invalid_argument("can't convert " + from + " to " + to + ": " + u_errorName(status));
        out.resize(size_t(length));
    };
    convert(); // the first call determines the length
    convert();
    return out;
}

namespace TextEncoding {
std::string ToString(std::string_view bytes, const std::string& encoding) { return Recoded(bytes, encoding, Utf8); }

std::string ToBytes(std::string_view text, const std::string& encoding) { return Recoded(text, Utf8, encoding); }
}
