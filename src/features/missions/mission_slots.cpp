/*
 * Fills the cells of the mission centre's three lists and handles taps on them. Each UpdateSlot
 * keeps its table row, because the click handlers later read the shortcut or the reward from it.
 * Missions leave collecting to the callback they were given, while invitation gifts send their own
 * request; both depend on the request lock of the widget around them. Missions and guide entries
 * share the code for shortcuts and level locks.
 */
#include "features/missions/mission_slots.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/achievement.h"
#include "protocol/constant.h"
#include "protocol/factory.h"
#include "protocol/friend.h"
#include "protocol/list_search.h"
#include "protocol/mail.h"
#include "protocol/table.h"
#include "requests/social/facebook_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(MissionDailySlot, Component, (), (OnClickReward, OnClickShortCut))
COMPONENT(MissionFBSlot, Component, (), (OnClickSlot))
COMPONENT(MissionMoneySlot, Component, (), (OnClickShortCut))

template<class Row> static void FollowShortCut(const Row& row, Ptr<SceneObject> cell) {
    using enum Blueprint::QuestShortCutType;
    // The position is read first, because ChangeToBasicState may close the screen that the cell
    // belongs to.
    Vec2 place = GUIUtil::UIWorldToUIScreenPoint(cell->WorldPosition());
    // Only the first shortcut decides whether the current screen stays open, even if a later one
    // is followed in the end.
    bool staysHere = row.ShortCut1 == MissionInviteFriends || row.ShortCut1 == DailyMission;
    if (!staysHere) UIManager::Instance().ChangeToBasicState();
    ShortCutHelper::DoFirstPossibleShortCut({row.ShortCut1, row.ShortCut2, row.ShortCut3}, row.AlertMessage, place);
}

static void ShowLevelLock(Ptr<SceneObject> lock, Ptr<TextLabel> label, int level) {
    // The limit itself is enough: at level 8, an entry with limit 8 is open and one with limit 9
    // is locked.
    lock->SetActive(DataManager::Instance().MyAvatar->Level < level);
    label->text = StringUtil::GetLevel(level);
}

// ---- a mission

void MissionDailySlot::UpdateSlot(Ref<Blueprint::DailyMissionLine> row, Action<> onCollect) {
    missionRef = row;
    collect = std::move(onCollect);
    auto lines = DataManager::Instance().MyAvatar->DailyMission->LineList;
    auto line = FindBy(lines, &Orvo::DailyMissionLine::DailyMissionLineRef, row->ID);
    if (!line) return;
    icon->texture = ResourceHelper::GetMissionCenterTexture("Daily" + Name(row->Action));
    title->text = L10N(row)->Title;
    desc->text = L10N(row)->Desc;

    bool isCollected = line->LineState == Orvo::DailyMissionLineState::Closed;
    bool isReached = line->LineValue >= row->GoalValue;
    // The value is capped at the goal, so 7 of 5 is shown as "5 / 5".
    progress->text = Format("{0} / {1}", std::min(line->LineValue, row->GoalValue), row->GoalValue);
    progress->SetActive(!isCollected);
    // Exactly one of the button, the shortcut and the stamp is shown, since being collected
    // overrules having reached the goal. The level plays no part here; the lock is set separately.
    collectButton->object->SetActive(!isCollected && isReached);
    shortCut->SetActive(!isCollected && !isReached);
    checked->SetActive(isCollected);
    ShowLevelLock(lock, level, row->LevLimit);

    rewards->SetItems(TItems()
            .Add(TItem::Coins(row->Coin))
            .Add(TItem::Crystals(row->Crystal))
            .Add(TItem::Hearts(row->Heart))
            .Add({TItemType::Exp, 0, row->Exp})
            .Add(TItemType::Ticket, row->Ticket));
    point->SetActive(row->Point > 0);
    points->text = ToNumberString(row->Point);
}

void MissionDailySlot::Update() {
    Component::Update();
    // The lock belongs to the whole widget, and a request from another cell can take it at any
    // time, so the button checks it in each update.
    collectButton->enableButton = !WidgetBase::RequestLockOf(object)->IsLocked(); // only one reward at a time
}

void MissionDailySlot::OnClickShortCut() { FollowShortCut(*missionRef, object); }

// ---- an invitation

// Shows an invitation's gift, which the player can only collect after the gifts before it.
void MissionFBSlot::UpdateSlot(Ref<Blueprint::FacebookInvitationReward> row, int index) {
    using enum StateMarks::State;
    invitationRef = row;
    auto mine = DataManager::Instance().MyAvatar->FacebookInvitation;
    // The index starts at 0, so a count must be greater than it: 4 invitations earn the gifts 0 to
    // 3, and 1 collected gift is gift 0.
    bool isEarned = mine->InvitationCount > index, isCollected = mine->RewardCollectCount > index;
    // Only the gift right after the collected ones qualifies, which keeps the order. With 1
    // collected, that is index 1; index 2 has to wait even if it's earned.
    isRewardable = isEarned && mine->RewardCollectCount == index;
    title->text = StringUtil::GetUIString("MissionCenter_Invite_Count", std::to_string(index + 1));
    auto gifts = TItems()
                     .Add(TItem::Coins(row->Coin))
                     .Add(TItem::Crystals(row->Crystal))
                     .Add(TItem::Hearts(row->Heart))
                     .Add(TItemType::Stuff, row->Stuff)
                     .Add(TItemType::Ticket, row->Ticket);
    // The slot has room for one item, so the first in the order above is shown, or an empty item
    // if the row gives nothing.
    gift->SetItem(gifts.empty() ? TItem() : gifts.front());
    // Plain means that the gift is earned but an earlier one must be collected first.
    state->Set(isCollected ? Done : isRewardable ? Ready : isEarned ? Plain : Locked);
}

void MissionFBSlot::OnClickSlot() {
    auto requests = WidgetBase::RequestLockOf(object);
    // The lock is tried last, so that a tap on a gift that isn't ready never takes it and blocks
    // the other requests.
    if (!isRewardable || !requests->TryLock()) return;
    // A gift without goods, or with goods that aren't in the table, is sent with the type
    // Undefined.
    auto goods = invitationRef->Stuff ? Row<Blueprint::Stuff>(invitationRef->Stuff->ItemRef) : nullptr;
    NetworkHelper::SendFacebookInvitationRewardCollect(invitationRef->ID,
        GUIUtil::UIWorldToUIScreenPoint(object->WorldPosition()), goods ? goods->Type : Blueprint::StuffType::Undefined)
        ->Unlock(requests);
}

// ---- an entry of the guide

void MissionMoneySlot::UpdateSlot(Ref<Blueprint::ContentShortCut> row) {
    contentRef = row;
    icon->texture = ResourceHelper::GetMissionCenterTexture(row->Name);
    title->text = L10N(row)->Title;
    desc->text = L10N(row)->Desc;
    ShowLevelLock(lock, level, row->LevLimit);
}

void MissionMoneySlot::OnClickShortCut() { FollowShortCut(*contentRef, object); }
