// Converts the game's texts, which are in UTF-8, to other encodings and back. Throws if the encoding is unknown.
#pragma once
#include <string>
#include <string_view>

namespace TextEncoding {
inline constexpr char Utf8[] = "UTF-8"; // without a byte-order mark
std::string ToString(std::string_view bytes, const std::string& encoding = Utf8);
std::string ToBytes(std::string_view text, const std::string& encoding = Utf8);
}
