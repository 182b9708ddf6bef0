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

// Whether using so many would leave the player without seeds of a crop that grows nowhere in the town.
inline bool IsEmptyCropAfterSupply(int32_t /*stuffRefID*/, int32_t /*count*/, int32_t /*reservedCount*/) {
    return false; // TODO when the silo knows its seeds
}
}
