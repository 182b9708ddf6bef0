#pragma once
#include "engine/object/enum_type.h"

// What the hub is asked for when the game starts, and answers some time later.
NAMED_ENUM(QuillonAPIStep, NONE, Init, Login, Version, GetCountry, SetShardId, LoginPopup, ExternalAccount,
    FacebookAccount, Max)
NAMED_ENUM(QuillonAPIResult, NONE, WAITING, SUCCESS, FAILED)
