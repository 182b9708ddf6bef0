#include "engine/assets/new_file.h"
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <stdexcept>
#include <unistd.h>
#include <utility>

// It has no name until it is whole: a program that is killed meanwhile leaves nothing behind.
NewFile::NewFile(std::string path) : path_(std::move(path)) {
    std::string folder = std::filesystem::path(path_).parent_path().string();
    if (folder.empty()) folder = ".";
    std::error_code ignored; // the next step tells what is wrong
    std::filesystem::create_directories(folder, ignored);
    int handle = open(folder.c_str(), O_TMPFILE | O_WRONLY | O_CLOEXEC, 0600);
    if (handle < 0) { // some file systems want a name
        part_ = path_ + ".XXXXXX";
        handle = mkstemp(part_.data());
    }
    if (handle < 0) Fail();
    file_ = fdopen(handle, "wb");
}

NewFile::~NewFile() {
    if (file_) std::fclose(file_);
    if (!part_.empty()) unlink(part_.c_str());
}

void NewFile::Write(std::string_view data) {
    if (std::fwrite(data.data(), 1, data.size(), file_) != data.size()) Fail();
}

void NewFile::Sync() {
    if (std::fflush(file_) || fsync(fileno(file_))) Fail();
}

void NewFile::GiveName() {
    std::string name = path_ + "." + std::to_string(getpid()),
                handle = "/proc/self/fd/" + std::to_string(fileno(file_));
    unlink(name.c_str());
    if (linkat(AT_FDCWD, handle.c_str(), AT_FDCWD, name.c_str(), AT_SYMLINK_FOLLOW)) Fail();
    part_ = name;
}

void NewFile::Finish() {
    if (std::fflush(file_)) Fail();
    if (part_.empty()) GiveName();
    if (std::fclose(std::exchange(file_, nullptr))) Fail();
    if (std::rename(part_.c_str(), path_.c_str())) Fail();
    part_.clear();
}

void NewFile::Fail() const {
    int reason = errno;
    std::string text = "cannot write " + path_ + ": " + std::strerror(reason);
    if (reason == ENOSPC || reason == EDQUOT || reason == EFBIG) throw DiskFull(text);
    throw std::runtime_error(text);
}

void WriteFile(std::string path, std::string_view data) {
    NewFile file(std::move(path));
    file.Write(data);
    file.Finish();
}
