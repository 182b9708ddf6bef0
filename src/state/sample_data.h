// A game to look at, until there is a service to log in to.
#pragma once

void LoadSampleTables(); // with the texts of the screens
void FillSampleData();   // TODO the local game service: a player with some mail, money and a town
