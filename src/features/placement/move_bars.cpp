/*
 * Sets up the bars of buttons for placing objects and passes their clicks on. SetPlaceModeTarget
 * chooses the visible buttons for a target and its options, then EnableOKButton chooses between
 * the two OK buttons and fits the background to the result. Most clicks go through Forward to the
 * UI's current state, which does the actual work.
 */
#include "features/placement/move_bars.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"
#include "state/town/moving_prop_data.h"
#include "state/town/town_data.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "ui/states/placement/ui_state_place_outdoor_select.h"

COMPONENT(MoveBar, PopupBaseTooltip, (), (OnClickPlace, OnClickCancel, OnClickRotate, OnClickRetrieval))
COMPONENT(MoveOutdoorWidget, MoveBar, (), (OnClickRetrievalAll, OnClickRemove, OnClickMoving, OnClickMovingOff))
COMPONENT(MoveIndoorWidget, MoveBar, (),
    (OnClickRetrievalAll, OnClickMoveUp, OnClickMoveDown, OnClickFillLinoleum, OnClickFillWallPaper))

void MoveBar::EnableOKButton(bool enable, bool isOffered) {
    // At most one of the two shows: the pressable button if placing is possible, its disabled twin
    // if not. With nothing on offer, both are hidden.
    placeButton->SetActive(isOffered && enable);
    placeOffButton->SetActive(isOffered && !enable);
    for (auto& button : buttonGrid->object->GetAllInChildren<PushButton>()) // in a tutorial, only OK can be pressed
        if (button->object != placeButton) button->SetEnabled(!UIManager::Instance().IsTutorialMode());
    // The grid is laid out before its cells are counted, since the buttons switched on or off
    // above change the number.
    buttonGrid->Reposition();
    int buttons = int(buttonGrid->Cells().size());
    bgSprite->SetActive(buttons > 0);
    // One or two buttons get a width of 300 and three get 500. From four on, the width is one cell
    // more than the buttons need: 5 buttons with cells 120 wide give 120 * 6 = 720.
    bgSprite->size.x = float(buttons <= 2 ? 300 : buttons == 3 ? 500 : int(buttonGrid->cell.x) * (buttons + 1));
}

// Sets the text of the cancel button. The button stops placing the current object, but keeps those already placed.
void MoveBar::SetCancelText(bool isWaiting, bool hasPlaced) {
    // Waiting takes precedence: a bar that is waiting says "Move_Done" even if something has been
    // placed already.
    cancelText->text = StringUtil::GetUIString(isWaiting ? "Move_Done" : hasPlaced ? "Move_Stop" : "Move_Cancel");
}

// The template's body is in this source file, so calls to it belong here too; another source file
// couldn't instantiate it.
template<class State> void MoveBar::Forward(Afterwards afterwards, void (State::*operation)()) {
    if (!IsExpanded()) return;
    // Shrinking comes before the check of the state's type, so such a click closes the bar even if
    // the current state can't carry out the operation.
    if (afterwards == Shrinks) Shrink();
    if (auto state = As<State>(UIManager::Instance().GetUIStateBase())) ((*state).*operation)();
}

void MoveBar::OnClickPlace() { Forward(Shrinks, &UIStatePlaceBase::OkPlace); }
void MoveBar::OnClickCancel() { Forward(Shrinks, &UIStatePlaceBase::CancelPlace); }
void MoveBar::OnClickRotate() { Forward(StayOpen, &UIStatePlaceBase::UpdateDir); }
void MoveBar::OnClickRetrieval() { Forward(Shrinks, &UIStatePlaceBase::RetrievalProp); }

// ---- outdoors

void MoveOutdoorWidget::SetPlaceModeTarget(InstanceID targetInstance, MoveOutdoorOptions options) {
    auto& data = DataManager::Instance();
    // Stays null for a new object, which hides the buttons for storing, removing and moving below,
    // as these need something that already stands.
    auto standing = targetInstance.No != 0 ? PlaceableKind::Of(targetInstance.Type) : nullptr;
    roateButton->SetActive(options.rotate);
    retrievalButton->SetActive(standing && standing->CanStore(targetInstance.No));
    retrievalAllButton->SetActive(options.isRemoveAll);
    removeButton->SetActive(standing && !standing->RemovalTextPrefix().empty());

    // Moving to another area needs a second opened town as the destination.
    bool movable = standing && standing->traits.canChangeArea && data.Town->OpenedTownRefs.size() >= 2;
    bool marked = movable && data.GameSession->MovingProps->FindMovingPropInfo(targetInstance);
    // At most one of this pair is visible: the first offers to mark the object for moving, the
    // second to take the mark back. Both are hidden if it can't be moved.
    movingButton->SetActive(movable && !marked);
    movingOffButton->SetActive(marked);

    placeButton->Get<TDoubleClickButton>()->SetEnabled(options.isPriceCrystal);
    // A price of 0 hides the tag, so free placing shows no price.
    priceTag->SetActive(options.price.count > 0);
    price->Set(options.price);
    SetCancelText(options.isWaiting, options.hasPlaced);
    // This label sits on the disabled OK button, so it is seen only when EnableOKButton is called
    // with enable false.
    obstacleText->text = StringUtil::GetUIString(options.obstacleText);
}

void MoveOutdoorWidget::OnClickRetrievalAll() { Forward(Shrinks, &UIStatePlaceOutdoorSelect::RetrievalPropsByID); }
void MoveOutdoorWidget::OnClickRemove() { Forward(Shrinks, &UIStatePlaceOutdoorSelect::RemoveRanchOrFactoryOrFarm); }

// Unlike the clicks that use Forward, this keeps the bar open. One button replaces the other, so
// the number of visible buttons stays the same and the background needs no new width.
void MoveOutdoorWidget::SetMarkedForMoving(bool marked) {
    movingButton->SetActive(!marked);
    movingOffButton->SetActive(marked);
    buttonGrid->Reposition();
    if (auto state = As<UIStatePlaceOutdoorSelect>(UIManager::Instance().GetUIStateBase()))
        state->SelectMovingProp(marked);
}

// ---- indoors

void MoveIndoorWidget::SetPlaceModeTarget(int64_t targetId, MoveIndoorOptions options) {
    bool isCovering = options.isLinoleum || options.isWallPaper || options.isPartition;
    roateButton->SetActive(options.rotate);
    moveUpButton->SetActive(options.hangalbe);
    moveDownButton->SetActive(options.hangalbe);
    // Filling is offered outside place mode and storing all coverings inside it, so a fill button
    // and the store-all button are never visible together.
    fillLinoleumButton->SetActive(options.isLinoleum && !options.isPlaceMode);
    fillWallPaperButton->SetActive(options.isWallPaper && !options.isPlaceMode);
    retrievalButton->SetActive(targetId != 0 && !options.isStackObj);
    retrievalAllButton->SetActive(options.isPlaceMode && isCovering);
    SetCancelText(options.isWaiting, options.hasPlaced);
}

void MoveIndoorWidget::OnClickRetrievalAll() { Forward(Shrinks, &UIStatePlaceBase::RetrievalAllProp); }
void MoveIndoorWidget::OnClickMoveUp() { Forward(StayOpen, &UIStatePlaceBase::MoveUp); }
void MoveIndoorWidget::OnClickMoveDown() { Forward(StayOpen, &UIStatePlaceBase::MoveDown); }
void MoveIndoorWidget::OnClickFillLinoleum() { Forward(Shrinks, &UIStatePlaceBase::FillLinoleum); }
void MoveIndoorWidget::OnClickFillWallPaper() { Forward(Shrinks, &UIStatePlaceBase::FillWallPaper); }
