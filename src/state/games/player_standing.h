#pragma once
#include "protocol/names.h"

// How a player stands in the game that goes on in the town on screen: in the pond's contest once he has caught something,
// or else in the lemur game.
struct PlayerStanding {
    NESTED_ENUM(Game, None, PondFishing, LemurGame)
    Game game = Game::None;
    bool isGuest = false; // who has joined the lemur game of somebody else
    int score = 0;        // at the pond: grams
    int rank = 0;         // 0: none yet

    bool HasMark() const { return isGuest || score > 0; } // a host who waits for others has none
    static PlayerStanding Of(int64_t avatarID);
    bool operator==(const PlayerStanding&) const = default;
};
