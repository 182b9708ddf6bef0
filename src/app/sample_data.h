// What stands in the place of a login, for samples and tests.
#pragma once
#include "engine/assets/asset_kind.h"
#include <vector>

void LoadSampleTables(); // the starter tables, with the texts of the player's language
void FillSampleData();   // these, and a new player who has some money and an empty town

// The dialogue scripts of the starter data, for a game that loads no bundles.
std::vector<Ref<TextAsset>> SampleScripts();
void LoadSampleScripts(); // into DialogStorage
