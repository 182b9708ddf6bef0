/*
 * Builds events with a ladder of steps and works out whether they are active, complete or marked
 * as new. Each Get turns away missing, ended and stepless events, fills in the display fields and
 * then calls UpdateData, which derives ExpireAt and the new mark from the definition and the
 * player's record. The template holds the shared rules and asks the concrete classes for the dates
 * that differ, through CycleEndAt and LastsUntil. A reset in UpdateData changes the player's
 * record itself.
 */
#include "state/events/achieve_event_data.h"
#include "core/game/server_clock.h"
#include "foundation/log/log_channels.h"
#include "protocol/event.h"
#include "protocol/goal_event.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

// Part of the preferences key for events that are marked as new only once. When the player looks at such an event, its
// end time is saved under this key. So the event is marked as new again when it gets a new end time.
static constexpr char RepeatVariant[] = "Repeat";

template<class Definition, class Progress> void LadderEventData<Definition, Progress>::UpdateData() {
    isNew = IsDailyNew();
    ExpireAt = LastsUntil();
    // Without a record there is no progress to reset and no reward to collect, so only the daily
    // mark counts. This check also protects the CycleEndAt functions that read AvatarData.
    if (!AvatarData) return;
    // The reset must come before the step check below, or the progress of the old cycle could
    // still mark the event as new.
    if (Data->Repeat && ServerClock->Now() > CycleEndAt()) { // the server resets these values later
        AvatarData->ActionValue = 0;
        AvatarData->RewardStep = 0;
    }
    // With RewardStep 2 and ActionValue 50, this looks up step 3 and marks the event if that
    // step's goal is 50 or less. After the last step nothing is found and the daily mark stays as
    // it is.
    auto next = FindFirst(Data->StepList, [&](auto& step) { return step.Step == AvatarData->RewardStep + 1; });
    if (next && AvatarData->ActionValue >= next->GoalValue) isNew = true;
}

template<class Definition, class Progress> bool LadderEventData<Definition, Progress>::IsComplete() const {
    if (!AvatarData || AvatarData->RewardStep == 0 || Data->Repeat) return false;
    // Looks for a step above the last one collected, so the list needn't be sorted. With steps 1
    // to 5, RewardStep 4 isn't complete, but 5 is.
    return !FindFirst(Data->StepList, [&](auto& step) { return step.Step > AvatarData->RewardStep; });
}

template<class Definition, class Progress> bool LadderEventData<Definition, Progress>::IsDailyNew() const {
    // RemoveDailyNew must save this same value under the same variant, or the mark would never go
    // away.
    return IsNewOnlyOnce() ? LastSeenAt(RepeatVariant) != Data->EndAt : EventData::IsDailyNew();
}

template<class Definition, class Progress> void LadderEventData<Definition, Progress>::RemoveDailyNew() {
    if (IsNewOnlyOnce())
        Confirm(Data->EndAt, RepeatVariant);
    else
        EventData::RemoveDailyNew();
}

// The ladder starts over every day, at the time of day when the event started.
template<class Definition, class Progress> DateTime LadderEventData<Definition, Progress>::RefreshAt() const {
    // The remainder after whole days is the time since midnight.
    auto timeOfDay = [](DateTime time) { return TimeSpan{time.ticks % Days(1).ticks}; };
    DateTime now = ServerClock->Now();
    DateTime today = now - timeOfDay(now) + timeOfDay(Data->StartAt);
    // For a start at 05:00, the result at 03:00 is 05:00 today, and at 06:00 it is 05:00 tomorrow.
    // At exactly 05:00 it is already tomorrow's.
    return today > now ? today : today + Days(1);
}

template<class Definition, class Progress> std::string LadderEventData<Definition, Progress>::ImageTitle() const {
    // This is decided at compile time, so a definition without such a field still compiles and
    // gives an empty title.
    if constexpr (requires { Data->ImageTitle; })
        return Data->ImageTitle;
    else
        return "";
}

template<class Definition, class Progress> std::string LadderEventData<Definition, Progress>::Message() const {
    return Data->Message;
}

template<class Definition, class Progress> DateTime LadderEventData<Definition, Progress>::LastsUntil() const {
    return Data->EndAt;
}

template<class Definition, class Progress> bool LadderEventData<Definition, Progress>::IsNewOnlyOnce() const {
    return Data->Repeat;
}

// The header declares these instantiations extern and the functions are defined only here, so a
// new kind of ladder event needs a line in both places, or it won't link.
template class LadderEventData<Orvo::MoneyAchieveEvent, Orvo::AvatarMoneyAchieveEvent>;
template class LadderEventData<Orvo::GoalAchieveEvent, Orvo::AvatarGoalAchieveEvent>;
template class LadderEventData<Orvo::GoalItemEvent, Orvo::AvatarGoalItemEvent>;

template<class Definition> static bool HasStepsOrLog(const Definition& data, const char* kind, int32_t eventID) {
    if (!Count(data.StepList)) DCon::LogError("{0} Step list is null {1}", kind, eventID);
    return Count(data.StepList) > 0;
}

Ref<MoneyAchieveEventData> MoneyAchieveEventData::Get(
    Ref<Orvo::MoneyAchieveEvent> data, Ref<Orvo::AvatarMoneyAchieveEvent> avatarData) {
    // An event that ends at this very moment is still accepted, which agrees with IsActive.
    if (!data || data->EndAt < ServerClock->Now()) return nullptr;
    if (!HasStepsOrLog(*data, "MoneyAchieveEventData", data->MoneyAchieveEventRef)) return nullptr;
    auto event = New<MoneyAchieveEventData>(PayEventType::MoneyAchieveEvent, data, avatarData);
    event->FillFrom(data->MoneyAchieveEventRef, *data);
    event->UpdateData();
    return event;
}

bool MoneyAchieveEventData::IsActive() const { return ServerClock->Now() <= Data->EndAt && !IsComplete(); }

DateTime MoneyAchieveEventData::CycleEndAt() const { return AvatarData->ExpireAt; }

Ref<GoalAchieveEventData> GoalAchieveEventData::Get(
    Ref<Orvo::GoalAchieveEvent> data, Ref<Orvo::AvatarGoalAchieveEvent> avatarData) {
    if (!data || data->EndAt < ServerClock->Now()) return nullptr;
    if (!HasStepsOrLog(*data, "GoalAchieveEventData", data->GoalAchieveEventRef)) return nullptr;
    auto event = New<GoalAchieveEventData>(PayEventType::GoalAchieveEvent, data, avatarData);
    // EventID must be set before UpdateData, because the key for the last-seen time contains it.
    event->EventID = data->GoalAchieveEventRef;
    event->ImageUrl = data->ImageUrl;
    event->Category = data->Category;
    event->Sort = data->Sort;
    event->Title = data->Title;
    event->UpdateData();
    return event;
}

bool GoalAchieveEventData::IsActive() const {
    int32_t level = DataManager::Instance().MyAvatar->Level;
    if (level < Data->MinLevel) return false;
    // From here on a record outweighs the dates and MaxLevel. For levels 10 to 20, a player at
    // level 25 stays in with a record but can't begin without one.
    if (AvatarData) return !IsComplete();
    DateTime now = ServerClock->Now();
    return Data->StartAt <= now && now <= Data->EndAt && level <= Data->MaxLevel;
}

DateTime GoalAchieveEventData::CycleEndAt() const { return AvatarData->ExpireAt; }

Ref<GoalItemEventData> GoalItemEventData::Get(
    Ref<Orvo::GoalItemEvent> data, Ref<Orvo::AvatarGoalItemEvent> avatarData) {
    if (!data) return nullptr;
    // If the sale ends on the 10th and the rewards expire on the 17th, the event is kept until the
    // 17th with a record, but only until the 10th without one.
    DateTime offeredUntil = avatarData ? std::max(data->EndAt, data->RewardExpireAt) : data->EndAt;
    if (offeredUntil < ServerClock->Now()) return nullptr;
    if (!HasStepsOrLog(*data, "GoalItemEventData", data->SaleItemRef)) return nullptr;
    auto event = New<GoalItemEventData>(PayEventType::GoalItemEvent, data, avatarData);
    event->FillFrom(data->SaleItemRef, *data);
    event->UpdateData();
    return event;
}

bool GoalItemEventData::IsActive() const {
    int32_t level = DataManager::Instance().MyAvatar->Level;
    if (level < Data->MinLevel) return false;
    DateTime now = ServerClock->Now();
    if (AvatarData) return now < Data->RewardExpireAt && !IsComplete();
    return Data->StartAt < now && now < Data->EndAt && level <= Data->MaxLevel;
}

DateTime GoalItemEventData::CycleEndAt() const { return Data->RewardExpireAt; }

// UpdateData stores this in ExpireAt, so buyers get the deadline for their rewards and others the
// end of the sale.
DateTime GoalItemEventData::LastsUntil() const { return AvatarData ? Data->RewardExpireAt : Data->EndAt; }
