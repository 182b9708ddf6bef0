// The tickets that are roses. Pink roses and red buds can be given away. A bud then opens, and the red rose can be
// exchanged for crystals.
#pragma once

enum Rose { PinkRose = 7000, RedRoseBud = 7001, RedRose = 7002 };

int OwnedRoses(Rose kind);
