#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Questions about the player's data that several places ask.
namespace DataHelper { // TODO the others
// Numbers of players as they are shown and typed, without the letters that look like others.
std::string ChangeLongToBase32(int64_t value);
int64_t ChangeBase32ToLong(std::string_view text); // -1: no such number

int16_t CheckChatChannel(); // the one that the player has chosen; 0: none, or it is gone
}
