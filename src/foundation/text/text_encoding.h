// The game's texts are UTF-8. These turn them into the bytes of another encoding and back; an unknown name throws.
#pragma once
#include <string>
#include <string_view>

namespace TextEncoding {
inline constexpr char Utf8[] = "UTF-8"; // without a byte-order mark
std::string ToString(std::string_view bytes, const std::string& encoding = Utf8);
std::string ToBytes(std::string_view text, const std::string& encoding = Utf8);
}
