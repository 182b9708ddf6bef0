// The parts of Thrift's compact protocol that encode.cpp and decode.cpp share.
#pragma once
#include "protocol/record.h"

enum class Wire : uint8_t { Stop, True, False, I8, I16, I32, I64, Double, Text, List, Set, Map, Record };

// Returns whether players type this text (see schema/_types.thrift). It is marked in `item`, which strings don't need.
constexpr bool IsPlayerTyped(const Field& f) { return f.kind == Kind::String && f.item == Kind::String; }

constexpr int kDeepest = 64; // how deeply records may be nested, including the outermost one
constexpr int kSlack = 48;   // bytes after the end that may be accessed, so that each value needs only one check

// These two convert between seven bits per byte and contiguous bits, for the lowest 56 bits of a number.
constexpr uint64_t Gather(uint64_t x) {
    x = (x & 0x7f007f007f007f00) >> 1 | (x & 0x007f007f007f007f);
    x = (x & 0x3fff00003fff0000) >> 2 | (x & 0x00003fff00003fff);
    return (x & 0x0fffffff00000000) >> 4 | (x & 0x000000000fffffff);
}
constexpr uint64_t Spread(uint64_t x) {
    x = (x & 0x00fffffff0000000) << 4 | (x & 0x000000000fffffff);
    x = (x & 0x0fffc0000fffc000) << 2 | (x & 0x00003fff00003fff);
    return (x & 0x3f803f803f803f80) << 1 | (x & 0x007f007f007f007f);
}
