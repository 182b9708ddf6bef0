#pragma once
#include "foundation/text/text_encoding.h"
#include <optional>
#include <vector>

// Files and folders by path, for any thread. A pattern has * for any characters and ? for one, and is for files' names.
// What isn't there is no failure. Reads, and writes of texts, log what else goes wrong; the others throw it.
namespace FileUtil {
using Folders = std::vector<std::string>; // empty names are passed over
inline constexpr auto& DefaultEncoding = TextEncoding::Utf8;

std::string ToOneUpper(std::string_view text); // its first letter
std::string FormatPath(std::string path);      // with / for every backslash
std::string RemoveExtension(const std::string& name);
std::string GetFileName(const std::string& path);
std::string GetFileNameWithoutExtension(const std::string& path);
std::string GetFilePath(const std::string& path); // its folder

bool FileExist(const std::string& path);
bool PathExist(const std::string& path);         // a folder
void CreateDirectory(const std::string& folder); // with those above it
void CreateDirectoryByFile(const std::string& file);

// A file is written whole, or the old one stays.
void CreateFile(const std::string& file, std::string_view bytes);
void CreateFile(const std::string& file, std::string_view text, const std::string& encoding);
void CreateFile(const std::string& name, std::string_view bytes, const Folders& folders);
void CreateFile(const std::string& name, std::string_view text, const Folders& folders, const std::string& encoding);
std::optional<std::string> GetFileBuffer(const std::string& file);
std::optional<std::string> GetFileString(const std::string& file, const std::string& encoding = DefaultEncoding);
void DeleteFile(const std::string& file);
void DeleteFile(const std::string& name, const Folders& folders);
void CopyFile(const std::string& source, const std::string& destination, bool overwrite);
void MoveFile(const std::string& source, const std::string& destination, bool overwrite);

// A folder's own files come before those of the folders in it.
std::vector<std::string> GetFileList(
    const std::string& folder, const std::string& pattern, bool recursive, bool sort = false);
void GetFileList(
    std::vector<std::string>& files, const std::string& folder, const std::string& pattern, bool recursive, bool sort);
void DeleteFiles(const std::string& folder, const std::string& pattern, bool recursive); // and the folders left empty
void CopyFolder(const std::string& source, const std::string& destination, const std::string& pattern);
void MoveFolder(const std::string& source, const std::string& destination, const std::string& pattern); // its files

std::string GetMD5FromBuffer(std::string_view bytes);
std::string GetMD5FromString(std::string_view text);
std::optional<std::string> GetMD5FromFile(const std::string& file);
}

namespace MD5 {
std::string GetMd5String(std::string_view bytes); // 32 digits in lower case
}
