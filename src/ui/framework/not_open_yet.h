#pragma once
#include <string>

// For the ways to features that the game doesn't have yet. TODO goes with its last caller
namespace NotOpenYet {
void Alert(); // tells the player

// Both are true while the screen has no template, and then say NotBuilt.
bool Lacks(const std::string& widgetID);   // for what comes up by itself
bool Refuses(const std::string& widgetID); // for what the player has asked for, who is told
}
