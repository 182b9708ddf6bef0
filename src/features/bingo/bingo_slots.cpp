/*
 * Draws the boxes and reward lines of the bingo card and the tooltip that opens from a box. The
 * slots hold no rules of their own: each keeps the box or line it was last given, shows its state,
 * and passes taps to the callback it received with it. The tooltip shows one box's mission and
 * progress, then either runs the collect callback or leads the player to where the mission is
 * done. Both kinds of slot share one pulse effect and one mapping from box state to mark.
 */
#include "features/bingo/bingo_slots.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/controls.h"
#include "protocol/event.h"
#include "protocol/table.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(BingoSlot, Component)
COMPONENT(BingoLineSlot, Component)
COMPONENT(BingoTooltipWidget, Tooltip, (), (OnClickCollect, OnClickShortCut))

using Orvo::BingoBoxState;

// Closed means that the goal is reached but the reward is still waiting, so it's the state marked
// Ready. Any state other than Rewarded and Closed is Plain.
static StateMarks::State MarkOf(BingoBoxState state) {
    using enum StateMarks::State;
    return state == BingoBoxState::Rewarded ? Done : state == BingoBoxState::Closed ? Ready : Plain;
}

// Returns the last table row with the same action as the box, or null if there is none.
static Ref<Blueprint::BingoMission> MissionOf(const Orvo::BingoBox& box) {
    Ref<Blueprint::BingoMission> mission;
    for (auto [no, row] : Table<Blueprint::BingoMission>())
        if (row->Action == box.Action) mission = row;
    return mission;
}

// Makes the object pulse. Returns the ID of the new tween, which replaces the tween `last`. The object's other tweens
// continue, because its button may be changing colour.
static int Pulse(Ptr<SceneObject> object, int last, int times) {
    constexpr float Grown = 1.1f, HalfBeat = 0.15f;
    // The old tween has to stop before the scale is reset, or it would go on writing its own
    // scale. The reset keeps an interrupted pulse from leaving the object enlarged, so repeated
    // pulses don't add up.
    Tween::Cancel(last);
    object->scale = {1, 1, 1};
    // A pulse is two half beats, one to grow and one to shrink, so the object ends at its normal
    // size. Two pulses make 4 half beats of 0.15 seconds, 0.6 seconds in all.
    return Tween::Scale(object, {Grown, Grown, 1}, HalfBeat).PingPong(2 * times);
}

// ---- a box

void BingoSlot::UpdateSlot(Ref<Orvo::BingoBox> box, Action<> onClickSlot) {
    bingoBox = box;
    // Cells are reused, so this undoes what SetBreakTimeSlot may have left: the break view shown
    // and the icon hidden.
    breakView->SetActive(false);
    icon->SetActive(true);
    icon->texture = ResourceHelper::GetBingoIconTexture(Name(box->Action) + "_On");
    state->Set(MarkOf(box->BoxState));
    giftBox->SetActive(box->BoxState == BingoBoxState::Closed);
    Get<PushButton>()->onClick = std::move(onClickSlot);
}

// Clears the box as well as the view, so Box() returns null from here until the next UpdateSlot.
// The tap handler goes too, since it would otherwise open a tooltip without a box.
void BingoSlot::SetBreakTimeSlot() {
    bingoBox = nullptr;
    breakView->SetActive(true);
    icon->SetActive(false);
    giftBox->SetActive(false);
    state->Set(StateMarks::State::Plain);
    Get<PushButton>()->onClick = nullptr;
}

void BingoSlot::PlayEffect() { pulse = Pulse(object, pulse, 2); }

// ---- a line

void BingoLineSlot::UpdateSlot(
    Ref<Orvo::BingoLine> line, const std::array<int, 3>& itsBoxes, Action<> onClickRewardSlot) {
    constexpr int OnTheLine = 0xA67EDC, BesideIt = 0xE6D5B4;
    bingoLine = line;
    // The children of `boxes` stand for boxes 1 to 9 in order. For the diagonal {1, 5, 9}, the
    // first, fifth and ninth child get the line's colour and the other six the paler one.
    for (int no = 1; auto& box : boxes->Children())
        box->Get<SpriteView>()->color = Color::Of(std::ranges::count(itsBoxes, no++) > 0 ? OnTheLine : BesideIt);
    lineText->text = StringUtil::GetUIString("Bingo_Complete", std::to_string(line->LineNo));
    // Reward() reads `bingoLine`, so the line must have been stored by now.
    reward->SetItem(Reward());
    state->Set(MarkOf(line->LineState));
    Get<PushButton>()->onClick = std::move(onClickRewardSlot);
}

// RewardCountOrID is an amount for coins, crystals and hearts, but an item ID for Stuff and
// Ticket, which always give one piece. So 200 with Coin is 200 coins, while with Stuff it's one
// item with ID 200. An unlisted type gives an empty item.
TItem BingoLineSlot::Reward() const {
    int countOrID = bingoLine->RewardCountOrID;
    switch (bingoLine->RewardType) {
    case Blueprint::BingoLineRewardType::Coin: return TItem::Coins(countOrID);
    case Blueprint::BingoLineRewardType::Crystal: return TItem::Crystals(countOrID);
    case Blueprint::BingoLineRewardType::Heart: return TItem::Hearts(countOrID);
    case Blueprint::BingoLineRewardType::Stuff: return {TItemType::Stuff, countOrID, 1};
    case Blueprint::BingoLineRewardType::Ticket: return {TItemType::Ticket, countOrID, 1};
    default: return {};
    }
}

void BingoLineSlot::PlayEffect() { pulse = Pulse(object, pulse, 1); }

// ---- the tooltip of a box

void BingoTooltipWidget::OnSetupView() {
    UseBackscreen([SELF] { Hide(); }, /*dimBackground=*/false);
}

void BingoTooltipWidget::UpdateView(Ref<Orvo::BingoBox> box, Ptr<SceneObject> slot, Action<> onCollect) {
    selectBox = box;
    collectHandler = std::move(onCollect);
    // This comes last because OnUpdateView dereferences `selectBox`.
    FillFor(slot);
}

void BingoTooltipWidget::OnUpdateView() {
    if (!HasTargetOrHide()) return;
    auto row = MissionOf(*selectBox);
    mission->text = row ? L10N(row)->ExtName : "";
    progress->text = std::to_string(selectBox->Value) + " / " + std::to_string(selectBox->GoalValue);
    coins->text = ToNumberString(selectBox->RewardCoin);
    exp->text = ToNumberString(selectBox->RewardExp);
    // Just one of the two buttons shows: collect for a Closed box, the shortcut for a box in any
    // other state.
    bool isReached = selectBox->BoxState == BingoBoxState::Closed;
    collect->SetActive(isReached);
    shortCut->SetActive(!isReached);
    PlaceBesideTarget(frame);
}

void BingoTooltipWidget::OnClickCollect() {
    Call(collectHandler);
    Hide();
}

void BingoTooltipWidget::OnClickShortCut() {
    auto row = MissionOf(*selectBox);
    if (!row) return;
    // The position is read while the tooltip is still in place, before it's hidden and the screen
    // changes.
    Vec2 place = GUIUtil::UIWorldToUIScreenPoint(object->WorldPosition());
    Hide();
    UIManager::Instance().ChangeToBasicState();
    ShortCutHelper::DoFirstPossibleShortCut({row->ShortCut1, row->ShortCut2, row->ShortCut3}, row->AlertMessage, place);
}
