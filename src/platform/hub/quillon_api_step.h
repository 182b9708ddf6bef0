#pragma once
#include "engine/object/enum_type.h"

// The requests to the hub that the game waits for. Most of them are sent when the game starts.
NAMED_ENUM(QuillonAPIStep, NONE, Init, Login, Version, GetCountry, SetShardId, LoginPopup, ExternalAccount,
    FacebookAccount, Max)
NAMED_ENUM(QuillonAPIResult, NONE, WAITING, SUCCESS, FAILED)
