#include "engine/assets/new_file.h"
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <stdexcept>
#include <sys/stat.h>
#include <tuple>
#include <unistd.h>
#include <utility>

WriteFailure::WriteFailure(std::string file, int reason)
    : std::runtime_error("cannot write " + file + ": " + std::strerror(reason)), file(std::move(file)), reason(reason) {
}

bool WriteFailure::IsDiskFull() const { return reason == ENOSPC || reason == EDQUOT || reason == EFBIG; }

bool WriteFailure::IsReplaced() const { return reason == ECANCELED; }

std::string WriteFailure::ToMessage() const { return "write failure " + std::to_string(reason) + " " + file; }

std::optional<WriteFailure> WriteFailure::FromMessage(const std::string& message) {
    int reason = 0, length = 0;
    std::sscanf(message.c_str(), "write failure %d %n", &reason, &length);
    return length ? std::optional(WriteFailure(message.substr(size_t(length)), reason)) : std::nullopt;
}

// The file has no name until it is complete, so that a program killed before that leaves nothing behind.
NewFile::NewFile(std::string path) : path_(std::move(path)) {
    std::string folder = std::filesystem::path(path_).parent_path().string();
    if (folder.empty()) folder = ".";
    std::error_code noFolder;
    std::filesystem::create_directories(folder, noFolder);
    int handle = open(folder.c_str(), O_TMPFILE | O_WRONLY | O_CLOEXEC, 0600);
    if (handle < 0) { // some file systems don't support files without a name
        part_ = path_ + ".XXXXXX";
        handle = mkstemp(part_.data());
    }
    if (noFolder == std::errc::file_exists) noFolder.clear(); // a link to an unplugged drive: `errno` is more exact
    if (handle < 0) throw WriteFailure(path_, noFolder ? noFolder.value() : errno);
    struct stat replaced; // other users keep their access to the file, so that they can take turns in a shared town
    if (stat(path_.c_str(), &replaced) == 0) {
        std::ignore = fchown(handle, uid_t(-1), replaced.st_gid); // only a member of that group can do this
        fchmod(handle, 0600 | (replaced.st_mode & 0077));
    }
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

// Replaces the old file. Only a file with a name can do that, so the new one first gets a temporary name, which is the
// same for every writer of this path. If the name is taken, another writer has completed its file, but hasn't moved it
// into place yet, or was killed. Then this moves that file first, and the other writer finds nothing left to move.
void NewFile::MoveIntoPlace() {
    std::string name = path_ + ".part", handle = "/proc/self/fd/" + std::to_string(fileno(file_));
    auto putInPlace = [&] { return std::rename(name.c_str(), path_.c_str()) == 0 || errno == ENOENT; };
    while (linkat(AT_FDCWD, handle.c_str(), AT_FDCWD, name.c_str(), AT_SYMLINK_FOLLOW))
        if (errno != EEXIST || !putInPlace()) Fail();
    if (putInPlace()) return;
    part_ = name;
    Fail();
}

void NewFile::Finish() {
    if (std::fflush(file_)) Fail();
    if (part_.empty()) return MoveIntoPlace();
    if (std::fclose(std::exchange(file_, nullptr))) Fail();
    if (std::rename(part_.c_str(), path_.c_str())) Fail();
    part_.clear();
}

void NewFile::Fail() const { throw WriteFailure(path_, errno); }

void WriteFile(std::string path, std::string_view data) {
    NewFile file(std::move(path));
    file.Write(data);
    file.Finish();
}
