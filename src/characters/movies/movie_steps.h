// What the steps of a cutscene do. Those that take time are routines.
#pragma once
#include "characters/movies/movie_controller.h"

namespace MovieSteps {
float NumberOf(const MovieSetting& step); // its value; throws when that is none

// ---- movie_view_steps.cpp
void SetPositionAndZoom(const MovieSetting& step);
void ShakeCamera(const MovieSetting& step); // to and fro by `position`, in pixels of a drag
void LoadEffect(const MovieSetting& step);
void UnloadEffect(const MovieSetting& step);

// ---- movie_actor_steps.cpp. Those of an NPC throw when it has no agent, or needs a character and has none.
Routine PlayNpcStep(MovieSetting step);
Routine PlayerVisitBuilding(MovieSetting step);
Routine MoveOutdoor();
Routine OpenShop(MovieSetting step); // a clothes shop that is still a dummy, or the beauty shop
}
