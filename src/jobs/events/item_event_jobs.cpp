/*
 * Applies changes to the player's progress in sale, goal and payment events, much of it kept in an
 * event's AvatarData. The usual job walks the list, finds the event for a change, writes the new
 * values, and after the loop calls UpdateEventDataAndUI to refresh the events and their timer. New
 * values replace the old ones and aren't added to them. The jobs for flash sales, world actions
 * and limited sales skip that last call; the two for sales refresh their banners or screen
 * directly.
 */
#include "jobs/events/item_event_jobs.h"
#include "features/events/event_banner_widget.h"
#include "features/shops/offers/limited_item_event_widget.h"
#include "foundation/log/log_channels.h"
#include "jobs/changes/town_notice.h"
#include "jobs/events/event_schedule_jobs.h"
#include "protocol/avatar.h"
#include "protocol/change_list.h"
#include "protocol/event.h"
#include "protocol/goal_event.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/achieve_event_data.h"
#include "state/events/avatar_event_data.h"
#include "state/events/item_event_data.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
using namespace Orvo;

// Returns the event that a change is about. If it isn't listed, returns null and logs an error, such as
// "GoalItemEventChangeAdd : No GoalItemEvent 7".
template<class Event> static Ref<Event> EventOf(const Record& change, int32_t eventID) {
    auto event = AvatarEventData::FindEvent<Event>(eventID);
    std::string kind(change.type().ShortName());
    // Callers pass the specific change and not the base that wraps it, because its type name goes
    // into the log. In "GoalItemEventChangeAdd", "Change" is found at index 13, and the first 13
    // characters give "GoalItemEvent".
    if (!event) DCon::LogError("{0} : No {1} {2}", kind, kind.substr(0, kind.find("Change")), eventID);
    return event;
}

// Returns the player's progress in that event. Null if there is none yet, or if the event isn't listed.
template<class Event> static auto ProgressOf(const Record& change, int32_t eventID) {
    auto event = EventOf<Event>(change, eventID);
    return event ? event->AvatarData : nullptr;
}

// Writes the values that start a new round of an event. Money and goal events have different
// record and change types with the same field names, so a template serves both.
template<class Progress, class Change> static void ApplyLadder(Progress& progress, const Change& change) {
    progress.ActionValue = change.ActionValue;
    progress.RewardStep = change.RewardStep;
    progress.ExpireAt = change.ExpireAt;
}

Routine ApplyMoneyAchieveEventChanges(List<Ref<MoneyAchieveEventChangeBase>> changes) {
    // Calls FindEvent directly instead of ProgressOf, so a change to an event that isn't listed is
    // dropped without an error.
    auto progressOf = [](auto change) {
        auto event = AvatarEventData::FindEvent<MoneyAchieveEventData>(change->MoneyAchieveEventRef);
        return event ? event->AvatarData : nullptr;
    };
    for (auto& change : changes) {
        if (auto step = change->MoneyAchieveEventChangeStep) {
            if (auto progress = progressOf(step)) progress->RewardStep = step->RewardStep;
        } else if (auto value = change->MoneyAchieveEventChangeValue) {
            if (auto progress = progressOf(value)) progress->ActionValue = value->ActionValue;
        } else if (auto reset = change->MoneyAchieveEventChangeReset) {
            // A reset needs existing progress here and is dropped without it, whereas
            // BeginGoalAchieveEvent creates the record.
            if (auto progress = progressOf(reset)) ApplyLadder(*progress, *reset);
        }
    }
    // Called once after the loop, because it updates all events and pushes a job for a new timer.
    UpdateEventDataAndUI();
    co_return;
}
CHANGE_JOB(MoneyAchieveEventChangeBase, ApplyMoneyAchieveEventChanges)

template<class Change> static void BeginGoalAchieveEvent(const Change& change) {
    auto event = EventOf<GoalAchieveEventData>(change, change.GoalAchieveEventRef);
    if (!event) return;
    // Creates the record only if it is missing, so both an add and a reset can come through here.
    event->AvatarData = OrNew(event->AvatarData);
    event->AvatarData->GoalAchieveEventRef = change.GoalAchieveEventRef;
    ApplyLadder(*event->AvatarData, change);
}

Routine ApplyGoalAchieveEventChange(List<Ref<GoalAchieveEventChangeBase>> changes) {
    // Null has two causes: an event that isn't listed, which is logged, and a listed event without
    // progress, which isn't. Either way the change has no effect.
    auto progressOf = [](auto change) {
        return ProgressOf<GoalAchieveEventData>(*change, change->GoalAchieveEventRef);
    };
    for (auto& change : changes) {
        if (auto reset = change->GoalAchieveEventChangeReset) {
            BeginGoalAchieveEvent(*reset);
        } else if (auto action = change->GoalAchieveEventChangeAction) {
            if (auto progress = progressOf(action)) progress->ActionValue = action->ActionValue;
        } else if (auto reward = change->GoalAchieveEventChangeReward) {
            if (auto progress = progressOf(reward)) progress->RewardStep = reward->RewardStep;
        } else if (auto add = change->GoalAchieveEventChangeAdd) {
            BeginGoalAchieveEvent(*add);
        }
    }
    UpdateEventDataAndUI();
    co_return;
}
CHANGE_JOB(GoalAchieveEventChangeBase, ApplyGoalAchieveEventChange)

static void BeginGoalItemEvent(const GoalItemEventChangeAdd& add) {
    auto event = EventOf<GoalItemEventData>(add, add.SaleItemRef);
    if (!event) return;
    // Only a warning: the existing record is kept, and its values are overwritten below.
    if (event->AvatarData) DCon::LogWarning("GoalItemEventChangeAdd : Already exist avatar data {0}", add.SaleItemRef);
    // The variable and the event refer to the same record, so the lines below write to the
    // player's data.
    auto progress = event->AvatarData = OrNew(event->AvatarData);
    progress->SaleItemRef = add.SaleItemRef;
    progress->ActionValue = add.ActionValue;
    progress->RewardStep = add.RewardStep;
}

Routine ApplyGoalItemEventChange(List<Ref<GoalItemEventChangeBase>> changes) {
    auto progressOf = [](auto change) { return ProgressOf<GoalItemEventData>(*change, change->SaleItemRef); };
    for (auto& change : changes) {
        if (auto add = change->GoalItemEventChangeAdd) {
            BeginGoalItemEvent(*add);
        } else if (auto action = change->GoalItemEventChangeAction) {
            if (auto progress = progressOf(action)) progress->ActionValue = action->ActionValue;
        } else if (auto remove = change->GoalItemEventChangeRemove) {
            // Drops the progress but leaves the event listed. Later action or reward changes then
            // have no effect until another add creates a record.
            if (auto event = EventOf<GoalItemEventData>(*remove, remove->SaleItemRef)) event->AvatarData = nullptr;
        } else if (auto reward = change->GoalItemEventChangeReward) {
            if (auto progress = progressOf(reward)) progress->RewardStep = reward->RewardStep;
        }
    }
    UpdateEventDataAndUI();
    co_return;
}
CHANGE_JOB(GoalItemEventChangeBase, ApplyGoalItemEventChange)

static void BeginPeriodItemEvent(const PeriodItemEventChangeAdd& add) {
    auto bought = add.AvatarPeriodItemEvent;
    auto event = EventOf<PeriodItemEventData>(add, bought->SaleItemRef);
    if (!event) return;
    // Without a record, the one from the change is adopted as it is, and the two lines below
    // assign its own values to it. An existing record stays in place and takes over just those two
    // values.
    if (!event->AvatarData) event->AvatarData = bought;
    event->AvatarData->LastRewardTurn = bought->LastRewardTurn;
    event->AvatarData->TurnStartAt = bought->TurnStartAt;
}

Routine ApplyPeriodItemEventChange(List<Ref<PeriodItemEventChangeBase>> changes) {
    for (auto& change : changes) {
        if (auto add = change->PeriodItemEventChangeAdd) {
            BeginPeriodItemEvent(*add);
        } else if (auto reward = change->PeriodItemEventChangeReward) {
            if (auto progress = ProgressOf<PeriodItemEventData>(*reward, reward->SaleItemRef))
                progress->LastRewardTurn = reward->LastRewardTurn;
        }
    }
    UpdateEventDataAndUI();
    co_return;
}
CHANGE_JOB(PeriodItemEventChangeBase, ApplyPeriodItemEventChange)

Routine ApplySpecialItemEventChange(List<Ref<SpecialItemEventChangeBase>> changes) {
    for (auto& add : ChangesOfKind(changes, &SpecialItemEventChangeBase::SpecialItemEventChangeAdd)) {
        auto event = AvatarEventData::FindEvent<SpecialItemEventData>(add->SpecialItemEventRef);
        // An event that isn't listed is skipped without an error, and the rest of the list still
        // applies.
        if (!event) continue;
        auto bought = event->AvatarData = OrNew(event->AvatarData);
        bought->SpecialItemEventRef = add->SpecialItemEventRef;
        bought->SlotList = OrEmpty(bought->SlotList);
        // Slots are matched by number, not by position. If slots 1 and 2 are listed, a change for
        // slot 3 with a BuyCount of 1 adds an entry; a later one with a BuyCount of 2 sets that
        // entry to 2, not 3.
        auto slot = FindBy(bought->SlotList, &AvatarSpecialItemEventSlot::Slot, add->Slot);
        if (!slot) bought->SlotList.push_back(slot = New<AvatarSpecialItemEventSlot>());
        slot->Slot = add->Slot;
        slot->BuyCount = add->BuyCount;
    }
    UpdateEventDataAndUI();
    co_return;
}
CHANGE_JOB(SpecialItemEventChangeBase, ApplySpecialItemEventChange)

Routine ApplyPaymentFirstEventChanges(List<Ref<PaymentFirstEventChangeBase>> changes) {
    for (auto& state : ChangesOfKind(changes, &PaymentFirstEventChangeBase::PaymentFirstEventChangeState)) {
        // Searched by type alone. The ref in the change doesn't select the event; it is only
        // logged or stored.
        auto event = AvatarEventData::FindEvent<PaymentFirstEventData>();
        if (!event) {
            DCon::LogError("PaymentFirstEventChangeState : No event {0}", state->PaymentFirstEventRef);
            continue;
        }
        event->AvatarData = OrNew(event->AvatarData);
        event->AvatarData->PaymentRef = state->PaymentRef;
        event->AvatarData->PaymentFirstEventRef = state->PaymentFirstEventRef;
    }
    UpdateEventDataAndUI();
    co_return;
}
CHANGE_JOB(PaymentFirstEventChangeBase, ApplyPaymentFirstEventChanges)

static void RefreshEventBanners() {
    WidgetManager::Instance().TryWith<EventBannerWidget>([](auto banners) { banners->RefreshView(); });
}

Routine ApplyFlashItemEventChange(List<Ref<FlashItemEventChangeBase>> changes) {
    // These offers have their own list and carry their own end time, so they are searched directly
    // and not through FindEvent.
    auto offers = DataManager::Instance().MyAvatar->AvatarEventData->AvatarFlashItemEventList;
    for (auto& collect : ChangesOfKind(changes, &FlashItemEventChangeBase::FlashItemEventChangeCollect)) {
        auto offer = FindBy(offers, &AvatarFlashItemEvent::SaleItemRef, collect->SaleItemRef);
        if (!offer) continue;
        offer->ExpireAt = collect->ExpireAt;
        // Placed inside the loop, so a list without a known offer leaves the banners alone.
        RefreshEventBanners();
    }
    co_return;
}
CHANGE_JOB(FlashItemEventChangeBase, ApplyFlashItemEventChange)

Routine ApplyWorldActionEventChanges(List<Ref<WorldActionEventChangeBase>> changes) {
    auto share = DataManager::Instance().MyAvatar->AvatarWorldActionEvent;
    // This job never creates the record, so without one the changes are dropped.
    if (!share) co_return;
    for (auto& change : changes) {
        if (auto reward = change->WorldActionEventChangeReward) {
            share->RewardStep = reward->RewardStep;
            share->RewardRank = reward->RewardRank;
            share->RewardGoal = reward->RewardGoal;
        } else if (auto score = change->WorldActionEventChangeScore)
            share->MyScore = int32_t(score->MyScore); // the record only has 32 bits
    }
}
CHANGE_JOB(WorldActionEventChangeBase, ApplyWorldActionEventChanges)

static Ref<LimitedItemEventData> LimitedSaleOf(int32_t saleItemRef) {
    // The SaleItemRef of a change is compared with the sale's LimitedItemEventRef, so both must
    // hold the same ID.
    for (auto& sale : DataManager::Instance().MyAvatar->AvatarEventData->LimitedItemEventList)
        if (sale->Data->LimitedItemEventRef == saleItemRef) return sale;
    DCon::LogError("Not found LimitedItemEvent : {0}", saleItemRef);
    return nullptr;
}

// Returns the changed sale, or null.
static Ref<LimitedItemEventData> ChangeLimitedSale(const LimitedItemEventChangeBase& change) {
    Ref<LimitedItemEventData> sale;
    if (auto collect = change.LimitedItemEventChangeCollect) {
        sale = LimitedSaleOf(collect->SaleItemRef);
        if (!sale) return nullptr;
        // This may be the player's first purchase in the sale, so the record is created if it is
        // missing. The total below belongs to the sale's own Data and needs no player record.
        sale->AvatarData = OrNew(sale->AvatarData);
        sale->AvatarData->SaleItemRef = collect->SaleItemRef;
        sale->AvatarData->BuyCount = collect->BuyCount;
    } else if (auto total = change.LimitedItemEventChangeTotal) {
        sale = LimitedSaleOf(total->SaleItemRef);
        if (sale) sale->Data->TotalBuyCount = total->TotalBuyCount;
    }
    return sale;
}

Routine ApplyLimitedItemEventChanges(List<Ref<LimitedItemEventChangeBase>> changes) {
    // Once true, it stays true: if the second of three changed sales is over, the result is true
    // whatever the third one says. Each sale is checked after its change is applied.
    bool anyIsOver = false;
    for (auto& change : changes)
        if (auto sale = ChangeLimitedSale(*change)) anyIsOver |= !sale->IsActive() || sale->IsComplete();
    // The screen is updated whatever the list held, but the banners only if a changed sale is
    // inactive or complete.
    WidgetManager::Instance().TryWith<LimitedItemEventWidget>([](auto screen) { screen->ChangeState(); });
    if (anyIsOver) RefreshEventBanners();
    co_return;
}
CHANGE_JOB(LimitedItemEventChangeBase, ApplyLimitedItemEventChanges)

NOTICE(LimitedItemEventChangeNoti) {
    // A null list becomes an empty one, so the job still runs and updates the screen. TOWN_NOTICE
    // would push no job in that case.
    JobHelper::PushTown(ApplyLimitedItemEventChanges(OrEmpty(noti->LimitedItemEventChangeList)));
}
}
