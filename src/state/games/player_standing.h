#pragma once
#include "protocol/names.h"

// A player's score and rank in the game running in the current town: in the fishing contest at the pond if the player
// has caught something, otherwise in the lemur game.
struct PlayerStanding {
    NESTED_ENUM(Game, None, PondFishing, LemurGame)
    Game game = Game::None;
    bool isGuest = false; // has joined another player's lemur game
    int score = 0;        // in the fishing contest: grams
    int rank = 0;         // 0: none yet

    bool HasScoreMark() const { return isGuest || score > 0; } // false: the locator shows the name instead
    static PlayerStanding Of(int64_t avatarID);
    bool operator==(const PlayerStanding&) const = default;
};
