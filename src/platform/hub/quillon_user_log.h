#pragma once
#include <optional>
#include <string>

// What happens in the game, for the hub's statistics. Records leave at once, one request at a time; those that could not be
// delivered lie in a file, also when the game ends, and leave with the next ones.
namespace QuillonUserLog {
void SetUrl(std::string url);
void BeginSession(); // after the hub's start
void Add(
    const std::string& target, const std::string& value, std::optional<std::string> method, const std::string& payload);
inline constexpr size_t mostKept = 5000; // records; the oldest go
}
