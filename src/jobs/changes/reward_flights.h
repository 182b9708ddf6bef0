// Each function makes a reward fly from a point on the screen, in UI units from its centre, to where the HUD counts it.
// Most counters flash when it arrives. The returned ID is for changes that must wait until the flight has landed.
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

// isRareEffect: the reward stays for a moment and glitters before it flies. This has no effect on common goods.
// Furniture always glitters outdoors in the player's own town.
int64_t SpawnStorageFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect);
void SpawnEquipmentFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect);
void SpawnCabinetFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect);
void SpawnFurnitureFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect);
void SpawnArtifactFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect);
int64_t SpawnSpecialtyFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect);
int64_t SpawnTicketFX(Vec2 position, float startDelayInSec, int itemRefID, int count);
}
