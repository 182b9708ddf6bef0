// Files in the LZ4 frame format, as the `lz4` command makes them.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

std::string PackLz4(std::string_view bytes);
// To a file: whole, or not at all; throws the reason. A few packed bytes may be endless ones: what comes from outside gets
// a bound.
void UnpackLz4(std::string_view packed, std::string path, size_t largest = SIZE_MAX);
