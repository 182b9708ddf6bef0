/*
 * Keeps the local copy of the guild's support requests and storage in step with the server. The
 * four setters replace whole records in GuildData, while the change jobs edit those records entry
 * by entry. Lists of changes come either through the registered change jobs or through notices,
 * and both routes end in the same routines, told apart by isNoti. Changes for another guild, or
 * ones that have already arrived, are dropped before the data is touched, and the screens are
 * refreshed after the data has been written.
 */
#include "jobs/guild/guild_goods_jobs.h"
#include "core/game/server_clock.h"
#include "features/guild/storage/guild_storage_log_widget.h"
#include "features/guild/storage/guild_storage_widget.h"
#include "foundation/log/log_channels.h"
#include "jobs/changes/town_notice.h"
#include "jobs/guild/guild_echo.h"
#include "jobs/guild/guild_jobs.h"
#include "protocol/change_list.h"
#include "protocol/guild.h"
#include "protocol/guild_storage.h"
#include "protocol/lookup.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
Routine ApplySetGuildSupport(Ref<Orvo::AvatarGuildSupport> guildSupport) {
    GuildData::Mine()->SetGuildSupport(guildSupport);
    co_return;
}

Routine ApplySetGuildSupportList(List<Ref<Orvo::GuildSupport>> guildSupportList) {
    GuildData::Mine()->SetGuildSupportList(guildSupportList);
    co_return;
}

Routine ApplySetGuildStorage(Ref<Orvo::AvatarGuildStorage> guildStorage) {
    GuildData::Mine()->SetGuildStorage(guildStorage);
    co_return;
}

Routine ApplySetGuildStorageItemList(List<Ref<Orvo::GuildStorageItem>> guildStorageItemList) {
    GuildData::Mine()->SetGuildStorageItemList(guildStorageItemList);
    co_return;
}

// The check for zero comes first, so that a player without a guild doesn't match a change whose
// GuildId is also 0.
template<class Change> static bool IsForMe(const Change& change, bool isNoti) {
    return GuildData::Mine()->Id() != 0 && change.GuildId == GuildData::Mine()->Id() &&
           !HasAlreadyArrived(change, isNoti);
}

// ---- support

static void ApplyToWishes(const Orvo::GuildSupportChangeAdd& change) {
    // A new request shows that the member is active now, so it also counts as their last login.
    GuildData::Mine()->UpdateLastLogin(change.MemberId, ServerClock->Now());
    auto& wishes = GuildData::Mine()->GuildSupportList;
    // Keeps one request for each member. The old one is dropped completely, so its StockCount
    // doesn't carry over to the new request.
    erase_if(wishes, [&](auto& wish) { return wish->MemberId == change.MemberId; });
    auto wish = New<Orvo::GuildSupport>();
    wish->MemberId = change.MemberId;
    wish->ItemRef = change.ItemRef;
    wish->WantCount = change.WantCount;
    wishes.push_back(wish);
}

// Both counts are final values from the server, not differences. With StockCount 2 and WantCount
// 10 in the change, the request holds exactly 2 and 10, whatever it held before.
static void ApplyToWishes(const Orvo::GuildSupportChangeCollect& change) {
    if (auto wish = GuildData::Mine()->SupportRequestOf(change.MemberId)) {
        wish->StockCount = change.StockCount;
        wish->WantCount = change.WantCount;
    } else
        DCon::LogError("[GuildSupportChangeCollect] Member's request is null");
}

// A donation changes only what has been given, so WantCount stays. If the member's request isn't
// known here, the change is skipped without a log entry.
static void ApplyToWishes(const Orvo::GuildSupportChangeDonate& change) {
    if (auto wish = GuildData::Mine()->SupportRequestOf(change.MemberId)) wish->StockCount = change.StockCount;
}

Routine ApplyGuildSupportChanges(List<Ref<Orvo::GuildSupportChangeBase>> changes, bool isNoti) {
    // Applies a part of a change. Returns false if the change isn't for this client.
    auto apply = [isNoti](auto part) {
        // A part that is absent counts as success, so the && chain below goes on to the next part.
        // Only a part that is present but not for this client stops the chain.
        if (part && !IsForMe(*part, isNoti)) return false;
        if (part) ApplyToWishes(*part);
        return true;
    };
    for (auto& change : changes)
        (void)(apply(change->GuildSupportChangeAdd) && apply(change->GuildSupportChangeCollect) &&
               apply(change->GuildSupportChangeDonate));
    // Runs once after the whole list, so that several changes cause one refresh of the view.
    UpdateGuildSupportItemData();
    co_return;
}

// ---- the store

// Sets the count that the server sends, instead of adding the difference, so that a lost change can't make it wrong
// forever.
Routine ApplyGuildStorageChanges(List<Ref<Orvo::GuildStorageChangeBase>> changes, bool isNoti) {
    for (auto& change : ChangesOfKind(changes, &Orvo::GuildStorageChangeBase::GuildStorageChangeItem)) {
        if (!IsForMe(*change, isNoti)) continue;
        // Must stay a reference, because a new entry is added to the guild's own list below.
        auto& items = GuildData::Mine()->GuildStorageItemList;
        auto item = FindBy(items, &Orvo::GuildStorageItem::ItemRef, change->ItemRef);
        // The guild may not have held this item before. If the change says 30 and there is no
        // entry, one is created and then set to 30. A count of 0 leaves the entry in the list with
        // 0.
        if (!item) {
            item = New<Orvo::GuildStorageItem>();
            item->ItemRef = change->ItemRef;
            items.push_back(item);
        }
        item->Count = change->NewItemCount;
        WidgetManager::Instance().TryWith<GuildStorageWidget>([](auto screen) { screen->OnGoodsChanged(); });
    }
    co_return;
}

Routine ApplyGuildStorageHistoryChanges(List<Ref<Orvo::GuildStorageHistoryChangeBase>> changes) {
    for (auto& change :
        ChangesOfKind(changes, &Orvo::GuildStorageHistoryChangeBase::GuildStorageHistoryChangeHistory)) {
        // The flag is fixed, so entries get the same check for repeats whether they come through
        // the change job or the notice.
        if (!IsForMe(*change, /*isNoti=*/true)) continue;
        auto line = New<Orvo::GuildStorageHistory>();
        line->HistoryNo = change->HistoryNo;
        line->MemberId = change->MemberId;
        line->ItemRef = change->ItemRef;
        line->ItemDeltaCount = change->ItemDeltaCount;
        line->ActionAt = change->ActionAt;
        // Uses the time of the logged action instead of the current time, because an entry may
        // describe something that happened earlier.
        GuildData::Mine()->UpdateLastLogin(change->MemberId, change->ActionAt);
        DataManager::Instance().MyAvatar->UpdateGuildStorageHistoryList(line);
        WidgetManager::Instance().TryWith<GuildStorageLogWidget>([](auto screen) { screen->ResetLayout(); });
    }
    co_return;
}

// ---- registration

CHANGE_JOB(GuildSupportChangeBase, [](auto changes) { return ApplyGuildSupportChanges(changes, /*isNoti=*/false); })
NOTICE(GuildSupportChangeNoti) {
    // A notice can come without a list, and the routine would iterate over it unchecked.
    if (noti->GuildSupportChangeList) JobHelper::PushTown(ApplyGuildSupportChanges(noti->GuildSupportChangeList, true));
}

CHANGE_JOB(GuildStorageChangeBase, [](auto changes) { return ApplyGuildStorageChanges(changes, /*isNoti=*/false); })
NOTICE(GuildStorageChangeNoti) {
    if (noti->GuildStorageChangeList) JobHelper::PushTown(ApplyGuildStorageChanges(noti->GuildStorageChangeList, true));
}

CHANGE_JOB(GuildStorageHistoryChangeBase, ApplyGuildStorageHistoryChanges)
TOWN_NOTICE(GuildStorageHistoryChangeNoti, GuildStorageHistoryChangeList)
}
