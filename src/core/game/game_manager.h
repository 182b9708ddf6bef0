#pragma once
#include "engine/object/per_game.h"

struct CachedSceneObjects;
enum class NetSyncMode { Single, Multi };

// The hub of the client: what there is once and belongs to no manager. GameManager->Scene->FXGroup
struct GameState final : Obj { // TODO the registry of managers, scene types and phases
    GameState();
    Ref<CachedSceneObjects> Scene;
    NetSyncMode NetSync = NetSyncMode::Single; // whether other players are seen in real time
};
inline PerGame<GameState> GameManager;
