#pragma once
#include "core/game/manager_base.h"
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"
#include "protocol/names.h"
#include <unordered_set>

class AssetBasketData;

// Queues changes to the values that the HUD shows. The player's data always contains the server's values. The HUD shows
// copies of them (FxCoin, FxExp, FxTotalCount), which change only when the reward that flies to the HUD has landed.
// Each flight has an ID. Changes with this ID wait until the flight has landed:
//   assets->CoinFxID = AssetChangesetManager::Instance().PlayRewardEffectCoin(slot, 50);   // starts to fly immediately
//   SendMailRead(mailNo, assets);                                                          // the mail's coins wait
// Whenever the queue is empty and no basket is open, the displayed values are set to the real ones, which corrects any
// differences. A flight that never releases its ID delays its changes until the player leaves the town.
class AssetChangesetManager final : public ManagerBase<AssetChangesetManager>, public IUpdatable {
public:
    template<class Change> using Changes = List<Ref<Change>>;

    // ---- The queue (asset_changeset_manager.cpp)

    enum class AssetChangeTypes {
        Exp,
        Level,
        LevelAction,
        Coin,
        Crystal,
        Heart,
        StorageSiloCount,
        StorageBarnCount,
        TicketItemCount,
        SpecialtyItemCount,
        Guild, // the HUD displays no value for this or for GuildRace
        GuildRace,
    };
    struct AssetChange {
        AssetChangeTypes changeType;
        int64_t fxID = 0;          // the flight that this change waits for, unless it has already landed; 0: none
        int32_t delta = 0;         // for Level: the experience within the new level
        int32_t level = 0;         // for Level: the new level. For Exp: only counts while the player is at this level
        Action<> action = nullptr; // for LevelAction
    };

    int64_t AssignFX(); // returns a new ID, never 0, which is in progress until UnassignFX is called
    void UnassignFX(int64_t fxID) { fxInProgress.erase(fxID); }
    bool IsInProgress(int64_t fxID) const { return fxInProgress.contains(fxID); }
    void Enqueue(AssetChange change);             // shown by the first Update after its flight has landed
    void OpenBasket(Ref<AssetBasketData> basket); // until it closes, the displayed values may differ from the real ones
    // Call this when the response's changes are queued. `basket` may be null. Destroyed baskets close automatically.
    void CloseBasket(Ref<AssetBasketData> basket);
    void Flush(); // shows all queued changes, closes all baskets, and then shows the real values
    void Clear(); // drops all changes without showing them

    void Update() override;
    void Awake() override { Clear(); }
    void UnloadGame() override { Clear(); }

    // ---- change lists of a response (asset_changeset_lists.cpp)
    // All functions in this section ignore a null list.

    // These functions change the player's data immediately.
    void ApplyLevel(Changes<Orvo::AvatarLevelChangeBase> levelChanges);
    void ApplyMoney(Changes<Orvo::AvatarMoneyChangeBase> changes);
    void ApplySilo(Changes<Orvo::SiloChangeBase> silos);
    void ApplyBarn(Changes<Orvo::BarnChangeBase> barns);
    void ApplyTicket(Changes<Orvo::TicketChangeBase> changes);
    void ApplySpecialty(Changes<Orvo::SpecialtyChangeBase> changes);
    void ApplyFurniture(Changes<Orvo::FurnitureChangeBase> furnitures);
    void ApplyArtifact(Changes<Orvo::ArtifactChangeBase> changes);
    void ApplyClothBag(Changes<Orvo::ClothBagChangeBase> clothBags);         // also marks clothes as new
    void ApplyClosetCabinet(Changes<Orvo::ClothCabinetChangeBase> cabinets); // also marks clothes as new

    // These functions add changes to the queue. `level` is the player's level before the changes.
    void EnqueueLevelFX(int level, Changes<Orvo::AvatarLevelChangeBase> levelChanges, int64_t expFxID);
    void EnqueueExpFX(Ref<Orvo::AvatarLevelChangeExp> exp, int level, int64_t expFxID);
    void EnqueueMoneyFX(
        Changes<Orvo::AvatarMoneyChangeBase> changes, int64_t coinFxID, int64_t crystalFxID, int64_t heartFxID);
    void EnqueueSiloFX(Changes<Orvo::SiloChangeBase> silos, int64_t siloFxID);
    void EnqueueBarnFX(Changes<Orvo::BarnChangeBase> barns, int64_t barnFxID);
    void EnqueueTicketFX(Changes<Orvo::TicketChangeBase> tickets, int64_t ticketFxID);
    void EnqueueSpecialtyFX(Changes<Orvo::SpecialtyChangeBase> changes, int64_t specialtyFxID);
    void EnqueueGuildFX(Changes<Orvo::GuildChangeBase> guilds, int64_t guildExpFxID);
    void EnqueueGuildRaceFX(Changes<Orvo::GuildRaceChangeBase> guildRaces, int64_t guildRaceFxID);

    // ---- rewards that fly from a widget (asset_changeset_effects.cpp)
    // These functions show a reward that flies from `view` to where it is counted, and return the ID of this flight.
    // The changes in a response wait for the flight only if its ID was put into the request's AssetArgs.

    using View = Ptr<SceneObject>;
    int64_t PlayRewardEffectCoin(View view, int coin);
    int64_t PlayRewardEffectCrystal(View view, int crystal);
    int64_t PlayRewardEffectHeart(View view, int heart);
    int64_t PlayRewardEffectExp(View view, int exp);
    int64_t PlayRewardEffectGuildExp(View view, int exp);
    int64_t PlayRewardEffectGuildRacePoint(View view, View end, int score);
    // If `fxID` isn't 0, it is the ID of another flight, which this one shares. If `item` is null or its count is 0,
    // nothing flies, and the result is 0.
    int64_t PlayRewardEffectStuff(View view, Ref<Orvo::RewardItem> item, int64_t fxID = 0);
    int64_t PlayRewardEffectEquip(View view, Ref<Orvo::RewardItem> item, int64_t fxID = 0);
    int64_t PlayRewardEffectFurniture(View view, Ref<Orvo::RewardItem> item, int64_t fxID = 0);
    int64_t PlayRewardEffectArtifact(View view, Ref<Orvo::RewardItem> item, int64_t fxID = 0);
    int64_t PlayRewardEffectSpecialty(View view, Ref<Orvo::RewardItem> item, int64_t fxID = 0);
    int64_t PlayRewardEffectTicket(View view, Ref<Orvo::RewardItem> item, int64_t fxID = 0);
    void PlayHeadFrameEffect(int32_t frameID); // the frame flies from the middle of the screen

    // ---- gains and costs shown before the request is sent
    // These functions add the gains and costs to the basket, which is passed to the request, so that the response
    // doesn't show them again. Costs are negative.

    using Basket = Ref<AssetBasketData>;
    using Stuff = Ref<Blueprint::Stuff>;
    // The player gains the experience for `expMultiplier` of these goods, raised by `boostRatio` per mille.
    void EnqueueRewardEffectStuff(
        Basket assetBasket, Vec2 screenPos, Stuff stuffRef, int stuffQtyDelta, int expMultiplier, int boostRatio);
    void EnqueueRewardEffectStuffInField(Basket assetBasket, Ptr<SceneObject> target, Stuff stuffRef, int stuffQtyDelta,
        int expMultiplier, int boostRatio);
    void EnqueueConsumeEffectStuff(
        Basket assetBasket, Vec2 uiScreenPos, Stuff stuffRef, int stuffQtyDelta, int coinDelta, float scale);
    void EnqueueConsumeEffectStuffInField(
        Basket assetBasket, Ptr<SceneObject> target, Stuff stuffRef, int stuffQtyDelta, int coinDelta);
    void EnqueueConsumeCrystal(Basket assetBasket, int crystalDelta);
    void EnqueueConsumeHeart(Basket assetBasket, int heartDelta);

private:
    void ApplyFX(const AssetChange& change);
    void ShowRealValues();
    void OpenBasketAndEnqueue(Basket basket, AssetChange change);
    void EnqueueGoodsInBasket(Basket basket, const Blueprint::Stuff& stuff, int count, int64_t fxID);

    std::vector<AssetChange> changes; // oldest first
    std::unordered_set<int64_t> fxInProgress;
    int64_t lastFxID = 0; // isn't reset by Clear, otherwise an old flight could release a new flight's ID
    std::vector<Ptr<AssetBasketData>> openBaskets; // while any is open, the real values aren't shown
    bool isSettled = true;                         // the displayed values are the real ones
};
