#pragma once
#include <cstdio>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

// Thrown when a file can't be written. Players can mend that, and are told where and why.
struct WriteFailure final : std::runtime_error {
    WriteFailure(std::string file, int reason); // one of errno's
    bool IsDiskFull() const;
    std::string ToMessage() const;                                              // where only a text can travel
    static std::optional<WriteFailure> FromMessage(const std::string& message); // none: it tells of something else
    std::string file;
    int reason;
};

// A file that takes its place only when it is whole: whatever fails before, the old one still stands.
// Failures throw a WriteFailure.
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
