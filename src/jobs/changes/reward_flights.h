// One reward's flight from a point of the screen, in units from its centre, to where the HUD counts it, which then
// flashes. Those that give an id give that of the flight, for the changes that are to wait for it.
#pragma once
#include "engine/math/vec2.h"
#include <cstdint>

namespace Jobs {
int64_t SpawnExpFX(Vec2 position, float startDelayInSec, int delta);
int64_t SpawnCoinFX(Vec2 position, float startDelayInSec, int delta);
int64_t SpawnCrystalFX(Vec2 position, float startDelayInSec, int delta);
int64_t SpawnHeartFX(Vec2 position, float startDelayInSec, int delta);
void SpawnSkillExpFX(Vec2 position, float startDelayInSec, int64_t delta);
void SpawnFameFX(Vec2 position, float startDelayInSec, int delta);
void SpawnFavorFX(Vec2 position, float startDelayInSec, int delta);

// isRareEffect: it stays for a moment and glitters; of goods, only the rare ones do.
int64_t SpawnStorageFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect);
void SpawnEquipmentFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect);
void SpawnCabinetFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect);
void SpawnFurnitureFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect);
void SpawnArtifactFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect);
int64_t SpawnSpecialtyFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect);
int64_t SpawnTicketFX(Vec2 position, float startDelayInSec, int itemRefID, int count);
}
