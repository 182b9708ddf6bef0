/*
 * Wraps OpenSSL and xxHash so that callers pass and receive C++ strings. The string digests are
 * raw bytes, which can contain zeros, so they need ToHex or ToBase64 before they are shown or
 * stored as text. The libraries write straight into strings, which must therefore have their full
 * size before the call.
 */
#include "engine/device/digest.h"
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <xxhash.h>

static const unsigned char* Bytes(std::string_view s) { return reinterpret_cast<const unsigned char*>(s.data()); }

static unsigned char* Bytes(std::string& s) { return reinterpret_cast<unsigned char*>(s.data()); }

std::string Md5(std::string_view bytes) {
    std::string digest(16, '\0');
    EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), nullptr, EVP_md5(), nullptr);
    return digest;
}

std::string HmacSha256(std::string_view key, std::string_view bytes) {
    std::string digest(32, '\0');
    HMAC(EVP_sha256(), key.data(), int(key.size()), Bytes(bytes), bytes.size(), Bytes(digest), nullptr);
    return digest;
}

std::string Xxh128(std::string_view bytes) {
    XXH128_canonical_t digest;
    // The canonical form has a fixed byte order, so the digest is the same on every processor.
    XXH128_canonicalFromHash(&digest, XXH3_128bits(bytes.data(), bytes.size()));
    return {reinterpret_cast<char*>(digest.digest), sizeof digest.digest};
}

uint32_t Xxh32(std::string_view bytes) { return XXH32(bytes.data(), bytes.size(), 0); }

std::string ToHex(std::string_view bytes) {
    std::string text;
    // Writes the high half of the byte first: 0xAF becomes "af". The unsigned type keeps the index
    // from being negative.
    for (unsigned char c : bytes) (text += "0123456789abcdef"[c >> 4]) += "0123456789abcdef"[c & 15];
    return text;
}

std::string ToBase64(std::string_view bytes) {
    // Each started group of 3 bytes becomes 4 characters: 4 bytes need (4 + 2) / 3 * 4 = 8, plus
    // the zero.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0'); // includes the zero that OpenSSL appends
    text.resize(size_t(EVP_EncodeBlock(Bytes(text), Bytes(bytes), int(bytes.size()))));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    // Counts everything from the first "=" on. In "TQ=A" that is 2, but the text doesn't end with
    // "==", so it is rejected below.
    size_t padding = text.size() - text.substr(0, text.find('=')).size();
    std::string bytes(text.size() / 4 * 3, '\0');
    if (text.size() % 4 || padding > 2 || !text.ends_with(std::string(padding, '='))) return std::nullopt;
    int size = EVP_DecodeBlock(Bytes(bytes), Bytes(text), int(text.size())); // the size includes zeros for the padding
    if (size < 0) return std::nullopt;
    // "TQ==" decodes to 3 bytes, and removing 2 for the padding leaves 1.
    bytes.resize(size_t(size) - padding);
    return bytes;
}
