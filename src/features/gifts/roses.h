// In the tables, roses are tickets. Players can give away pink roses and red buds. Once given, a bud opens into a red
// rose, which can be exchanged for crystals.
#pragma once

enum Rose { PinkRose = 7000, RedRoseBud = 7001, RedRose = 7002 };

int OwnedRoses(Rose kind);
