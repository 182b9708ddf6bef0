/*
 * Keeps one end time for each kind of booster, and counts the tickets that buy it. The constructor
 * and later changes both go through Set, so each stored time is also announced through ChangedAt.
 */
#include "state/events/multi_collect_data.h"
#include "engine/time/local_clock.h"
#include "protocol/craft.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"

MultiCollectData::MultiCollectData(List<Ref<Orvo::MultiCollect>> multiCollectList) {
    for (auto& booster : OrEmpty(multiCollectList)) Set(booster->MultiCollectType, booster->EndAt);
}

void MultiCollectData::Set(Blueprint::MultiCollectType collectType, DateTime endAt) {
    // Replaces the old end time instead of extending it.
    multiCollects[collectType] = endAt;
    // Has to follow the map's update, so that a subscriber who calls Get finds the new time.
    ChangedAt.SetAndNotify(LocalClock::Now());
}

DateTime MultiCollectData::Get(Blueprint::MultiCollectType collectType) const { return At(multiCollects, collectType); }

static bool BuysBooster(Ref<Blueprint::Ticket> ticket, Blueprint::MultiCollectType type) {
    if (!ticket || ticket->Type != Blueprint::TicketType::MultiCollect) return false;
    // A ticket names no kind of booster here; the table row that refers to the ticket's ID decides
    // it.
    return bool(
        FindRow<Blueprint::MultiCollect>([&](auto& row) { return row.Type == type && row.Ticket == ticket->ID; }));
}

int32_t MultiCollectData::HasTicketCount(Blueprint::MultiCollectType collectType) const {
    int32_t count = 0;
    for (auto& [id, held] : DataManager::Instance().MyAvatar->Ticket->Items)
        if (BuysBooster(held->TicketRef, collectType)) count += held->Count;
    return count;
}
