// The steps of loading the game or another town, for the publisher's statistics.
#pragma once
#include "engine/object/enum_type.h"

NAMED_ENUM(LoadingType, ProgressBar, EnterGame, SwitchTown)
NAMED_ENUM(LoadingStep, ProgressBarStart, ProgressBarConnectToGameServer, ProgressBarEnd, EnterGameStart, EnterGameEnd,
    SwitchTownStart, SwitchTownEnd)
