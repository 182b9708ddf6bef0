// How far the player has come on the way into the game or to another town, for the publisher's statistics.
#pragma once
#include "engine/object/enum_type.h"

NAMED_ENUM(LoadingType, ProgressBar, EnterGame, SwitchTown)
NAMED_ENUM(LoadingStep, ProgressBarStart, ProgressBarConnectToGameServer, ProgressBarEnd, EnterGameStart, EnterGameEnd,
    SwitchTownStart, SwitchTownEnd)
