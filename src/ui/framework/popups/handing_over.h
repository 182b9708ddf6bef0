// Asks the player before goods are used up or given away.
#pragma once
#include "protocol/names.h"

// First offers the missing goods for sale, then asks about using up the last seeds of a crop. Calls `then` once the
// player has all the goods and agrees, or immediately if there is nothing to ask. `depth` is the depth of the caller's
// panel.
void AskBeforeHandingOver(List<Ref<Orvo::MaterialItem>> goods, Action<> then, int depth = 0);
// Returns false if AskBeforeHandingOver would call `then` immediately.
bool MustAskBeforeHandingOver(List<Ref<Orvo::MaterialItem>> goods);
bool IsAskingToHandOver();   // whether one of these questions is on the screen
void StopAskingToHandOver(); // closes the question, as if the player had refused
