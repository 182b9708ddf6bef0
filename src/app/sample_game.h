// A game without a login, for showing samples (ui/framework/samples/sample.h).
#pragma once
#include <string>

// Sets up the starter tables, a new sample player, the UI's roots, and a server whose responses are defined by the
// samples. If called again, it replaces the player and restores what has been destroyed.
void StartSampleGame();

// Runs the sample of this name. If there is none, shows the template of this name. Adds the Stage template if there is
// no camera. Throws if there is neither a sample nor a template.
void ShowSampleOrTemplate(const std::string& name);

bool IsScreenTemplate(const std::string& name); // true if WidgetManager can show it
