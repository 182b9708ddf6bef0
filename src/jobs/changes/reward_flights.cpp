/*
 * Builds the icons that carry rewards to the HUD. Each function spawns a magnet with a position
 * and a delay, gives it its picture or amount, and may attach an action for the landing. AssignFX
 * supplies the ID by which a queued HUD change can wait for the flight, so functions that return
 * nothing are for rewards whose changes don't wait. The small static helpers hold what several
 * kinds of reward have in common.
 */
#include "jobs/changes/reward_flights.h"
#include "core/resources/resource_helper.h"
#include "features/main_hud/main_hud_money.h"
#include "features/main_hud/main_hud_stats.h"
#include "features/main_hud/main_hud_sub_menu.h"
#include "features/main_hud/main_hud_top_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/rewards/magnets/amount_magnets.h"
#include "features/rewards/magnets/item_magnets.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
// Returns an action that calls `effect` on a part of the HUD, or does nothing if that part no longer exists when the
// action runs.
template<class Part> static Action<> ActionOnHudPart(void (Part::*effect)()) {
    // Only the member pointer is captured. The part is looked up at the landing, because the HUD
    // may have been closed or rebuilt during the flight.
    return [effect] {
        if (auto part = WidgetManager::Instance().Get<Part>(MainHUDWidget::Id)) (part.get()->*effect)();
    };
}

// Leaves AssignFX to the caller, since skill experience needs no ID. A null onLanding means that
// no part of the HUD reacts.
template<class Kind> static Ptr<Kind> SpawnAmount(Vec2 position, float delay, int64_t amount, Action<> onLanding) {
    auto magnet = Magnet::Spawn<Kind>(position, delay);
    magnet->SetAmount(amount);
    magnet->SetFinalizeHandler(onLanding);
    return magnet;
}

int64_t SpawnExpFX(Vec2 position, float startDelayInSec, int delta) {
    return SpawnAmount<MagnetExp>(position, startDelayInSec, delta, ActionOnHudPart(&MainHUDStats::PlayExpFX))
        ->AssignFX();
}

int64_t SpawnCoinFX(Vec2 position, float startDelayInSec, int delta) {
    return SpawnAmount<MagnetCoin>(position, startDelayInSec, delta, ActionOnHudPart(&MainHUDMoney::PlayCoinFX))
        ->AssignFX();
}

int64_t SpawnCrystalFX(Vec2 position, float startDelayInSec, int delta) {
    auto flash = ActionOnHudPart(&MainHUDMoney::PlayCrystalFX);
    return SpawnAmount<MagnetCrystal>(position, startDelayInSec, delta, flash)->AssignFX();
}

int64_t SpawnHeartFX(Vec2 position, float startDelayInSec, int delta) {
    return SpawnAmount<MagnetHeart>(position, startDelayInSec, delta, ActionOnHudPart(&MainHUDMoney::PlayHeartFX))
        ->AssignFX();
}

// Takes 64 bits, as the sum of skill experience does in RewardShow. There is no ID to return,
// because the skills are changed without waiting for the icon.
void SpawnSkillExpFX(Vec2 position, float startDelayInSec, int64_t delta) {
    SpawnAmount<MagnetSkillExp>(position, startDelayInSec, delta, /*onLanding=*/nullptr);
}

void SpawnFameFX(Vec2 position, float startDelayInSec, int delta) {
    // Two parts of the HUD react to one landing, so both actions are joined in a single handler.
    // Each looks up its own part, so one still works if the other is gone.
    auto onLanding = ActionOnHudPart(&MainHUDTopMenu::PlayFameFX);
    AddHandler(onLanding, ActionOnHudPart(&MainHUDWidget::UpdateFameIcon));
    SpawnAmount<MagnetFame>(position, startDelayInSec, delta, onLanding)->AssignFX();
}

void SpawnFavorFX(Vec2 position, float startDelayInSec, int delta) {
    SpawnAmount<MagnetFavor>(position, startDelayInSec, delta, /*onLanding=*/nullptr)->AssignFX();
}

int64_t SpawnStorageFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect) {
    auto magnet = Magnet::Spawn<MagnetItem>(position, startDelayInSec);
    magnet->SetStuff(itemRefID, isRareEffect);
    // One icon stands for the whole count: a gain of 20 is a single flight with the value 20.
    magnet->value = count;
    magnet->SetFinalizeHandler(ActionOnHudPart(&MainHUDSubMenu::PlayStorageFX));
    return magnet->AssignFX();
}

// Shared by clothes for the bag and for the cabinet. They look the same in flight and differ in
// the button that reacts, so the callers set the handler.
static Ptr<MagnetEquipment> SpawnClothes(Vec2 position, float delay, int itemRefID, int count, bool rare) {
    auto magnet = Magnet::Spawn<MagnetEquipment>(position, delay);
    magnet->SetEquipment(itemRefID);
    magnet->value = count;
    magnet->rewardEffect = rare;
    return magnet;
}

void SpawnEquipmentFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect) {
    SpawnClothes(position, startDelayInSec, itemRefID, count, isRareEffect)
        ->SetFinalizeHandler(ActionOnHudPart(&MainHUDSubMenu::PlayEquipmentFX));
}

void SpawnCabinetFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect) {
    // Flashes the storage button, not the equipment button, because these clothes go into the
    // cabinet.
    SpawnClothes(position, startDelayInSec, itemRefID, count, isRareEffect)
        ->SetFinalizeHandler(ActionOnHudPart(&MainHUDSubMenu::PlayStorageFX));
}

void SpawnFurnitureFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect) {
    auto& data = DataManager::Instance();
    auto magnet = Magnet::Spawn<MagnetFurniture>(position, startDelayInSec);
    magnet->SetFurnitureInfo(itemRefID);
    magnet->value = count;
    // Outdoors in the player's own town this is true even for a common reward. Indoors or in
    // another town, the caller's flag decides.
    magnet->rewardEffect = isRareEffect || (data.IsInMyTown() && data.IsOutdoor());
    // Storage flashes everywhere except inside the player's own home. In another player's home the
    // first test is already true, so it flashes there too.
    if (!data.IsInMyTown() || !data.IsInHome())
        magnet->SetFinalizeHandler(ActionOnHudPart(&MainHUDSubMenu::PlayStorageFX));
}

// Used for artifacts and specialties, which differ in where the picture comes from. Neither sets a
// landing handler.
static Ptr<MagnetFieldDeco> SpawnDeco(Vec2 position, float delay, Ref<gfx::Image> picture, int count, bool rare) {
    auto magnet = Magnet::Spawn<MagnetFieldDeco>(position, delay);
    magnet->SetFieldDecoTexture(picture);
    magnet->value = count;
    magnet->rewardEffect = rare;
    return magnet;
}

void SpawnArtifactFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect) {
    SpawnDeco(position, startDelayInSec, ResourceHelper::GetFieldDecoIconTextureById(itemRefID), count, isRareEffect);
}

int64_t SpawnSpecialtyFX(Vec2 position, float startDelayInSec, int itemRefID, int count, bool isRareEffect) {
    auto picture = ResourceHelper::GetSpecialtyTextureById(itemRefID);
    // Unlike artifacts, specialties need an ID, because RewardShow queues their HUD change until
    // the landing.
    return SpawnDeco(position, startDelayInSec, picture, count, isRareEffect)->AssignFX();
}

int64_t SpawnTicketFX(Vec2 position, float startDelayInSec, int itemRefID, int count) {
    auto magnet = Magnet::Spawn<MagnetTicket>(position, startDelayInSec);
    magnet->SetTicket(itemRefID);
    magnet->value = count;
    return magnet->AssignFX();
}
}
