#include "engine/assets/new_file.h"
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <stdexcept>
#include <unistd.h>
#include <utility>

NewFile::NewFile(std::string path) : path_(std::move(path)), part_(path_ + ".XXXXXX") {
    std::error_code ignored; // the next step tells what is wrong
    std::filesystem::create_directories(std::filesystem::path(path_).parent_path(), ignored);
    int handle = mkstemp(part_.data());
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

void NewFile::Finish() {
    if (std::fclose(std::exchange(file_, nullptr))) Fail();
    if (std::rename(part_.c_str(), path_.c_str())) Fail();
    part_.clear();
}

void NewFile::Fail() const { throw std::runtime_error("cannot write " + path_ + ": " + std::strerror(errno)); }

void WriteFile(std::string path, std::string_view data) {
    NewFile file(std::move(path));
    file.Write(data);
    file.Finish();
}
