#include "engine/assets/kept_between_games.h"

// A game starts twice as fast if images and models are kept from earlier tests.
static const bool keeps = keepsBetweenGames = true;
