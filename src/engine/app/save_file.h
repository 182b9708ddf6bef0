// Files that are whole at any moment: whoever reads one finds the old content or the new, whenever the writer was killed.
#pragma once
#include <filesystem>
#include <string_view>

void SaveFile(const std::filesystem::path& file, std::string_view content); // makes the folder; throws when it cannot
