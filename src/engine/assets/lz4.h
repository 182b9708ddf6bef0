// Files in the LZ4 frame format, as the `lz4` command makes them.
#pragma once
#include <string>
#include <string_view>

std::string PackLz4(std::string_view bytes);
void UnpackLz4(std::string_view packed, std::string path); // to a file: whole, or not at all; throws the reason
