// Effects started by other code: rewards that fly from a widget, and gains and costs shown before the request is sent.
#include "core/locale/number_extensions.h"
#include "core/resources/resource_helper.h"
#include "features/rewards/asset_changeset_manager.h"
#include "features/rewards/magnets/amount_magnets.h"
#include "features/rewards/magnets/badge_magnets.h"
#include "features/rewards/magnets/item_magnets.h"
#include "features/rewards/sink_item.h"
#include "protocol/factory.h"
#include "protocol/mail.h"
#include "state/avatar/my_avatar_data.h"
#include "state/changes/asset_basket_data.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/screen_messages.h"
#include "ui/framework/widget_manager.h"

// ---- from a widget

template<class Kind> static Ptr<Kind> SpawnAmountMagnet(Ptr<SceneObject> view, int amount) {
    // The magnet is returned without a flight ID, because callers may still have to set it up.
    // They call AssignFX on it as their last step.
    auto magnet = Magnet::Spawn<Kind>(view);
    magnet->SetAmount(amount);
    return magnet;
}

// This only starts the flight. No AssetChange is queued here, so FxCoin doesn't move until coins
// are queued elsewhere, for instance by EnqueueMoneyFX with this ID.
int64_t AssetChangesetManager::PlayRewardEffectCoin(View view, int coin) {
    return SpawnAmountMagnet<MagnetCoin>(view, coin)->AssignFX();
}

int64_t AssetChangesetManager::PlayRewardEffectCrystal(View view, int crystal) {
    return SpawnAmountMagnet<MagnetCrystal>(view, crystal)->AssignFX();
}

int64_t AssetChangesetManager::PlayRewardEffectHeart(View view, int heart) {
    return SpawnAmountMagnet<MagnetHeart>(view, heart)->AssignFX();
}

int64_t AssetChangesetManager::PlayRewardEffectExp(View view, int exp) {
    return SpawnAmountMagnet<MagnetExp>(view, exp)->AssignFX();
}

int64_t AssetChangesetManager::PlayRewardEffectGuildExp(View view, int exp) {
    return SpawnAmountMagnet<MagnetGuildExp>(view, exp)->AssignFX();
}

// Unlike the other amount flights, this one gets its target from the caller. ApplyFX changes no
// displayed value for race points, so the finalize handler asks the race screen to update its
// score instead.
int64_t AssetChangesetManager::PlayRewardEffectGuildRacePoint(View view, View end, int score) {
    auto magnet = SpawnAmountMagnet<MagnetGuildRacePoint>(view, score);
    magnet->targetObj = end;
    magnet->SetFinalizeHandler([] { RefreshScreen("Guild Race Widget", "UpdateGuildRaceScore"); });
    return magnet->AssignFX();
}

// Makes an item fly out of `view`. `show` sets its icon: show(magnet, itemRef). Returns the flight's ID, or 0 if there
// is no item.
template<class Kind, class Show>
static int64_t SpawnItemMagnet(Ptr<SceneObject> view, Ref<Orvo::RewardItem> item, int64_t fxID, Show show) {
    // This test comes before Spawn, so an empty item leaves no magnet behind. The result is 0 even
    // if the caller passed a shared ID: with fxID 7 and a count of 0 it returns 0, so a caller
    // that still needs the 7 must keep it.
    if (!item || item->Count == 0) return 0;
    auto magnet = Magnet::Spawn<Kind>(view);
    magnet->value = item->Count;
    // std::invoke accepts both forms that the callers use: a pointer to a member function such as
    // &MagnetTicket::SetTicket, and a lambda that takes the magnet by reference.
    std::invoke(show, *magnet, item->ItemRef);
    magnet->fxID = fxID;
    // With fxID 7 the magnet joins flight 7 and no new ID is made; with 0 it gets its own. The
    // manager keeps no count of the magnets that share an ID, so the first UnassignFX for it
    // releases all changes that wait for it.
    return fxID != 0 ? fxID : magnet->AssignFX();
}

int64_t AssetChangesetManager::PlayRewardEffectStuff(View view, Ref<Orvo::RewardItem> item, int64_t fxID) {
    return SpawnItemMagnet<MagnetItem>(
        view, item, fxID, [](auto& magnet, int ref) { magnet.SetStuff(ref, /*showsRarity=*/true); });
}

int64_t AssetChangesetManager::PlayRewardEffectEquip(View view, Ref<Orvo::RewardItem> item, int64_t fxID) {
    return SpawnItemMagnet<MagnetEquipment>(view, item, fxID, &MagnetEquipment::SetEquipment);
}

int64_t AssetChangesetManager::PlayRewardEffectFurniture(View view, Ref<Orvo::RewardItem> item, int64_t fxID) {
    return SpawnItemMagnet<MagnetFurniture>(view, item, fxID, &MagnetFurniture::SetFurnitureInfo);
}

int64_t AssetChangesetManager::PlayRewardEffectArtifact(View view, Ref<Orvo::RewardItem> item, int64_t fxID) {
    // Artifacts and specialties fly as the same kind of magnet. Only the lookup of the texture
    // differs, so the right function has to be chosen by the caller.
    return SpawnItemMagnet<MagnetFieldDeco>(view, item, fxID,
        [](auto& magnet, int ref) { magnet.SetFieldDecoTexture(ResourceHelper::GetFieldDecoIconTextureById(ref)); });
}

int64_t AssetChangesetManager::PlayRewardEffectSpecialty(View view, Ref<Orvo::RewardItem> item, int64_t fxID) {
    return SpawnItemMagnet<MagnetFieldDeco>(view, item, fxID,
        [](auto& magnet, int ref) { magnet.SetFieldDecoTexture(ResourceHelper::GetSpecialtyTextureById(ref)); });
}

int64_t AssetChangesetManager::PlayRewardEffectTicket(View view, Ref<Orvo::RewardItem> item, int64_t fxID) {
    return SpawnItemMagnet<MagnetTicket>(view, item, fxID, &MagnetTicket::SetTicket);
}

void AssetChangesetManager::PlayHeadFrameEffect(int32_t frameID) {
    if (!WidgetManager::Instance().IsReady()) return;
    auto magnet = Magnet::Spawn<MagnetHeadFrame>(Vec2(), /*startDelayInSec=*/0.1f);
    magnet->SetItemTexture(ResourceHelper::GetHeadImageFrameTexture("Texture" + std::to_string(frameID)));
    // The new ID isn't passed on, so no change can be made to wait for this flight.
    magnet->AssignFX();
}

// ---- before a request

static Vec2 PointAbove(Ptr<SceneObject> target, float height) {
    // The height is added in world space before the conversion, so it is in world units, not in
    // screen units.
    return GUIUtil::TownWorldToUIScreenPoint(target->WorldPosition() + Vec3{0, height, 0});
}

// Records the goods twice: in the basket, which goes with the request, and in the queue, which
// changes the displayed total when flight `fxID` has landed. Both must get the same count. Goods
// that belong to neither the barn nor the silo are skipped and don't open the basket.
void AssetChangesetManager::EnqueueGoodsInBasket(
    Basket basket, const Blueprint::Stuff& stuff, int count, int64_t fxID) {
    if (stuff.Type == Blueprint::StuffType::Barn) {
        basket->AddBarnItem(stuff.ID, count);
        OpenBasketAndEnqueue(basket, {AssetChangeTypes::StorageBarnCount, fxID, count});
    } else if (stuff.Type == Blueprint::StuffType::Silo) {
        basket->AddSiloItem(stuff.ID, count);
        OpenBasketAndEnqueue(basket, {AssetChangeTypes::StorageSiloCount, fxID, count});
    }
}

// Starts up to two independent flights, one for the experience and one for the goods. Each has its
// own ID, so each value changes when its own magnet has landed.
void AssetChangesetManager::EnqueueRewardEffectStuff(
    Basket assetBasket, Vec2 screenPos, Stuff stuffRef, int stuffQtyDelta, int expMultiplier, int boostRatio) {
    constexpr Vec2 Aside{33, 0}; // the goods appear on the right, the experience on the left
    constexpr float ExpDelay = 0.6f;
    if (expMultiplier > 0) {
        // AddExp returns the amount that it computed from the multiplier and the boost. The same
        // number is used for the star and the queued change, so the basket, the flight and the HUD
        // agree.
        int exp = assetBasket->AddExp(stuffRef->ID, expMultiplier, boostRatio);
        auto star = Magnet::Spawn<MagnetExp>(screenPos - Aside, ExpDelay);
        star->SetAmount(exp);
        // The current level is stored with the experience. If the player is at level 12 now but at
        // 13 when the star lands, ApplyFX drops this change, because the experience counted
        // towards the old level.
        OpenBasketAndEnqueue(
            assetBasket, {AssetChangeTypes::Exp, star->AssignFX(), exp, DataManager::Instance().MyAvatar->Level});
    }
    // Costs and zero amounts show no goods here, but the experience above has already been queued.
    // Costs go through EnqueueConsumeEffectStuff.
    if (stuffQtyDelta < 1) return;
    auto goods = Magnet::Spawn<MagnetItem>(screenPos + Aside);
    goods->SetStuff(stuffRef->ID, /*showsRarity=*/true);
    goods->value = stuffQtyDelta;
    EnqueueGoodsInBasket(assetBasket, *stuffRef, stuffQtyDelta, goods->AssignFX());
}

// The screen point is computed once, at the time of the call, so the effect doesn't follow a
// target or a camera that moves later.
void AssetChangesetManager::EnqueueRewardEffectStuffInField(
    Basket assetBasket, Ptr<SceneObject> target, Stuff stuffRef, int stuffQtyDelta, int expMultiplier, int boostRatio) {
    Vec2 point = PointAbove(target, /*height=*/1);
    EnqueueRewardEffectStuff(assetBasket, point, stuffRef, stuffQtyDelta, expMultiplier, boostRatio);
}

// Shows one sinking icon for a cost in coins, in goods, or in both. Both changes carry the icon's
// ID, so they become visible in the same Update.
void AssetChangesetManager::EnqueueConsumeEffectStuff(
    Basket assetBasket, Vec2 uiScreenPos, Stuff stuffRef, int stuffQtyDelta, int coinDelta, float scale) {
    auto sink = WidgetManager::Instance().Spawn(SinkItem::Id)->Get<SinkItem>();
    sink->object->position = {uiScreenPos.x, uiScreenPos.y, 0};
    sink->object->scale = {scale, scale, scale};
    sink->startDelayInSec = 0;
    // The label has room for one number, and coins take precedence. With a coinDelta of -30 and a
    // stuffQtyDelta of -2 it shows 30; with a coinDelta of 0 it shows 2. The sign is dropped here,
    // but the queued changes keep it.
    sink->value = ToNumberString(std::abs(coinDelta != 0 ? coinDelta : stuffQtyDelta));
    sink->useCoin = coinDelta != 0;
    sink->SetItemTexture(ResourceHelper::GetItemIconTextureByName(stuffRef->Name), stuffRef->Type);
    // This is the manager's own AssignFX. The ID is in progress from here on, and the changes
    // below wait until it is passed to UnassignFX.
    sink->fxID = AssignFX();
    if (coinDelta != 0) {
        assetBasket->AddCoin(coinDelta);
        OpenBasketAndEnqueue(assetBasket, {AssetChangeTypes::Coin, sink->fxID, coinDelta});
    }
    if (stuffQtyDelta != 0) EnqueueGoodsInBasket(assetBasket, *stuffRef, stuffQtyDelta, sink->fxID);
}

void AssetChangesetManager::EnqueueConsumeEffectStuffInField(
    Basket assetBasket, Ptr<SceneObject> target, Stuff stuffRef, int stuffQtyDelta, int coinDelta) {
    Vec2 point = PointAbove(target, /*height=*/2);
    EnqueueConsumeEffectStuff(assetBasket, point, stuffRef, stuffQtyDelta, coinDelta, /*scale=*/1);
}

void AssetChangesetManager::EnqueueConsumeCrystal(Basket assetBasket, int crystalDelta) {
    // Without this return, a cost of 0 would still open the basket and so keep the real values
    // from being shown until it closes.
    if (crystalDelta == 0) return;
    assetBasket->AddCrystal(crystalDelta);
    // No flight is named, so fxID stays 0, which is never in progress. The next Update shows the
    // cost: a delta of -5 lowers FxCrystal by 5.
    OpenBasketAndEnqueue(assetBasket, {.changeType = AssetChangeTypes::Crystal, .delta = crystalDelta});
}

// Works like EnqueueConsumeCrystal: there is no flight, and the displayed hearts change in the
// next Update.
void AssetChangesetManager::EnqueueConsumeHeart(Basket assetBasket, int heartDelta) {
    if (heartDelta == 0) return;
    assetBasket->AddHeart(heartDelta);
    OpenBasketAndEnqueue(assetBasket, {.changeType = AssetChangeTypes::Heart, .delta = heartDelta});
}
