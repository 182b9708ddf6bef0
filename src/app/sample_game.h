// A game without a login, in which samples are shown (ui/framework/samples/sample.h).
#pragma once
#include <string>

// Gives the game the starter tables, a new sample player, the roots of the UI, and servers that answer as the samples
// say. Called again, it replaces the player and brings back what has gone.
void StartSampleGame();

// Runs the sample of this name, or else shows the template as it is; on a stage unless there is a camera. Throws when
// there is neither.
void ShowSampleOrTemplate(const std::string& name);

bool IsScreenTemplate(const std::string& name); // one that WidgetManager can show
