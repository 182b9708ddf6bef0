// What stands in the place of a login, for samples and tests.
#pragma once

void LoadSampleTables(); // the starter tables, with the texts of the player's language
void FillSampleData();   // these, and a new player who has some money and an empty town
