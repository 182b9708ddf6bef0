#pragma once
#include <optional>
#include <string>

// The log of what happens in the game, for the hub's statistics. Records are sent immediately, one request at a time.
// Records that couldn't be delivered are saved in a file, and sent with later ones, even after a restart.
namespace QuillonUserLog {
void SetUrl(std::string url);
void BeginSession(); // called when the hub is initialized
void Add(
    const std::string& target, const std::string& value, std::optional<std::string> method, const std::string& payload);
inline constexpr size_t maxKept = 5000; // records; the oldest are dropped
}
