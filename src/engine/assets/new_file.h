#pragma once
#include <cstdio>
#include <stdexcept>
#include <string>
#include <string_view>

// Thrown when a file can't be written for lack of room: the one failure of a disk that players can mend.
struct DiskFull final : std::runtime_error {
    using std::runtime_error::runtime_error;
    static constexpr char Sign[] = "disk full: "; // before its text, where only the text can travel
};

// A file that takes its place only when it is whole: whatever fails before, the old one still stands.
// Failures throw a std::runtime_error that names the file and the reason.
class NewFile {
public:
    explicit NewFile(std::string path); // makes the folders above it
    NewFile(const NewFile&) = delete;
    ~NewFile();
    void Write(std::string_view data);
    // What was written outlasts a loss of power from now on. Takes about 10 ms, and on a slow disk much longer.
    void Sync();
    void Finish();

private:
    [[noreturn]] void Fail() const;
    void TakePlace();
    std::string path_, part_; // part: its name until then; empty: it has none
    std::FILE* file_ = nullptr;
};

void WriteFile(std::string path, std::string_view data); // whole, or not at all
