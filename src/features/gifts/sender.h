#pragma once
#include <cstdint>

// Who has left something. His screens lead to him.
namespace Sender {
void Visit(int64_t senderID);
void ShowProfile(int64_t senderID);
}
