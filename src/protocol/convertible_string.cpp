/*
 * Converts strings to numbers, characters and small records, and throws through Fail when that
 * isn't possible. For a record, Fill walks through the fields in its type's description and hands
 * one part of the string to ParseField for each.
 */
#include "protocol/convertible_string.h"
#include <algorithm>
#include <bit>

namespace Orvo {
void ConvertibleString::Fail(const char* target) const {
    throw FormatError("Cannot convert \"" + sourceStr + "\" to " + target + " type.");
}

ConvertibleString ConvertibleString::Ungrouped() const {
    std::string plain = sourceStr;
    std::erase(plain, ',');
    // An emptied string would be taken for 0, so the original is kept and fails to parse.
    return plain.empty() ? *this : ConvertibleString(plain); // commas alone aren't a number
}

double ConvertibleString::ToDecimal() const {
    if (sourceStr.find_first_of("eEnN") != sourceStr.npos) Fail("number"); // rejects exponents, "inf" and "nan"
    return ToDouble();
}

char16_t ConvertibleString::ToChar() const {
    if (sourceStr.empty()) return 0;
    // The length in bytes (UTF-8), or 0 for ASCII. A 16-bit character needs 3 bytes at most.
    int ones = std::countl_one(uint8_t(sourceStr[0]));
    // One leading 1 marks a byte from the middle of a character, and four or more a character too
    // long for 16 bits.
    if (ones == 1 || ones > 3 || sourceStr.size() != size_t(std::max(ones, 1))) Fail("character");
    // For "é" (C3 A9), ones is 2: C3 & 1F = 3, then 3 << 6 | 29 = E9.
    unsigned code = uint8_t(sourceStr[0]) & 0x7Fu >> ones;
    for (char next : sourceStr.substr(1)) code = code << 6 | (uint8_t(next) & 0x3F);
    return char16_t(code);
}

static bool IsConvertible(const RecordType& type) {
    constexpr std::string_view names[] = {"Orvo.GrPos", "Orvo.GrPos3", "Orvo.GrSize", "Orvo.GrRect", "Orvo.Vector2f",
        "Orvo.Vector3f", "Orvo.Vector2", "Orvo.Vector3", "Orvo.Color", "Orvo.MaterialItem", "Orvo.RewardItem",
        "Orvo.Blueprint.BingoLineRewardDecl"};
    return std::ranges::count(names, std::string_view(type.name));
}

static bool ParseField(std::string_view text, const Field& f, void* value) {
    switch (f.kind) {
    case Kind::I16: return Parse(text, *static_cast<int16_t*>(value));
    case Kind::Float: return Parse(text, *static_cast<float*>(value));
    case Kind::I32: {
        auto& number = *static_cast<int32_t*>(value);
        // Names come first; a text that isn't one may still be a number.
        auto named = f.names ? f.names->Find(text) : nullptr;
        if (named) number = *named;
        return named || Parse(text, number);
    }
    default: return false;
    }
}

void ConvertibleString::Fill(Record& record) const {
    if (!IsConvertible(record.type())) Fail(record.type().name);
    std::string_view rest = sourceStr;
    bool more = true;
    for (auto f = record.type().fields; f->name; ++f) {
        // "1.5,2" fills two fields and marks the third as missing.
        if (!more) {
            record.setMissing(*f);
            continue;
        }
        size_t comma = rest.find(',');
        auto part = rest.substr(0, comma);
        if (!ParseField(part, *f, record.at(*f))) Fail(record.type().name);
        // A comma at the end leaves an empty part, which the next field must still parse.
        more = comma != rest.npos;
        rest.remove_prefix(more ? comma + 1 : rest.size());
    }
}
}
