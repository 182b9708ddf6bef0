// The tickets that are roses. Pink ones and red buds are given away; a bud opens when it is, and red roses are worth crystals.
#pragma once

enum Rose { PinkRose = 7000, RedRoseBud = 7001, RedRose = 7002 };

int OwnedRoses(Rose kind);
