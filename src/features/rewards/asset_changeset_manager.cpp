/*
 * Holds back changes to the displayed values until their flights have landed, then applies them to
 * the Fx copies in the player's data. Changes enter through Enqueue and leave through Update or
 * Flush, which both pass them to ApplyFX. While isSettled is true, Update returns at once;
 * Enqueue, OpenBasket and CloseBasket reset it, and ShowRealValues sets it again. An open basket
 * blocks that last step, so it must stay open until the response's changes are in the queue.
 */
#include "features/rewards/asset_changeset_manager.h"
#include "engine/object/guard.h"
#include "engine/time/local_clock.h"
#include "foundation/log/log_channels.h"
#include "protocol/login.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/changes/asset_basket_data.h"
#include "state/data_manager.h"
#include <algorithm>

int64_t AssetChangesetManager::AssignFX() {
    // The counter is raised before it is used, so the first ID is 1, and 0 remains free to mean
    // "no flight".
    fxInProgress.insert(++lastFxID);
    return lastFxID;
}

void AssetChangesetManager::Enqueue(AssetChange change) {
    changes.push_back(std::move(change));
    isSettled = false;
}

void AssetChangesetManager::OpenBasket(Ref<AssetBasketData> basket) {
    // A basket is listed once however often it is opened, so a single CloseBasket is enough.
    if (!std::ranges::count(openBaskets, Ptr(basket.get()))) openBaskets.emplace_back(basket.get());
    isSettled = false;
}

void AssetChangesetManager::OpenBasketAndEnqueue(Basket basket, AssetChange change) {
    OpenBasket(basket);
    Enqueue(std::move(change));
}

void AssetChangesetManager::CloseBasket(Ref<AssetBasketData> basket) {
    if (!basket) return;
    std::erase(openBaskets, Ptr(basket.get()));
    // Makes the next Update run even if nothing was queued, because closing the last basket may be
    // all that the real values were waiting for.
    isSettled = false;
}

void AssetChangesetManager::Update() {
    if (isSettled) return;
    auto waits = [&](const AssetChange& change) { return IsInProgress(change.fxID); };
    if (!std::ranges::all_of(changes, waits)) {
        // First takes the changes out of the queue, because subscribers to the displayed values may add more.
        std::vector<AssetChange> landed;
        // The order is kept among the landed changes, but they may overtake waiting ones. If A
        // waits for flight 3 and B and C are free, B and C are shown now and A stays.
        std::ranges::remove_copy_if(changes, std::back_inserter(landed), waits);
        std::erase_if(changes, std::not_fn(waits));
        for (auto& change : landed) Guard("showing a change", [&] { ApplyFX(change); });
    }
    std::erase_if(openBaskets, [](auto& basket) { return !basket; });
    // The queue is tested again here because showing the changes may have added new ones.
    if (changes.empty() && openBaskets.empty()) ShowRealValues();
}

static void ShowMoreGoods(StorageStuffData& store, int32_t delta) {
    // The total changes before the notification, so subscribers read the new value.
    store.FxTotalCount += delta;
    store.FxChangedAt.SetAndNotify(LocalClock::Now());
}

void AssetChangesetManager::ApplyFX(const AssetChange& change) {
    auto me = DataManager::Instance().MyAvatar;
    auto add = [&](Value<int32_t>& shown) { shown = shown.Get() + change.delta; };
    switch (change.changeType) {
    case AssetChangeTypes::Exp:
        // Compares with the real level, not with FXLevel. Experience from an earlier level is
        // dropped, since the Level change assigns FxExp anyway.
        if (me->Level == change.level) me->Stat->FxExp += change.delta;
        return;
    case AssetChangeTypes::Level:
        me->FXLevel = change.level;
        if (auto row = Row<Blueprint::UserLevel>(change.level)) me->Stat->FxMaxExp = row->Exp;
        me->Stat->FxExp = change.delta;
        return;
    case AssetChangeTypes::LevelAction: return Call(change.action);
    case AssetChangeTypes::Coin: return add(me->Money->FxCoin);
    case AssetChangeTypes::Crystal: return add(me->Money->FxCrystal);
    case AssetChangeTypes::Heart: return add(me->Money->FxHeart);
    case AssetChangeTypes::StorageSiloCount: return ShowMoreGoods(*me->Seed, change.delta);
    case AssetChangeTypes::StorageBarnCount: return ShowMoreGoods(*me->Stuff, change.delta);
    case AssetChangeTypes::TicketItemCount: return me->Ticket->FxChangedAt.SetAndNotify(LocalClock::Now());
    case AssetChangeTypes::SpecialtyItemCount: return me->Specialty->FxChangedAt.SetAndNotify(LocalClock::Now());
    default: DCon::LogWarning("No support change type"); // also for Guild and GuildRace, which other jobs update
    }
}

void AssetChangesetManager::ShowRealValues() {
    // Set first, so that a subscriber that queues a change during the notifications below can
    // reset it and the change isn't forgotten.
    isSettled = true;
    auto me = DataManager::Instance().MyAvatar;
    if (!me) return;
    // If 40 goods are stored and 37 are shown, the missing 3 are added. If nothing is missing,
    // nobody is notified.
    for (auto& store : {me->Seed, me->Stuff}) // ShowMoreGoods also notifies open screens
        if (int32_t missing = store->TotalCount() - store->FxTotalCount) ShowMoreGoods(*store, missing);
    me->ResetFX();
}

void AssetChangesetManager::Flush() {
    // Empties the queue before the loop, so a subscriber that calls Enqueue doesn't alter the list
    // being walked.
    for (auto& change : std::exchange(changes, {})) Guard("showing a change", [&] { ApplyFX(change); });
    openBaskets.clear();
    ShowRealValues();
}

// Unlike Flush, this doesn't touch the player's data, so it can run when there is no avatar.
void AssetChangesetManager::Clear() {
    changes.clear();
    fxInProgress.clear();
    openBaskets.clear();
    isSettled = true;
}
