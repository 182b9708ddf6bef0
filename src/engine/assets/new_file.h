#pragma once
#include <cstdio>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

// Thrown if a file can't be written. Players can fix the cause, so they are told which file it is and what went wrong.
struct WriteFailure final : std::runtime_error {
    WriteFailure(std::string file, int reason); // reason: a value of errno
    bool IsDiskFull() const;
    bool IsReplaced() const;       // not written, because another file has taken its place
    std::string ToMessage() const; // the failure as text, for messages that can't carry an exception
    static std::optional<WriteFailure> FromMessage(const std::string& message); // nullopt: ToMessage didn't write it
    std::string file;
    int reason;
};

// Writes a new file, which replaces an existing one only in Finish. If anything fails before that, the existing file
// stays unchanged. Failures throw a WriteFailure.
class NewFile {
public:
    explicit NewFile(std::string path); // creates missing folders
    NewFile(const NewFile&) = delete;
    ~NewFile();
    void Write(std::string_view data);
    // Makes sure that what has been written survives a power failure. Takes about 10 ms, or much longer on a slow disk.
    void Sync();
    void Finish();

private:
    [[noreturn]] void Fail() const;
    void MoveIntoPlace();
    std::string path_, part_; // part: the file's temporary name until Finish; empty: it has none
    std::FILE* file_ = nullptr;
};

void WriteFile(std::string path, std::string_view data); // writes the file completely, or not at all
