// Data that replaces a login in samples and tests.
#pragma once
#include "engine/assets/asset_kind.h"
#include <vector>

void LoadSampleTables(); // includes the texts in the player's language
void FillSampleData();   // also creates a player with some money and an empty town

// The dialogue scripts of the starter data, for a game that loads no bundles.
std::vector<Ref<TextAsset>> SampleScripts();
void LoadSampleScripts(); // stores them in DialogStorage
