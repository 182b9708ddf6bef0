#pragma once
#include "app/startup/game_flow.h"
#include "engine/object/template.h"

// For tests of what leads back to the front end: its scene is empty, and starts no login.
class EmptyFrontend {
public:
    EmptyFrontend() { LoadTemplate("FrontendMenu")->root = ParseTemplate("FrontendMenu")->root; }

    // Whether the game has ended its chains and set out for it, since the last question.
    bool WasEntered() { return std::exchange(chains, GameFlow::GetDisposable()) != GameFlow::GetDisposable(); }

private:
    Ref<Bag> chains = GameFlow::GetDisposable();
};
