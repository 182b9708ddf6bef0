// A game without a login, for looking at single screens and for tests of them.
#pragma once

void LoadSampleTables(); // with the texts of the screens
void FillSampleData();   // a player with some mail, money and a town
