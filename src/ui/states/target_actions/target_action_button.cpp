/*
 * Fills a menu button from its action and keeps it up to date. UpdateView sets the icon, badges
 * and price, while ShowState derives the drag, the lock signs and the countdown from the action's
 * present state. The two lemur game buttons also get a component that follows the town's game and,
 * for the host, writes the locked or active state back into the same action.
 */
#include "ui/states/target_actions/target_action_button.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "foundation/log/log_channels.h"
#include "foundation/text/format.h"
#include "foundation/widget_kit_extensions.h"
#include "protocol/achievement.h"
#include "protocol/farm.h"
#include "protocol/lookup.h"
#include "protocol/text.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action_widget.h"
#include "world/objects/identity.h"

COMPONENT(TargetActionButton, ActionButtonBase, (), (OnClickButton, OnTargetActionPress))
COMPONENT(TargetActionButtonAddinForLemurGame, Component)

static bool IsRewardWaitingBehind(ActionButtonID id) {
    auto me = DataManager::Instance().MyAvatar;
    switch (id) {
    case ActionButtonID::Achievement:
        // An achievement in the state Closed is the one that counts as a waiting reward.
        return bool(
            FindFirst(me->Achievements, [](auto& reached) { return reached.State == Orvo::AchievementState::Closed; }));
    case ActionButtonID::ClothCategory: return me->EnableRewardClothCollection();
    case ActionButtonID::FurnitureCategory: return me->EnableRewardFurnitureCollection();
    default: return false;
    }
}

static bool HasBadGrade() {
    int limit = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::PenaltyBadGradePoint);
    // Reaching the limit is enough: with a limit of 10, 10 points already count as a bad grade.
    return DataManager::Instance().MyAvatar->PenaltyPoint >= limit;
}

void TargetActionButton::UpdateView(Ref<ITargetAction> shown, Ref<Blueprint::TargetAction> targetActionRef) {
    // Must come first, because the steps below read the action from this member.
    action = std::move(shown);
    ActionButtonID id = action->ButtonID();
    SetupDrag();
    icon->texture = targetActionRef ? ResourceHelper::GetActionButtonTexture(targetActionRef->Name) : nullptr;
    if (!targetActionRef) DCon::LogError("The table TargetAction has no row for the button {0}", Name(id));
    penalty->SetActive(id == ActionButtonID::AvatarChat && HasBadGrade());
    dot->SetActive(IsRewardWaitingBehind(id));
    UpdateState();
    UpdateMoney();
    // UpdateView can run again on the same button, so the component is only added if it isn't
    // there yet; a second one would subscribe twice.
    if (id == ActionButtonID::LemurGameStart || id == ActionButtonID::LemurGameJoin)
        GetOrAdd<TargetActionButtonAddinForLemurGame>();
}

void TargetActionButton::ShowState() {
    using enum ActionInactiveReason;
    drag->SetEnabled(CanBeDragged()); // the action may have been locked or unlocked
    // An action that is locked with only a text has the reason None and shows neither of these
    // signs.
    locked->SetActive(IsLockedFor(NotEnoughLevel) || IsLockedFor(NotYet));
    comingSoon->SetActive(IsLockedFor(ComingSoon));
    if (IsLockedFor(NotYet)) UpdateCountdown();
}

// When the countdown ends, selects the object again, so that the button is unlocked without another tap.
void TargetActionButton::UpdateCountdown() {
    // Past the end the difference is negative, so it is raised to zero for the label and the check
    // below.
    TimeSpan left = std::max(action->ExpireTime() - ServerClock->Now(), TimeSpan());
    lockText->text = StringUtil::GetShortTimeSpanString(left);
    // Both flags differ in the right way only once, when the time runs out: one second left stores
    // true, and the next update with zero left reads true and stores false. If the time was
    // already over at the first update, nothing is selected again.
    bool wasCountingDown = std::exchange(isCountingDown, left > TimeSpan());
    // The object is selected again only while its menu is open; otherwise the end of a countdown
    // would bring back a menu that the player has closed.
    auto menu = object->GetInParents<TargetActionWidget>();
    if (wasCountingDown && !isCountingDown && menu && menu->IsExpanded() && menu->Target())
        UIManager::Instance().SelectTarget(menu->Target());
}

// Shows the action's price. Only planting a new tree has one.
void TargetActionButton::UpdateMoney() {
    auto thing = action->ButtonID() == ActionButtonID::TreePlant ? action->Context()->identity() : nullptr;
    auto tree = thing ? Row<Blueprint::Tree>(thing->refID) : nullptr;
    money->SetActive(bool(tree));
    if (!tree) return;
    // Crystals take precedence: a tree with 5 crystals and a price of 100 coins is shown for 5
    // crystals.
    bool costsCrystals = tree->Crystal > 0;
    price->Set(costsCrystals ? TItem::Crystals(tree->Crystal) : TItem::Coins(tree->Price));
    if (costsCrystals) GetOrAdd<TDoubleClickButton>();
}

void TargetActionButton::OnClickButton() { OnTap(); }

void TargetActionButton::OnTargetActionPress() { WidgetManager::Instance().Hide(TooltipMessage::Id); }

// ---- the lemur game

void TargetActionButtonAddinForLemurGame::Start() {
    auto& data = DataManager::Instance();
    auto game = data.Town->LemurGame;
    headInfo->SetActive(true);
    game->JoinedCount.Subscribe(this, [this](int) { UpdateInfo(); });
    game->State.Subscribe(this, [this](LemurGameState state) {
        bool isClosed = state == LemurGameState::Idle || state == LemurGameState::Ready;
        // A button that is no longer shown must not deselect what the player has selected since.
        if (isClosed && object->Active()) UIManager::Instance().DeselectObject();
    });
}

void TargetActionButtonAddinForLemurGame::UpdateInfo() {
    bool isHost = DataManager::Instance().IsInMyTown();
    auto game = DataManager::Instance().Town->LemurGame;
    // The host sees how many are needed to start, visitors how many fit in. With 3 joined, a
    // minimum of 4 and a maximum of 10, the host reads 3/4 and a visitor 3/10.
    label->text = Format("{0}/{1}", game->JoinedCount.Get(), isHost ? game->MinJoinCount() : game->MaxJoinCount());
    SetFulfilled(label, isHost ? game->CanStart() : game->CanJoin());
    enough->SetActive(isHost && game->CanStart());
    // Only the host's action is changed here; a visitor's keeps the state that it got from the
    // tap.
    if (isHost) UpdateButtonEnable(game->CanStart());
}

void TargetActionButtonAddinForLemurGame::UpdateButtonEnable(bool enable) {
    // The setters belong to TargetActionBase and not to the interface, so an action of another
    // kind is left alone.
    auto action = As<TargetActionBase>(Get<TargetActionButton>()->action);
    if (!action) return;
    if (enable)
        action->SetActionActive();
    else
        action->SetActionInactive("Action_TooFewPlayers");
}
