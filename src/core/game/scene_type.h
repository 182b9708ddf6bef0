#pragma once
#include "engine/object/enum_type.h"

// The kinds of scenes. They are bits, because a manager can be active in several.
NAMED_ENUM(SceneType, None = 0, FrontendMenu = 1, Download = 4, Avatar = 8, Prologue = 16, TownIdle = 32, Indoor = 64,
    Outdoor = 128, MapTool = 1024, Town = 224, All = 1277)
constexpr SceneType operator&(SceneType a, SceneType b) { return SceneType(int32_t(a) & int32_t(b)); }

// How far the town on screen has been loaded. The town is only active in the Loaded phase.
NAMED_ENUM(TownScenePhase, None, Unactivated, Prepare, Loaded, Unactivating)

// Whether other players are in the town. If so, they are told what the player does.
NAMED_ENUM(NetSyncMode, Single, Multi)
