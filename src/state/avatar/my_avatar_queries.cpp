// MyAvatarData's queries for the UI, and its list of new profile pictures.
#include "core/game/server_clock.h"
#include "foundation/log/log_channels.h"
#include "protocol/avatar.h"
#include "protocol/change_list.h"
#include "protocol/factory.h"
#include "protocol/fish.h"
#include "protocol/goal_event.h"
#include "protocol/interior.h"
#include "protocol/login.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/events/global_event_data.h"
#include "state/guild/guild_data.h"
#include "state/screen_calls.h"
#include "state/tables/blueprint_storage.h"
#include <algorithm>

// A null list counts as one that contains nothing, so callers needn't check for null first.
static bool ListsId(const List<int32_t>& ids, int32_t id) { return ids && std::ranges::find(ids, id) != ids.end(); }

int32_t MyAvatarData::GetStuffCount(int32_t stuffRefID) const {
    // The two counts are never added up: 3 in the barn and 5 in the silo give 3, while 0 and 5
    // give 5.
    int32_t inBarn = Stuff->FindItemByRefID(stuffRefID);
    return inBarn > 0 ? inBarn : Seed->FindItemByRefID(stuffRefID);
}

// ---- Pictures and frames

static void AddIdOnce(const List<int32_t>& ids, int32_t id) {
    // A const List can still grow here: const applies to the handle, not to its elements. That is
    // also how the const members AvatarNewHeadList and AvatarNewHeadFrameList get filled.
    if (!ListsId(ids, id)) ids.push_back(id);
}

// The red dot is refreshed only if an id was really removed, so viewing a picture that isn't
// marked as new has no effect.
static void DropNewMark(const List<int32_t>& newIds, int32_t id) {
    if (erase_if(newIds, [id](int32_t marked) { return marked == id; })) ScreenCalls::UpdateRedDot();
}

void MyAvatarData::AddNewAvatarHead(Ref<Orvo::GlobalAchievement> payload) {
    if (!payload || !payload->AvatarHeadUnlockChanges) return;
    LCon::Log("新解锁头像数量 : {0}", payload->AvatarHeadUnlockChanges.size());
    for (auto& change : payload->AvatarHeadUnlockChanges) {
        LCon::Log("新解锁头像 : {0}", change->Id);
        AddIdOnce(AvatarHeadList, change->Id);
        // The two lists are checked separately: a picture that is already owned is still marked as
        // new if it arrives again.
        AddIdOnce(AvatarNewHeadList, change->Id);
    }
    ScreenCalls::UpdateRedDot();
}

void MyAvatarData::AddNewAvatarHeadFrame(List<Ref<Orvo::HeadImageFrameChangeBase>> changes) {
    if (!changes) return;
    LCon::Log("新解锁头像边框数量 : {0}", changes.size());
    for (auto& change : ChangesOfKind(changes, &Orvo::HeadImageFrameChangeBase::HeadImageFrameChangeCount)) {
        int32_t id = change->HeadImageFrameRef;
        LCon::Log("解锁头像边框 : {0}", id);
        // For a frame that is already owned, no record is made and FlyHeadFrame isn't called, but
        // the frame is still marked as new below.
        if (!GetHeadImageFrame(id)) {
            auto frame = New<Orvo::HeadImageFrame>();
            frame->FrameRef = id;
            frame->EndTime = change->EndTime;
            // The record goes into the list at once, so that GetHeadImageFrame finds it if the
            // same batch names this id again.
            AvatarHeadFrameList.push_back(frame);
            ScreenCalls::FlyHeadFrame(id);
        }
        AddIdOnce(AvatarNewHeadFrameList, id);
    }
    ScreenCalls::UpdateRedDot();
}

void MyAvatarData::ViewAvatarHead(int32_t id) { DropNewMark(AvatarNewHeadList, id); }

void MyAvatarData::ViewAvatarHeadFrame(int32_t id) { DropNewMark(AvatarNewHeadFrameList, id); }

Ref<Orvo::HeadImageFrame> MyAvatarData::GetHeadImageFrame(int32_t id) const {
    return FindFirst(AvatarHeadFrameList, [id](auto& frame) { return frame.FrameRef == id; });
}

// ---- Skills

static Ref<Orvo::AvatarSkill> OwnedSkill(const MyAvatarData& me, Blueprint::SkillType type) {
    return FindFirst(me.AvatarSkills, [type](auto& skill) { return skill.SkillType == type; });
}

// A row describes one skill type at one level, so a skill moves on to another row whenever it
// levels up.
static bool IsRowOfSkill(const Blueprint::Skill& row, const Orvo::AvatarSkill& skill) {
    return row.SkillType == skill.SkillType && row.SkillLevel == skill.SkillLevel;
}

// Returns null both for a null skill and for a level without a row, so callers need just one
// check.
static Ref<Blueprint::Skill> RowOfSkill(Ref<Orvo::AvatarSkill> skill) {
    return skill ? FindRow<Blueprint::Skill>([&](auto& row) { return IsRowOfSkill(row, *skill); }) : nullptr;
}

static bool CanRaiseSkill(const MyAvatarData& me, const Orvo::AvatarSkill& skill, const Blueprint::Skill& row) {
    // Exp in the current level's row is what the skill needs in order to leave that level. Without
    // this test, a last level with Exp 0 would pass the comparison below with no experience at
    // all.
    bool isLastLevel = row.Exp < 1;
    if (isLastLevel || skill.SkillExp < row.Exp || me.Money->Coin() < row.CostCoin) return false;
    // A null CostTicket means that this level costs no tickets. Otherwise an exact match is
    // enough: a cost of 2 can be paid with 2 tickets.
    return !row.CostTicket || me.Ticket->GetCount(row.CostTicket->ItemRef) >= row.CostTicket->Count;
}

int32_t MyAvatarData::GetSkillExpBoost(Blueprint::SkillType skillType) const {
    auto row = RowOfSkill(OwnedSkill(*this, skillType));
    return row ? row->ExpBoostPml : 0;
}

bool MyAvatarData::CanSkillLevelUp(Blueprint::SkillType skillType) const {
    auto skill = OwnedSkill(*this, skillType);
    auto row = RowOfSkill(skill);
    // A row that isn't null implies a skill that isn't null, because RowOfSkill returns null for a
    // missing skill. That is why the skill can be dereferenced without a check of its own.
    return row && CanRaiseSkill(*this, *skill, *row);
}

bool MyAvatarData::CanSkillLevelUp() const {
    // Applies the same test as the overload above to each owned skill, and stops at the first one
    // that passes.
    for (auto& skill : OrEmpty(AvatarSkills))
        for (auto [id, row] : Table<Blueprint::Skill>())
            if (IsRowOfSkill(*row, *skill) && CanRaiseSkill(*this, *skill, *row)) return true;
    return false;
}

// ---- Clothes and collections

static Blueprint::ClothBagType BagTypeFor(int32_t equipmentRefID) {
    // Equipment without a table row is treated like a socket that isn't listed below: both belong
    // to the Body bag.
    auto equipment = Row<Blueprint::Equipment>(equipmentRefID);
    switch (equipment ? equipment->Socket : Blueprint::Socket::Undefined) {
    case Blueprint::Socket::HeadAcc: return Blueprint::ClothBagType::HeadAcc;
    case Blueprint::Socket::BodyAcc: return Blueprint::ClothBagType::BodyAcc;
    default: return Blueprint::ClothBagType::Body;
    }
}

bool MyAvatarData::IsEnableAddClothBag(int32_t itemRef, int32_t itemCount) const {
    auto type = BagTypeFor(itemRef);
    // Both values stay 0 if the player has no bag of this type. Then there is no room, even for a
    // single item.
    int32_t capacity = 0;
    int32_t used = 0;
    for (auto& bag : ClothBagList) {
        if (bag->ClothBagType != type) continue;
        auto row = Row<Blueprint::ClothBag>(bag->ClothBagRef);
        capacity = row ? row->Capacity : 0;
        for (auto& item : OrEmpty(bag->ItemList)) used += item->ItemCount;
    }
    // With a capacity of 20 and 18 items in the bag, 2 more fit and 3 don't. The item counts
    // matter here, not the number of different items.
    return itemCount <= capacity - used;
}

// The count comes from the first bag that lists the item; counts from several bags aren't added
// up.
int32_t MyAvatarData::GetEquipmentCountInClothBag(int32_t equipmentRefID) const {
    for (auto& bag : ClothBagList)
        if (auto found = FindFirst(bag->ItemList, [=](auto& item) { return item.EquipmentRef == equipmentRefID; }))
            return found->ItemCount;
    return 0;
}

int32_t MyAvatarData::GetEquipmentCountInClothCabinet(int32_t equipmentRefID) const {
    auto found = FindFirst(ClothCabinetItemList, [=](auto& item) { return item.EquipmentRef == equipmentRefID; });
    return found ? found->ItemCount : 0;
}

template<class Collection> static bool IsCollectionComplete(const Collection& row, const List<int32_t>& everOwned) {
    // A row can use fewer than its twelve slots. If five hold an item and seven hold 0, owning
    // those five completes the collection.
    constexpr int32_t emptySlot = 0;
    auto items = {row.Item1, row.Item2, row.Item3, row.Item4, row.Item5, row.Item6, row.Item7, row.Item8, row.Item9,
        row.Item10, row.Item11, row.Item12};
    return std::ranges::all_of(items, [&](int32_t item) { return item == emptySlot || ListsId(everOwned, item); });
}

template<class Collection> static bool HasCollectionReward(List<int32_t> rewarded, List<int32_t> everOwned) {
    // Two conditions must hold for the same row: its ID isn't among the rewarded ones, and its
    // items have all been owned at some time. Items that the player has since given away still
    // count, because the list is a record and not the current stock.
    auto waits = [&](auto& row) { return !ListsId(rewarded, row.ID) && IsCollectionComplete(row, everOwned); };
    return bool(FindRow<Collection>(waits));
}

bool MyAvatarData::EnableRewardClothCollection() const {
    // The level is tested first, so the collection table isn't searched for players below it.
    // OrNew lets a missing record be read like an empty one: nothing rewarded, nothing owned.
    return Level >= BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::ClothCollection) &&
           HasCollectionReward<Blueprint::ClothCollection>(
               OrNew(ClothCollection)->RewardedList, OrNew(ClothRecord)->ClothList);
}

bool MyAvatarData::EnableRewardFurnitureCollection() const {
    return Level >= BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::FurnitureCollection) &&
           HasCollectionReward<Blueprint::FurnitureCollection>(
               OrNew(FurnitureCollection)->RewardedList, OrNew(FurnitureRecord)->FurnitureList);
}

// ---- Fishing

int32_t MyAvatarData::GetFishingGrade() const {
    // A player without a fishing record counts as being in the first grade.
    constexpr int32_t beginner = 1;
    return FishingGrade ? FishingGrade->Grade : beginner;
}

// In each grade, the player earns a ticket whenever the total weight of the caught fish (Size) reaches another multiple
// of RewardValue, up to GoalValue.
int32_t MyAvatarData::GetUncollectedFishingGradeRewardTicketCount() const {
    if (!FishingGrade) return 0;
    // Example with RewardValue 100 and GoalValue 500 in both grades: tickets were collected up to
    // size 200 in grade 1, and the player is now in grade 2 with size 250. Grade 1 gives 5 - 2 = 3
    // and grade 2 gives 2 - 0 = 2, so 5 tickets are waiting.
    int32_t tickets = 0;
    for (auto [grade, row] : Table<Blueprint::FishingGrade>()) {
        // RewardGrade and RewardSize mark how far tickets have been collected. Earlier grades are
        // settled, and grades above the current one haven't been reached. A RewardValue of 0 must
        // be skipped because it is a divisor below.
        if (grade < FishingGrade->RewardGrade || grade > FishingGrade->Grade || row->RewardValue <= 0) continue;
        int32_t reached = grade == FishingGrade->Grade ? std::min(FishingGrade->Size, row->GoalValue) : row->GoalValue;
        int32_t collected = grade == FishingGrade->RewardGrade ? FishingGrade->RewardSize : 0;
        // Each size is divided on its own, since tickets are due at fixed multiples. With
        // RewardValue 100, going from 199 to 250 passes 200 and earns one ticket, but dividing the
        // difference of 51 would give none.
        tickets += std::max(0, reached / row->RewardValue - collected / row->RewardValue);
    }
    return tickets;
}

// ---- Guild, shops and events

void MyAvatarData::UpdateGuildStorageHistoryList(Ref<Orvo::GuildStorageHistory> newMsg) {
    auto& lines = GuildStorageHistoryList;
    int32_t limit = GuildData::GetGuildConstantInt(Blueprint::GuildConstantType::GuildStorageHistoryRecordMax);
    // Making room before appending keeps a full list at its limit: with a limit of 50, the 50
    // lines become 49 and then 50 again. The check for an empty list matters if the limit is 0, as
    // there is no first line to erase then.
    if (!lines.empty() && std::ssize(lines) >= limit) lines.erase(lines.begin());
    lines.push_back(newMsg);
}

bool MyAvatarData::IsPaymentEnabled() const {
    auto payment = FindFirst(MarketOptions, [](auto& option) {
        return option.OptionType == Orvo::MarketOptionType::Payment &&
               option.MarketType == Orvo::MarketType::GooglePlayStore;
    });
    // Payments count as enabled if the server sent no payment option for Google Play; only an
    // inactive option turns them off.
    return !payment || payment->Active;
}

Ref<Orvo::SeasonShopEvent> MyAvatarData::FindOpendSeasonEvent() const {
    DateTime now = ServerClock->Now();
    // Both ends are exclusive: at the exact StartAt or EndAt, the event isn't found.
    return FindFirst(SeasonShopEvents, [now](auto& event) { return event.StartAt < now && now < event.EndAt; });
}

bool MyAvatarData::IsSupportedSurvey() const {
    DateTime now = ServerClock->Now();
    return bool(FindFirst(SurveyList, [now](auto& survey) {
        // A margin of one second is kept at both ends, so a survey counts from one second after
        // its start until one second before its end.
        return survey.Type == Blueprint::SurveyType::Feedback && now - survey.StartAt >= Seconds(1) &&
               survey.EndAt - now >= Seconds(1);
    }));
}

// ---- The world event

bool MyAvatarData::IsEnableGlobalEvent() const {
    // The two time checks below rely on this test: it must come first in their conditions, because
    // it ensures that WorldActionEvent isn't null when they read its dates.
    return WorldActionEvent && AvatarWorldActionEvent && Level >= WorldActionEvent->LevelLimit;
}

int32_t MyAvatarData::GetWorldEventLevelLimit() const { return WorldActionEvent ? WorldActionEvent->LevelLimit : 0; }

bool MyAvatarData::IsGlobalEventADMode() const {
    DateTime now = ServerClock->Now();
    return IsEnableGlobalEvent() && WorldActionEvent->ADStartAt < now && now < WorldActionEvent->StartAt;
}

bool MyAvatarData::IsGlobalEventCollectMode() const {
    DateTime now = ServerClock->Now();
    return IsEnableGlobalEvent() && WorldActionEvent->EndAt < now && now < WorldActionEvent->RewardExpireAt;
}

bool MyAvatarData::IsReward() const {
    auto mine = AvatarWorldActionEvent;
    if (!WorldActionEvent || !mine) return false;
    // RewardStep is compared with the step's number, MyScore with its threshold. With steps at
    // 100, 200 and 300, a score of 250 and RewardStep 1, step 2 matches: it has been reached and
    // lies above the last collected one. With RewardStep 2, nothing matches.
    return bool(FindFirst(WorldActionEvent->StepRewardList,
        [&](auto& step) { return step.StepValue <= mine->MyScore && mine->RewardStep < step.Step; }));
}

bool MyAvatarData::IsEnableNotiGloablEventResult() const {
    auto mine = AvatarWorldActionEvent;
    if (!mine) return false;
    // The goal and rank rewards need both the common goal and a contribution of at least 1 by this
    // player. Step rewards need neither, so they are still checked at the end.
    if (WorldActionEventGoalAchieved && mine->MyScore >= 1) {
        if (!mine->RewardGoal) return true;
        if (!mine->RewardRank && DataManager::Instance().GlobalEvent->IsEnableRankingReward()) return true;
    }
    return IsReward();
}

bool MyAvatarData::IsEnableCollectGlobalEventReward() const {
    auto progress = DataManager::Instance().GlobalEvent;
    return AvatarWorldActionEvent && (progress->finalData || progress->IsExpiredGlobalEventData());
}

// ---- The account

bool MyAvatarData::IsParentControlMode() const { return ParentControlMode.Get() != Orvo::ParentControlMode::None; }

bool MyAvatarData::IsParentControlValue(Orvo::ParentControlMode mode) const {
    // Comparing with the whole mode makes this a test for all of its bits, not for any of them. If
    // bit 1 is set and the mode is 3, the masked value is 1 and the result is false.
    return (int32_t(ParentControlMode.Get()) & int32_t(mode)) == int32_t(mode);
}
