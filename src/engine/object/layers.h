// The layers of scene objects, for cameras, touches and rays. assets/layers.txt lists their names and numbers.
#pragma once
#include <cstdint>
#include <initializer_list>
#include <string>

namespace Layers {
int Number(std::string_view name); // -1: no such layer
std::string Name(int number);
inline uint32_t Mask(int number) { return 1u << (uint32_t(number) & 31); }
uint32_t Mask(std::initializer_list<std::string_view> names);
}
