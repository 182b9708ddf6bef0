// Data that samples and tests use in place of a login.
#pragma once
#include "engine/assets/asset_kind.h"
#include <vector>

void LoadSampleTables();          // also loads the texts in the player's language
void CreateSamplePlayerAndTown(); // a player with some money, and an empty town

// The dialogue scripts of the starter data, for a game that loads no bundles.
std::vector<Ref<TextAsset>> SampleScripts();
void LoadSampleScripts(); // stores them in DialogStorage
