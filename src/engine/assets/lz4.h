// Packs and unpacks files in the LZ4 frame format, like the `lz4` command.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

std::string PackLz4(std::string_view bytes);
// Writes the unpacked data to a file, completely or not at all, and throws if it fails. A few packed bytes can become a
// huge file, so untrusted data needs a limit: `largest`, in bytes.
void UnpackLz4(std::string_view packed, std::string path, size_t largest = SIZE_MAX);
