#pragma once
#include "core/game/manager_base.h"
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"
#include "protocol/names.h"
#include <unordered_set>

class AssetBasketData;

// The player's models always hold the server's values. The HUD shows their twins (FxCoin, FxExp, FxTotalCount), which
// move only when the reward that carries a change has landed. This keeps the changes that wait:
//   assets->CoinFxID = AssetChangesetManager::Instance().PlayRewardEffectCoin(slot, 50);   // flies at once
//   SendMailRead(mailNo, assets);                                                          // its coins wait for it
// Whenever nothing waits any more and no basket is open, the shown values are set to the real ones: no mistake lasts.
// A flight that never gives its id back holds its changes until the town is left.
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
        Guild, // these two have no shown value
        GuildRace,
    };
    struct AssetChange {
        AssetChangeTypes changeType;
        int64_t fxID = 0;          // the flight that it waits for; 0, or one that has landed: none
        int32_t delta = 0;         // of Level: the experience within it
        int32_t level = 0;         // of Level: the new one. Of Exp: it counts only while this is the player's
        Action<> action = nullptr; // of LevelAction
    };

    int64_t AssignFX(); // a new id, never 0, which is in flight until it is given back
    void UnassignFX(int64_t fxID) { fxInProgress.erase(fxID); }
    bool IsInProgress(int64_t fxID) const { return fxInProgress.contains(fxID); }
    void Enqueue(AssetChange change);              // shown by the first Update at which its flight has landed
    void OpenBasket(Ref<AssetBasketData> basket);  // while one is open, the shown values may differ from the real ones
    void CloseBasket(Ref<AssetBasketData> basket); // its answer has come. May be null; a dropped one is closed too
    void Flush(); // nothing waits any more, and the real values are shown: what a basket has promised is taken back
    void Clear(); // forgets all, and shows nothing

    void Update() override;
    void Awake() override { Clear(); }
    void UnloadGame() override { Clear(); }

    // ---- An answer's lists (asset_changeset_lists.cpp). An absent list does nothing.

    // Into the player's models, at once.
    void ApplyLevel(Changes<Orvo::AvatarLevelChangeBase> levelChanges);
    void ApplyMoney(Changes<Orvo::AvatarMoneyChangeBase> changes);
    void ApplySilo(Changes<Orvo::SiloChangeBase> silos);
    void ApplyBarn(Changes<Orvo::BarnChangeBase> barns);
    void ApplyTicket(Changes<Orvo::TicketChangeBase> changes);
    void ApplySpecialty(Changes<Orvo::SpecialtyChangeBase> changes);
    void ApplyFurniture(Changes<Orvo::FurnitureChangeBase> furnitures);
    void ApplyArtifact(Changes<Orvo::ArtifactChangeBase> changes);
    void ApplyClothBag(Changes<Orvo::ClothBagChangeBase> clothBags); // these two also mark clothes as new
    void ApplyClosetCabinet(Changes<Orvo::ClothCabinetChangeBase> cabinets);

    // Into the queue. `level` is the player's before the changes.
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

    // ---- Flights from a widget, before the answer (asset_changeset_effects.cpp)
    // Each gives its id: changes wait for it only when it is put into the request's AssetArgs.

    using View = Ptr<SceneObject>;
    int64_t PlayRewardEffectCoin(View view, int coin);
    int64_t PlayRewardEffectCrystal(View view, int crystal);
    int64_t PlayRewardEffectHeart(View view, int heart);
    int64_t PlayRewardEffectExp(View view, int exp);
    int64_t PlayRewardEffectGuildExp(View view, int exp);
    int64_t PlayRewardEffectGuildRacePoint(View view, View end, int score);
    // With an fxID other than 0 they share that of another flight. Without an item, or with none of it: 0, and no flight.
    int64_t PlayRewardEffectStuff(View view, Ref<Orvo::RewardItem> item, int64_t fxID = 0);
    int64_t PlayRewardEffectEquip(View view, Ref<Orvo::RewardItem> item, int64_t fxID = 0);
    int64_t PlayRewardEffectFurniture(View view, Ref<Orvo::RewardItem> item, int64_t fxID = 0);
    int64_t PlayRewardEffectArtifact(View view, Ref<Orvo::RewardItem> item, int64_t fxID = 0);
    int64_t PlayRewardEffectSpecialty(View view, Ref<Orvo::RewardItem> item, int64_t fxID = 0);
    int64_t PlayRewardEffectTicket(View view, Ref<Orvo::RewardItem> item, int64_t fxID = 0);
    void PlayHeadFrameEffect(int32_t frameID); // from the middle of the screen

    // ---- What an action will gain or cost, shown before its request is sent
    // It is noted in the basket, which goes with the request, so that the answer doesn't show it again. Costs are negative.

    using Basket = Ref<AssetBasketData>;
    using Stuff = Ref<Blueprint::Stuff>;
    // The experience is that of `expMultiplier` pieces, raised by `boostRatio` thousandths.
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
    void Promise(Basket basket, AssetChange change);
    void PromiseGoods(Basket basket, const Blueprint::Stuff& stuff, int count, int64_t fxID);

    std::vector<AssetChange> changes; // oldest first
    std::unordered_set<int64_t> fxInProgress;
    int64_t lastFxID = 0;                          // goes on after Clear: an old flight can't release a new one
    std::vector<Ptr<AssetBasketData>> openBaskets; // they have shown more than the models hold
    bool isSettled = true;                         // the shown values are the real ones
};
