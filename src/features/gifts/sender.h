#pragma once
#include <cstdint>

// Takes the player from a letter or a gift to whoever left it.
namespace Sender {
void Visit(int64_t senderID);
void ShowProfile(int64_t senderID);
}
