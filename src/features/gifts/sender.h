#pragma once
#include <cstdint>

// Leads from a letter or a gift to the player who has left it.
namespace Sender {
void Visit(int64_t senderID);
void ShowProfile(int64_t senderID);
}
