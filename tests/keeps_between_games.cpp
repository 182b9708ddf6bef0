#include "engine/assets/kept_between_games.h"

// A game begins twice as fast when its pictures and models are known from the tests before.
static const bool keeps = keepsBetweenGames = true;
