/*
 * Remembers in the player's local data when an event was last looked at, derives the daily new
 * mark from that, and creates banner events. Saving and reading share LastSeenKey, so both sides
 * must use the same variant.
 */
#include "state/events/event_data.h"
#include "core/config/entry_meta_info.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "foundation/time/local_day.h"
#include "protocol/event.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"

bool EventData::IsDailyNew() const { return !IsToday(LastSeenAt()); }

void EventData::RemoveDailyNew() { Confirm(LocalClock::Now()); }

std::string EventData::LastSeenKey(const std::string& variant) const {
    // For number 7, the variant "Repeat" gives a key ending in "Repeat7", apart from the plain key
    // for the daily mark.
    return Name(EventType) + variant + std::to_string(EventID);
}

DateTime EventData::LastSeenAt(const std::string& variant) const {
    return DataManager::Instance().Local->GetEventConfirmTime(LastSeenKey(variant));
}

void EventData::Confirm(DateTime time, const std::string& variant) {
    DataManager::Instance().Local->SetEventConfirmTime(LastSeenKey(variant), time);
    // Comes after saving, because UpdateData may read the time back to work out the new mark.
    UpdateData();
}

static bool HasMessengerBot() { return GameManager->EntryMeta && !GameManager->EntryMeta->MessengerBotUrl.empty(); }

Ref<BannerEventData> BannerEventData::Get(Ref<Orvo::BannerEvent> data) {
    if (!data || data->EndAt < ServerClock->Now()) return nullptr;
    // A banner for the messenger bot is left out if the entry data is missing or has no URL for
    // it.
    if (data->BannerEventAction == Blueprint::BannerEventAction::FacebookMessengerBot && !HasMessengerBot())
        return nullptr;
    auto banner = New<BannerEventData>();
    banner->Data = data;
    banner->FillFrom(data->BannerEventRef, *data);
    banner->UpdateData();
    return banner;
}

void BannerEventData::UpdateData() { ExpireAt = Data->EndAt; }

ChineseEventData::ChineseEventData(
    int32_t eventID, std::string imageUrl, int16_t category, int16_t sort, int32_t type, std::vector<std::any> objs)
    : EventData(PayEventType::ChineseEvent), type(type), objs(std::move(objs)) {
    EventID = eventID;
    ImageUrl = std::move(imageUrl);
    Category = category;
    Sort = sort;
}
