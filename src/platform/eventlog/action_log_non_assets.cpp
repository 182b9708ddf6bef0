// The records of mail, quests and orders.
#include "engine/device/culture.h"
#include "features/quests/quest_manager.h"
#include "foundation/time/time_util.h"
#include "platform/eventlog/action_log.h"
#include "protocol/change_list.h"
#include "protocol/facility.h"
#include "protocol/mail.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include <algorithm>

namespace Analytics {
namespace {
using namespace Orvo;

// These return true if a change is about the quest or order with this ref.
bool Concerns(const MainQuestChangeBase& c, int32_t ref) {
    // An absent part is null and is tested before it is read, so a change with neither part, or
    // with parts for other refs, gives false.
    return (c.MainQuestChangeAdd && c.MainQuestChangeAdd->MainQuestRef == ref) ||
           (c.MainQuestChangeState && c.MainQuestChangeState->MainQuestRef == ref);
}

bool Concerns(const SideQuestChangeBase& c, int32_t ref) {
    return (c.SideQuestChangeAdd && c.SideQuestChangeAdd->SideQuestRef == ref) ||
           (c.SideQuestChangeState && c.SideQuestChangeState->SideQuestRef == ref);
}

bool Concerns(const TimeOrderChangeBase& c, int32_t ref) {
    // An added order carries its ref inside NewTimeOrder, while the two state changes hold it
    // directly.
    return (c.TimeOrderChangeAdd && c.TimeOrderChangeAdd->NewTimeOrder->TimeOrderRef == ref) ||
           (c.TimeOrderChangeState && c.TimeOrderChangeState->TimeOrderRef == ref) ||
           (c.TimeOrderChangeBoxState && c.TimeOrderChangeBoxState->TimeOrderRef == ref);
}

bool Concerns(const WillowOrderChangeBase& c, int32_t ref) {
    // A bought order is matched through the whole order it brings, the other two parts by their
    // own ref.
    return (c.WillowOrderChangeBuy && c.WillowOrderChangeBuy->NewWillowOrder->WillowOrderRef == ref) ||
           (c.WillowOrderChangeState && c.WillowOrderChangeState->WillowOrderRef == ref) ||
           (c.WillowOrderChangeBoxState && c.WillowOrderChangeBoxState->WillowOrderRef == ref);
}

bool Concerns(const TermQuestChangeBase& c, int32_t ref) {
    // The lambda is generic so that one test serves four parts of different kinds; it checks for
    // null before it reads the ref.
    auto names = [ref](auto& part) { return part && part->TermQuestRef == ref; };
    return names(c.TermQuestChangeAdd) || names(c.TermQuestChangeAccept) || names(c.TermQuestChangeStage) ||
           names(c.TermQuestChangeExtend);
}

// The element type of the list selects the Concerns overload, so another kind of change needs its
// own overload above. A null or empty list gives false. The elements must not be null.
template<class Change> bool AnyConcerns(List<Ref<Change>> changes, int32_t ref) {
    return changes && std::ranges::any_of(changes, [ref](auto& change) { return Concerns(*change, ref); });
}

// Takes the ref from the first part present, in the order tested here. A change with none of the
// four gives nullopt, which LastEventQuest skips.
std::optional<int32_t> EventQuestRefOf(const EventQuestChangeBase& c) {
    if (c.EventQuestChangeAdd) return c.EventQuestChangeAdd->EventQuestRef;
    if (c.EventQuestChangeState) return c.EventQuestChangeState->EventQuestRef;
    if (c.EventQuestChangeAccept) return c.EventQuestChangeAccept->EventQuestRef;
    if (c.EventQuestChangeRemove) return c.EventQuestChangeRemove->EventQuestRef;
    return std::nullopt;
}

// The last change with a ref decides: for refs 11 and then 12, the result is whatever
// FindQuestById returns for 12. It stays null if the list is null or no change has a ref.
Ref<EventQuestData> LastEventQuest(List<Ref<EventQuestChangeBase>> changes) {
    Ref<EventQuestData> quest;
    if (!changes) return quest;
    for (auto& change : changes)
        if (auto ref = EventQuestRefOf(*change)) quest = QuestManager::Instance().FindQuestById(*ref);
    return quest;
}

// As in LastEventQuest, a later change replaces the result of an earlier one. The pair starts
// zeroed, and OnOrdersChanged relies on the number 0 to tell that there is nothing to record.
std::pair<int32_t, FacilityAttractionState> LastAttraction(List<Ref<FacilityAttractionChangeBase>> changes) {
    std::pair<int32_t, FacilityAttractionState> last; // the facility's number (0: none changed), and its new state
    if (!changes) return last;
    auto current = QuestManager::Instance().FacilityAttractionData;
    for (auto& change : changes) {
        // An added attraction brings both number and state. For a state change the number comes
        // from the attraction that QuestManager holds now; without that data the change is
        // skipped.
        if (auto add = change->FacilityAttractionChangeAdd)
            last = {add->NewFacilityAttraction->FacilityNo, add->NewFacilityAttraction->State};
        else if (change->FacilityAttractionChangeState && current)
            last = {current->FacilityAttraction->FacilityNo, change->FacilityAttractionChangeState->State};
    }
    return last;
}
}

// Returns the log itself so that calls can be chained. Null arguments record nothing and don't
// break the chain.
ActionLog& ActionLog::OnNonAssetChanged(Ref<NonAssetArgs> nassetArgs) {
    if (!nassetArgs) return *this;
    OnMailChanged(nassetArgs->Mail);
    OnQuestsChanged(*nassetArgs);
    OnOrdersChanged(*nassetArgs);
    return *this;
}

void ActionLog::OnMailChanged(List<Ref<MailChangeBase>> changes) {
    if (!changes) return;
    for (auto& change : changes) {
        // Additions get a record for each mail, while a removal passes its whole list of numbers
        // on at once. A change that has both parts counts as an addition.
        if (change->MailChangeAdd)
            OnMailAdded(*change->MailChangeAdd->NewMail);
        else if (change->MailChangeRemove)
            OnMailRemoved(Source::MailRemoved, change->MailChangeRemove->RemovedMailNoList);
    }
}

ActionLog& ActionLog::OnSocialMailChanged(List<Ref<SocialMailChangeBase>> changes) {
    // Shares OnMailRemoved with ordinary mail; the source passed here is what tells the two apart
    // in the log.
    for (auto& removal : ChangesOfKind(changes, &SocialMailChangeBase::SocialMailChangeRemove))
        OnMailRemoved(Source::SocialMailRemoved, removal->RemovedSocialMailNoList);
    return *this;
}

// Puts the whole mail into one record: its own data and money as pairs, its attached items as
// sets.
void ActionLog::OnMailAdded(const Mail& mail) {
    EventPairs pairs{{Key::MailNo, mail.MailNo}, {Key::MailRef, mail.MailRef}, {Key::Message, mail.Message},
        {Key::ExpireAt, Culture::Invariant()->FormatDate(mail.ExpireAt, TimeUtil::TimeFormat)}};
    // Amounts of zero are left out, so a missing key means that the mail brought none of it.
    // Crystal is logged under the key Dia.
    for (auto [key, amount] : {std::pair(Key::Coin, mail.Coin), {Key::Dia, mail.Crystal}, {Key::Heart, mail.Heart}})
        if (amount > 0) pairs.push_back({key, amount});
    Sets sets;
    // Appends one set per item, with the key telling the kind of item: two pieces of stuff 1001
    // become {"StuffRef":1001,"Delta":2}. A null list adds nothing.
    auto add = [&](Key key, List<Ref<RewardItem>> items) {
        if (!items) return;
        for (auto& item : items) sets.push_back({{key, item->ItemRef}, {Key::Delta, item->Count}});
    };
    add(Key::StuffRef, mail.Stuff);
    add(Key::EquipmentRef, mail.Equipment);
    add(Key::FurnitureRef, mail.Furniture);
    add(Key::ArtifactRef, mail.Artifact);
    add(Key::SpecialtyRef, mail.Specialty);
    add(Key::TicketRef, mail.Ticket);
    RecordChange(Source::MailAdded, pairs, sets);
}

// Makes one set per mail, so the numbers 5 and 8 become {"MailNo":5} and {"MailNo":8}. A null list
// records nothing.
void ActionLog::OnMailRemoved(Source change, List<int32_t> mailNos) {
    if (!mailNos) return;
    Sets sets;
    for (int32_t no : mailNos) sets.push_back({{Key::MailNo, no}});
    RecordItems(change, sets);
}

// The changes only decide whether a quest is recorded; the logged values are read from
// QuestManager. It must therefore hold the new state before this is called, or the old one is
// logged.
void ActionLog::OnQuestsChanged(const NonAssetArgs& changes) {
    auto& current = QuestManager::Instance();
    // Several changes to the main quest still give one record, because they are only searched for
    // its ref.
    if (auto quest = current.MainQuestData; quest && AnyConcerns(changes.MainQuest, quest->refId))
        RecordWithoutSourceData(Source::MainQuestChanged,
            {{Key::QuestRef, quest->refId}, {Key::State, quest->state}, {Key::Cond1, quest->value1},
                {Key::Cond2, quest->value2}, {Key::Cond3, quest->value3}});
    // Event quests are looked up by the ref in the change rather than compared with a single
    // current quest. If several changed, the last one is recorded.
    if (auto quest = LastEventQuest(changes.EventQuest))
        RecordWithoutSourceData(
            Source::EventQuestChanged, {{Key::QuestRef, quest->refId}, {Key::State, quest->state},
                                           {Key::Cond1, quest->value1}, {Key::Cond2, quest->value2}});
    if (auto quest = current.SideQuestData; quest && AnyConcerns(changes.SideQuest, quest->refId))
        RecordWithoutSourceData(Source::SideQuestChanged,
            {{Key::QuestRef, quest->refId}, {Key::State, quest->state}, {Key::Cond1, quest->value1}});
}

void ActionLog::OnOrdersChanged(const NonAssetArgs& changes) {
    auto& current = QuestManager::Instance();
    // The list parameter is auto because the three callers pass lists of different change types. A
    // null list, or one that doesn't mention the ref, records nothing.
    auto record = [&](Source change, auto list, Key key, int32_t ref, EventValue state) {
        if (AnyConcerns(list, ref)) RecordWithoutSourceData(change, {{key, ref}, {Key::State, state}});
    };
    // Either the holder or the order in it can be null; both cases skip the record.
    if (auto order = current.TimeOrderData ? current.TimeOrderData->TimeOrder : nullptr)
        record(
            Source::TimeOrderChanged, changes.TimeOrder, Key::TimeOrderRef, order->TimeOrderRef, order->TimeOrderState);
    if (auto order = current.WillowOrderData ? current.WillowOrderData->WillowOrder : nullptr)
        record(Source::WillowOrderChanged, changes.WillowOrder, Key::WillowOrderRef, order->WillowOrderRef,
            order->WillowOrderState);
    if (auto quest = current.TermQuestData ? current.TermQuestData->TermQuest : nullptr)
        record(Source::TermQuestChanged, changes.TermQuest, Key::TermQuestRef, quest->TermQuestRef, quest->QuestState);
    // Unlike the orders above, number and state come from the changes themselves, and 0 means that
    // no attraction changed.
    if (auto [facilityNo, state] = LastAttraction(changes.FacilityAttraction); facilityNo != 0)
        RecordWithoutSourceData(
            Source::FacilityAttractionChanged, {{Key::FacilityNo, facilityNo}, {Key::State, state}});
}
}
