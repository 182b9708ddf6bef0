#pragma once
#include "engine/object/enum_type.h"
#include "foundation/flags.h"

// The events that a script can wait for.
NAMED_ENUM(EventBits, None = 0, Click = 1, PlayerApproached = 2, PlayerInRange = 4, PlayerOutOfRange = 8,
    PlayerNearItem = 16, PlayerNearPlant = 32, PlayerNearBuilding = 64, TimedOut = 128, SpeakMessage = 256,
    ChatMessage = 512, WidgetActivated = 1024, WidgetDeactivated = 2048, WorldAction = 16384, SystemAction = 32768,
    PlayerAction = 65536, CharacterAction = 131072, UIAction = 262144, NoPermitAction = 524288, Max = 4194304)
FLAG_OPERATORS(EventBits)
