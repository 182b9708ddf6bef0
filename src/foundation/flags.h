// Operators for enumerations whose values are bit flags:
//   enum class Sides { None = 0, Left = 1, Right = 2 };   FLAG_OPERATORS(Sides)
//   if (HasAny(open, Sides::Left | Sides::Right)) open &= ~Sides::Left;
#pragma once
#include <cstdint>

#define FLAG_OPERATORS(E)                                                                                              \
    constexpr E operator|(E a, E b) { return E(uint32_t(a) | uint32_t(b)); }                                           \
    constexpr E operator&(E a, E b) { return E(uint32_t(a) & uint32_t(b)); }                                           \
    constexpr E operator~(E a) { return E(~uint32_t(a)); }                                                             \
    constexpr E& operator|=(E& a, E b) { return a = a | b; }                                                           \
    constexpr E& operator&=(E& a, E b) { return a = a & b; }

// These don't need FLAG_OPERATORS, so they also work for the schema's enumerations.
template<class E> constexpr bool HasAny(E flags, E wanted) { return (uint32_t(flags) & uint32_t(wanted)) != 0; }
template<class E> constexpr E WithFlag(E flags, E flag, bool on) {
    return E(on ? uint32_t(flags) | uint32_t(flag) : uint32_t(flags) & ~uint32_t(flag));
}
