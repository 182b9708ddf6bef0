#include "foundation/file_util.h"
#include "engine/assets/files.h"
#include "engine/assets/new_file.h"
#include "engine/device/digest.h"
#include <algorithm>
#include <filesystem>
#include <fnmatch.h>

namespace fs = std::filesystem;

static bool Matches(const fs::path& file, const std::string& pattern) {
    return fnmatch(pattern.c_str(), file.filename().c_str(), FNM_NOESCAPE) == 0;
}

namespace FileUtil {
void CreateDirectory(const std::string& folder) {
    if (!folder.empty()) fs::create_directories(folder);
}

void CreateFile(const std::string& file, std::string_view content) {
    if (!file.empty()) WriteFile(file, content);
}

std::optional<std::string> GetFileBuffer(const std::string& file) { return ReadFile(file); }

void DeleteFile(const std::string& file) {
    if (fs::is_regular_file(file)) fs::remove(file);
}

void CopyFile(const std::string& source, const std::string& destination, bool overwrite) {
    if (!fs::is_regular_file(source)) return;
    CreateDirectory(fs::path(destination).parent_path());
    fs::copy_file(source, destination, overwrite ? fs::copy_options::overwrite_existing : fs::copy_options::none);
}

void MoveFile(const std::string& source, const std::string& destination, bool overwrite) {
    if (!fs::is_regular_file(source)) return;
    if (!overwrite && fs::exists(destination))
        throw fs::filesystem_error("can't move", source, destination, std::make_error_code(std::errc::file_exists));
    CreateDirectory(fs::path(destination).parent_path());
    fs::rename(source, destination);
}

std::vector<std::string> GetFileList(const std::string& folder, const std::string& pattern, bool recursive) {
    std::vector<std::string> files;
    std::vector<fs::path> folders;
    if (!fs::is_directory(folder)) return files;
    for (auto& entry : fs::directory_iterator(folder)) {
        if (entry.is_directory())
            folders.push_back(entry.path());
        else if (Matches(entry.path(), pattern))
            files.push_back(entry.path());
    }
    std::ranges::sort(files);
    std::ranges::sort(folders);
    for (auto& below : folders)
        if (recursive) std::ranges::copy(GetFileList(below, pattern, true), std::back_inserter(files));
    return files;
}

void DeleteFiles(const std::string& folder, const std::string& pattern, bool recursive) {
    if (!fs::is_directory(folder)) return;
    std::vector<fs::path> entries(fs::directory_iterator(folder), {});
    for (auto& path : entries) {
        if (fs::is_directory(path) && !fs::is_symlink(path)) {
            if (recursive) DeleteFiles(path, pattern, true);
        } else if (Matches(path, pattern))
            fs::remove(path);
    }
    if (fs::is_empty(folder)) fs::remove(folder);
}

std::string GetMD5FromString(std::string_view text) { return ToHex(Md5(text)); }
}
