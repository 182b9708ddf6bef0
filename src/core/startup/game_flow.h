#pragma once

// The ways into the game and to other towns, as chains of steps.
namespace GameFlow { // TODO
void Dispose();      // every chain under way ends without a word
}
