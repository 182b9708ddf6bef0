// The actions of a cutscene's steps. Those that the cutscene waits for are routines.
#pragma once
#include "characters/movies/movie_controller.h"

namespace MovieSteps {
float ValueAsNumber(const MovieSetting& step); // the step's value as a number; throws if it isn't one

// ---- movie_view_steps.cpp
void SetCameraPositionAndZoom(const MovieSetting& step);
// Moves the view back and forth by `position`, like a drag over that many pixels.
void ShakeCamera(const MovieSetting& step);
void SpawnEffect(const MovieSetting& step);
void RemoveEffect(const MovieSetting& step);

// ---- movie_actor_steps.cpp
// Throws if the step needs the NPC's character, but there is none. If the NPC has no agent, only logs an error.
Routine PlayNpcStep(MovieSetting step);
Routine PlayerVisitBuilding(MovieSetting step);
Routine MoveOutdoor();
// Opens a shop for business, not its screen: the shop with the row ID in `value` or, if the town has no such shop, the
// beauty shop. Does nothing if it is already open.
Routine OpenShop(MovieSetting step);
}
