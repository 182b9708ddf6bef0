// Bytes written in hexadecimal, with spaces where they help.
#pragma once
#include <string>
#include <string_view>

// Two digits make a byte even with a space between them, and a single digit left at the end is
// dropped.
inline std::string FromHex(std::string_view hex) {
    std::string bytes, digits;
    for (char c : hex)
        if (c != ' ' && (digits += c).size() == 2) {
            bytes += char(std::stoi(digits, nullptr, 16));
            digits.clear();
        }
    return bytes;
}

inline std::string ToHex(std::string_view bytes) {
    std::string hex;
    // The unsigned type keeps both indexes from 0 to 15, also for bytes above 127.
    for (unsigned char byte : bytes) hex += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
    return hex;
}
