/*
 * Runs the bingo screen: it copies the shared card data into nine box slots and eight line slots,
 * and sends the requests that collect rewards. A tap on a box opens the tooltip, whose collect
 * button calls back into this widget, while a tap on a line collects directly. Both requests take
 * the same lock on the card, so only one can be under way, and the wait panel is bound to that
 * lock. The number of the collected box is kept until CheckCompleteLine uses it to find the lines
 * it completed.
 */
#include "features/bingo/bingo_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/bingo/bingo_slots.h"
#include "net/net_message_context.h"
#include "protocol/event.h"
#include "protocol/list_search.h"
#include "requests/events/bingo_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/bingo_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include <array>

COMPONENT(BingoWidget, PopupBaseType1)

using Orvo::BingoBoxState;

// The boxes of lines 1 to 8: rows, columns, diagonals.
static constexpr std::array<std::array<int, 3>, 8> BoxesOfLine{
    {{1, 2, 3}, {4, 5, 6}, {7, 8, 9}, {1, 4, 7}, {2, 5, 8}, {3, 6, 9}, {1, 5, 9}, {3, 5, 7}}};

static BingoData& Card() { return *DataManager::Instance().MyAvatar->Bingo; }

void BingoWidget::OnSetupView() { waitPanel->Bind(Card().Lock.AsStream()); }

void BingoWidget::OnBeginShrink() { WidgetManager::Instance().Hide(BingoTooltipWidget::Id); }

void BingoWidget::OnUpdateState() {
    TimeSpan left = Card().ExpireAt.Get() - ServerClock->Now();
    // Once the card has expired the label is empty rather than showing a negative time.
    timeText->text = left.ticks < 0 ? "" : StringUtil::GetFullTimeSpanString(left);
}

void BingoWidget::UpdateView() {
    UpdateSlots();
    UpdateRewardSlots();
    OnUpdateState();
}

// ---- boxes

void BingoWidget::UpdateSlots() {
    // An empty list also counts as done, so without any boxes every cell shows the break view.
    bool isDone = std::ranges::all_of(Card().Boxes, [](auto& box) { return box->BoxState == BingoBoxState::Rewarded; });
    for (int16_t no = 1; auto& cell : boxes->Children()) {
        auto slot = cell->Get<BingoSlot>();
        // Boxes are found by number, not by their place in the list, so the list may be in any
        // order. A cell whose number is missing shows the break view.
        auto box = FindBy(Card().Boxes, &Orvo::BingoBox::BoxNo, no++);
        if (isDone || !box)
            slot->SetBreakTimeSlot();
        else
            slot->UpdateSlot(box, [SELF, slot] { OnClickSlot(slot); });
    }
}

void BingoWidget::OnClickSlot(Ptr<BingoSlot> slot) {
    if (slot->Box()->BoxState == BingoBoxState::Rewarded) return;
    WidgetManager::Instance().Show<BingoTooltipWidget>()->UpdateView(
        slot->Box(), slot->object, [SELF, slot] { CollectBoxReward(slot); });
}

void BingoWidget::CollectBoxReward(Ptr<BingoSlot> slot) {
    Ref<BingoData> card = DataManager::Instance().MyAvatar->Bingo;
    // The tooltip may call this some time after the tap, when the popup is no longer expanded or
    // the slot has lost its box. TryLock is tested last, so that an early return can't leave the
    // card locked.
    if (!IsExpanded() || !slot->Box() || !card->TryLock()) return;
    auto box = slot->Box();
    collectedBoxNo = box->BoxNo;
    NetworkHelper::SendBingoBoxCollect(
        box->BoxNo, box->Action, box->GoalValue, GUIUtil::UIWorldToUIScreenPoint(slot->object->WorldPosition()))
        ->Unlock(card);
}

// ---- lines

void BingoWidget::UpdateRewardSlots() {
    auto isOpen = [](auto& line) { return line->LineState != BingoBoxState::Rewarded; };
    bool hasLines = std::ranges::any_of(Card().Lines, isOpen);
    normalView->SetActive(hasLines);
    breakView->SetActive(!hasLines);
    // This sorts the stored list itself, so that cell 0 shows the line with the lowest number. The
    // click handlers keep only a cell index and look up the line when tapped.
    std::ranges::sort(Card().Lines, {}, [](auto& line) { return line->LineNo; });
    lines->Fill(Card().Lines, [this, index = size_t(0)](Ptr<SceneObject> cell, auto& line) mutable {
        // LineNo must be from 1 to 8; `at` throws for anything else, including 0, which wraps to a
        // huge index.
        auto& itsBoxes = BoxesOfLine.at(size_t(line->LineNo - 1));
        cell->Get<BingoLineSlot>()->UpdateSlot(line, itsBoxes, [SELF, index] { CollectLineReward(index); });
        ++index;
    });
}

void BingoWidget::CollectLineReward(size_t index) {
    Ref<BingoData> card = DataManager::Instance().MyAvatar->Bingo;
    auto slot = lines->Cell(index)->Get<BingoLineSlot>();
    if (slot->Line()->LineState != BingoBoxState::Closed || !card->TryLock()) return;
    slot->PlayEffect();
    NetworkHelper::SendBingoLineCollect(
        slot->Line()->LineNo, GUIUtil::UIWorldToUIScreenPoint(slot->object->WorldPosition()))
        ->Unlock(card);
}

// Counts only boxes whose reward has been collected: a box that has reached its goal but is still
// Closed leaves the line incomplete.
static bool IsComplete(int lineNo) {
    return std::ranges::all_of(BoxesOfLine[size_t(lineNo - 1)], [](int no) {
        auto box = FindBy(Card().Boxes, &Orvo::BingoBox::BoxNo, int16_t(no));
        return box && box->BoxState == BingoBoxState::Rewarded;
    });
}

void BingoWidget::CheckCompleteLine(int lineNo) {
    // Taking the number and setting it to 0 in one step makes the effect play once per collected
    // box. With 0, no box has been collected since the last check.
    int collected = std::exchange(collectedBoxNo, 0);
    if (collected == 0) return;
    bool hasCompleted = false;
    for (int line = 1; line <= int(BoxesOfLine.size()); ++line) {
        auto& ofLine = BoxesOfLine[size_t(line - 1)];
        if (std::ranges::find(ofLine, collected) == ofLine.end() || !IsComplete(line)) continue;
        hasCompleted = true;
        for (int no : ofLine) boxes->Children()[size_t(no - 1)]->Get<BingoSlot>()->PlayEffect();
    }
    auto changed = FindBy(Card().Lines, &Orvo::BingoLine::LineNo, int16_t(lineNo));
    for (size_t index = 0; hasCompleted && index < lines->Count(); ++index)
        if (auto slot = lines->Cell(index)->Get<BingoLineSlot>(); slot->Line() == changed) slot->PlayEffect();
}
