// A game to look at, until there is a service to log in to.
#pragma once

void FillSampleData(); // TODO the local game service: a player with some mail, money and a town
