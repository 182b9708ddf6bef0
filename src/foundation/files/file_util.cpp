#include "foundation/files/file_util.h"
#include "engine/app/log.h"
#include "engine/assets/files.h"
#include "engine/assets/new_file.h"
#include "engine/device/digest.h"
#include "engine/render/flat/layout.h"
#include "foundation/text/format.h"
#include <algorithm>
#include <filesystem>
#include <fnmatch.h>
#include <unicode/uchar.h>

namespace fs = std::filesystem;

namespace {
bool MatchesPattern(const fs::path& file, const std::string& pattern) {
    std::string plain; // the pattern with escaped brackets, which have no special meaning here
    for (char c : pattern) plain += c == '[' ? "[[]" : std::string(1, c);
    return fnmatch(plain.c_str(), file.filename().c_str(), FNM_NOESCAPE) == 0;
}

// A folder's files and subfolders. Links count as files, so that they never lead out of the folder or form a loop.
struct FolderContent {
    std::vector<std::string> files, folders;

    FolderContent(const std::string& folder, const std::string& pattern) {
        for (auto& entry : fs::directory_iterator(folder)) {
            if (entry.is_directory() && !entry.is_symlink())
                folders.push_back(entry.path());
            else if (MatchesPattern(entry.path(), pattern))
                files.push_back(entry.path());
        }
    }
};

using Transfer = void(const std::string& source, const std::string& destination, bool overwrite);

void TransferFolder(const std::string& source, const fs::path& destination, const std::string& pattern, Transfer* how) {
    if (!FileUtil::PathExist(source)) return;
    FolderContent content(source, pattern);
    FileUtil::CreateDirectory(destination);
    for (auto& file : content.files) how(file, destination / fs::path(file).filename(), true);
    for (auto& folder : content.folders)
        TransferFolder(folder, destination / fs::path(folder).filename(), pattern, how);
}

std::vector<std::string> PathsIn(const FileUtil::Folders& folders, const std::string& name) {
    std::vector<std::string> paths;
    for (auto& folder : folders)
        if (!folder.empty()) paths.push_back(folder + "/" + name);
    return paths;
}
}

namespace FileUtil {
// ---- paths
std::string ToOneUpper(std::string_view text) {
    auto characters = gfx::Characters(text);
    if (!characters.empty()) characters[0] = char32_t(u_toupper(UChar32(characters[0])));
    return gfx::Utf8(characters);
}

std::string FormatPath(std::string path) {
    std::ranges::replace(path, '\\', '/');
    return path;
}

std::string RemoveExtension(const std::string& name) { return name.substr(0, name.rfind('.')); }

std::string GetFileName(const std::string& path) { return fs::path(path).filename(); }

std::string GetFileNameWithoutExtension(const std::string& path) { return RemoveExtension(GetFileName(path)); }

std::string GetFilePath(const std::string& path) { return FormatPath(fs::path(path).parent_path()); }

bool FileExist(const std::string& path) {
    std::error_code unreachable;
    return fs::is_regular_file(path, unreachable);
}

bool PathExist(const std::string& path) {
    std::error_code unreachable;
    return fs::is_directory(path, unreachable);
}

void CreateDirectory(const std::string& folder) {
    if (!folder.empty()) fs::create_directories(folder);
}

void CreateDirectoryByFile(const std::string& file) { CreateDirectory(fs::path(file).parent_path()); }

// ---- files
void CreateFile(const std::string& file, std::string_view bytes) {
    if (!file.empty()) WriteFile(file, bytes);
}

void CreateFile(const std::string& file, std::string_view text, const std::string& encoding) {
    try {
        CreateFile(file, TextEncoding::ToBytes(text, encoding));
    } catch (const std::exception& e) {
        Log::Error(Format("CreateFile is error : {0}", e.what()));
    }
}

void CreateFile(const std::string& name, std::string_view bytes, const Folders& folders) {
    for (auto& file : PathsIn(folders, name)) CreateFile(file, bytes);
}

void CreateFile(const std::string& name, std::string_view text, const Folders& folders, const std::string& encoding) {
    for (auto& file : PathsIn(folders, name)) CreateFile(file, text, encoding);
}

std::optional<std::string> GetFileBuffer(const std::string& file) {
    if (!FileExist(file)) return std::nullopt;
    auto bytes = ReadFile(file);
    if (!bytes) Log::Error(Format("load file is error {0} : {1}", file, "it can't be read"));
    return bytes;
}

std::optional<std::string> GetFileString(const std::string& file, const std::string& encoding) {
    auto bytes = GetFileBuffer(file);
    return bytes ? TextEncoding::ToString(*bytes, encoding) : bytes;
}

void DeleteFile(const std::string& file) {
    if (FileExist(file)) fs::remove(file);
}

void DeleteFile(const std::string& name, const Folders& folders) {
    for (auto& file : PathsIn(folders, name)) DeleteFile(file);
}

static void ThrowIfExists(const std::string& file) {
    if (fs::exists(file)) throw fs::filesystem_error("can't write", file, std::make_error_code(std::errc::file_exists));
}

void CopyFile(const std::string& source, const std::string& destination, bool overwrite) {
    if (!FileExist(source)) return;
    if (!overwrite) ThrowIfExists(destination);
    WriteFile(destination, ReadFile(source).value());
}

void MoveFile(const std::string& source, const std::string& destination, bool overwrite) {
    if (!FileExist(source)) return;
    if (!overwrite) ThrowIfExists(destination);
    CreateDirectoryByFile(destination);
    std::error_code failure;
    fs::rename(source, destination, failure);
    if (!failure) return;
    CopyFile(source, destination, true); // rename fails across disks; any other error occurs again here and is thrown
    DeleteFile(source);
}

// ---- folders
std::vector<std::string> GetFileList(const std::string& folder, const std::string& pattern, bool recursive, bool sort) {
    std::vector<std::string> files;
    GetFileList(files, folder, pattern, recursive, sort);
    return files;
}

void GetFileList(
    std::vector<std::string>& files, const std::string& folder, const std::string& pattern, bool recursive, bool sort) {
    if (!PathExist(folder)) return;
    FolderContent content(folder, pattern);
    if (sort) {
        std::ranges::sort(content.files);
        std::ranges::sort(content.folders);
    }
    files.insert(files.end(), content.files.begin(), content.files.end());
    if (recursive)
        for (auto& below : content.folders) GetFileList(files, below, pattern, true, sort);
}

void DeleteFiles(const std::string& folder, const std::string& pattern, bool recursive) {
    if (!PathExist(folder)) return;
    FolderContent content(folder, pattern);
    for (auto& file : content.files) fs::remove(file);
    if (recursive)
        for (auto& below : content.folders) DeleteFiles(below, pattern, true);
    if (fs::is_empty(folder)) fs::remove(folder);
}

void CopyFolder(const std::string& source, const std::string& destination, const std::string& pattern) {
    TransferFolder(source, destination, pattern, CopyFile);
}

void MoveFolder(const std::string& source, const std::string& destination, const std::string& pattern) {
    TransferFolder(source, destination, pattern, MoveFile);
}

// ---- fingerprints
std::string GetMD5FromBuffer(std::string_view bytes) { return MD5::GetMd5String(bytes); }

std::string GetMD5FromString(std::string_view text) { return MD5::GetMd5String(text); }

std::optional<std::string> GetMD5FromFile(const std::string& file) {
    auto bytes = GetFileBuffer(file);
    return bytes ? MD5::GetMd5String(*bytes) : bytes;
}
}

std::string MD5::GetMd5String(std::string_view bytes) { return ToHex(Md5(bytes)); }
