#pragma once
#include "app/startup/game_flow.h"
#include "engine/object/template.h"

// Replaces the front end's scene with an empty one that starts no login. For tests in which the game returns to it.
class EmptyFrontend {
public:
    EmptyFrontend() { LoadTemplate("FrontendMenu")->root = ParseTemplate("FrontendMenu")->root; }

    // Returns true if the game has returned to the front end since the last call.
    bool WasEntered() { return std::exchange(chains, GameFlow::GetDisposable()) != GameFlow::GetDisposable(); }

private:
    Ref<Bag> chains = GameFlow::GetDisposable();
};
