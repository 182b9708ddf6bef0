#pragma once
#include "foundation/text/text_encoding.h"
#include <optional>
#include <vector>

// Functions for files and folders. They can be called from any thread. In patterns for file names, * stands for any
// characters, and ? for one. A missing file or folder isn't an error. Other errors are logged when reading a file or
// writing text, and thrown otherwise. Reading in an unknown encoding also throws.
namespace FileUtil {
using Folders = std::vector<std::string>; // empty names are skipped
inline constexpr auto& DefaultEncoding = TextEncoding::Utf8;

std::string ToOneUpper(std::string_view text); // returns the text with its first letter in upper case
std::string FormatPath(std::string path);      // returns the path with / in place of each backslash
std::string RemoveExtension(const std::string& name);
std::string GetFileName(const std::string& path);
std::string GetFileNameWithoutExtension(const std::string& path);
std::string GetFilePath(const std::string& path); // the folder that contains the file

bool FileExist(const std::string& path);
bool PathExist(const std::string& path);         // whether there is such a folder
void CreateDirectory(const std::string& folder); // also creates its parent folders
void CreateDirectoryByFile(const std::string& file);

// CreateFile and CopyFile write the whole file, or leave the old one unchanged.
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

// Lists a folder's own files before those in its subfolders.
std::vector<std::string> GetFileList(
    const std::string& folder, const std::string& pattern, bool recursive, bool sort = false);
void GetFileList(
    std::vector<std::string>& files, const std::string& folder, const std::string& pattern, bool recursive, bool sort);
// Deletes the matching files. Also deletes `folder` if it is empty after that. If `recursive`, does the same for each
// folder below it.
void DeleteFiles(const std::string& folder, const std::string& pattern, bool recursive);
void CopyFolder(const std::string& source, const std::string& destination, const std::string& pattern);
// Moves the files. The source folders aren't deleted.
void MoveFolder(const std::string& source, const std::string& destination, const std::string& pattern);

std::string GetMD5FromBuffer(std::string_view bytes);
std::string GetMD5FromString(std::string_view text);
std::optional<std::string> GetMD5FromFile(const std::string& file);
}

namespace MD5 {
std::string GetMd5String(std::string_view bytes); // 32 digits in lower case
}
