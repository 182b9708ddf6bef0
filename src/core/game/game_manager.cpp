#include "core/game/game_manager.h"
#include "world/cached_scene_objects.h"

GameState::GameState() : Scene(New<CachedSceneObjects>()) {}
