#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Files and folders by path. A pattern has * for any characters and ? for one, and is for files' names. What isn't there
// is no failure; everything else that goes wrong throws.
namespace FileUtil {
void CreateDirectory(const std::string& folder);                    // with those above it
void CreateFile(const std::string& file, std::string_view content); // whole, or the old one stays
std::optional<std::string> GetFileBuffer(const std::string& file);
void DeleteFile(const std::string& file);
void CopyFile(const std::string& source, const std::string& destination, bool overwrite);
void MoveFile(const std::string& source, const std::string& destination, bool overwrite);

std::vector<std::string> GetFileList(const std::string& folder, const std::string& pattern, bool recursive); // sorted
void DeleteFiles(const std::string& folder, const std::string& pattern, bool recursive); // and the folders left empty

std::string GetMD5FromString(std::string_view text); // 32 digits in lower case
}
