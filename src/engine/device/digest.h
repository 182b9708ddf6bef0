// Hashes of bytes, and conversions between bytes and text: ToHex(Md5(text))
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

std::string Md5(std::string_view bytes); // 16 bytes
std::string HmacSha256(std::string_view key, std::string_view bytes);
std::string Xxh128(std::string_view bytes); // 16 bytes; fast enough for large files
uint32_t Xxh32(std::string_view bytes);

std::string ToHex(std::string_view bytes); // in lower case
std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text); // nullopt: the text isn't Base64
