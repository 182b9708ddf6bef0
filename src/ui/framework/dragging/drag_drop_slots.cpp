#include "ui/framework/dragging/drag_drop_slots.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_touches.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/screen_messages.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(DragDropDwellerActionSlot, TDragDropItem)
COMPONENT(DragDropDwellerOrderSlot, TDragDropItem)
COMPONENT(DragDropRandomBoxSlot, TDragDropItem)
COMPONENT(DragDropFactorySlot, TDragDropItem)
COMPONENT(DragDropFactoryProductSlot, TDragDropItem, (productID))
COMPONENT(DragDropPuzzleItemSlot, TDragDropItem)
COMPONENT(DragDropCabinetSlot, TDragDropItem)
COMPONENT(DragDropClothBagSlot, TDragDropItem)

static constexpr char FactoryScreen[] = "Factory Widget";
static constexpr char PuzzleScreen[] = "Puzzle Widget";
static constexpr char ClosetScreen[] = "Closet Cabinet Widget";

void DragDropSlot::OnBegin() { UIManager::Instance().ItemDragStart(); }

void DragDropSlot::OnMove(Vec2 delta) {
    TDragDropItem::OnMove(delta);
    UIManager::Instance().ItemDragMove(object);
}

void DragDropSlot::OnEnd() {
    UIManager::Instance().ItemDragRelease();
    if (orginObject) orginObject->SetActive(true);
}

// ---- dropped by the way that they have gone

bool DragDropFlickSlot::IsFarEnough() const {
    // In a high window screens are no higher.
    float way = float(GUIUtil::STANDARD_SCREEN_HEIGHT / rule.partsOfHeight);
    return orginObject && (way < 0 ? deltaY < way : deltaY > way);
}

void DragDropFlickSlot::OnBegin() {
    DragDropSlot::OnBegin();
    object->SendRequired("SwitchToDragView");
    TellScreen(rule.screen, rule.onStart);
    TellScreen(rule.screen, rule.hidePossible);
}

void DragDropFlickSlot::OnMove(Vec2 delta) {
    DragDropSlot::OnMove(delta);
    deltaY += delta.y;
    if (IsFarEnough())
        TellScreen(rule.screen, rule.showPossible, orginObject);
    else
        TellScreen(rule.screen, rule.hidePossible);
}

void DragDropFlickSlot::OnEnd() {
    DragDropSlot::OnEnd();
    TellScreen(rule.screen, rule.onRelease);
    TellScreen(rule.screen, rule.hidePossible);
}

void DragDropFlickSlot::OnDrop(Ptr<SceneObject>) {
    if (IsFarEnough()) TellScreen(rule.screen, rule.drop, orginObject);
}

DragDropDwellerActionSlot::DragDropDwellerActionSlot()
    : DragDropFlickSlot({
          .screen = "Dweller Widget",
          .partsOfHeight = -8,
          .onStart = "OnDragStartActionSlot",
          .showPossible = "ShowPossibleActionSlot",
          .hidePossible = "HidePossibleActionSlot",
          .onRelease = "OnDragReleaseActionSlot",
          .drop = "RunDwellerActionSlot",
      }) {}

void DragDropDwellerActionSlot::OnBegin() {
    orginObject->SendRequired("SwitchToDragHideFace", true);
    DragDropFlickSlot::OnBegin();
}

void DragDropDwellerActionSlot::OnEnd() {
    if (orginObject) orginObject->SendRequired("SwitchToDragHideFace", false);
    DragDropFlickSlot::OnEnd();
}

DragDropDwellerOrderSlot::DragDropDwellerOrderSlot()
    : DragDropFlickSlot({
          .screen = "Dweller Order Supply Widget",
          .partsOfHeight = -12,
          .onStart = "OnDragStartSlot",
          .showPossible = "ShowPossibleSlot",
          .hidePossible = "HidePossibleSlot",
          .onRelease = "OnDragReleaseSlot",
          .drop = "AddDwellerOrder",
      }) {}

void DragDropDwellerOrderSlot::OnClone(Ptr<SceneObject> source) {
    DragDropFlickSlot::OnClone(source);
    HideChild(object, "Child/BG");
}

DragDropRandomBoxSlot::DragDropRandomBoxSlot()
    : DragDropFlickSlot({
          .screen = "RandomBox Widget",
          .partsOfHeight = 6,
          .onStart = "OnDragStartSlot",
          .showPossible = "ShowPossibleSlot",
          .hidePossible = "HidePossibleSlot",
          .onRelease = "OnDragReleaseSlot",
          .drop = "SetNewRandomBox",
      }) {}

void DragDropRandomBoxSlot::OnClone(Ptr<SceneObject> source) {
    DragDropFlickSlot::OnClone(source);
    HideChild(object, "BG");
}

DragDropFactorySlot::DragDropFactorySlot()
    : DragDropFlickSlot({
          .screen = FactoryScreen,
          .partsOfHeight = -6,
          .onStart = "OnDragStartFactorySlot",
          .showPossible = "ShowPossibleSlot",
          .hidePossible = "HidePossibleSlot",
          .onRelease = "OnDragReleaseFactorySlot",
          .drop = "OnMakeStart",
      }) {}

void DragDropFactorySlot::OnClone(Ptr<SceneObject> source) {
    DragDropFlickSlot::OnClone(source);
    source->SetActive(false);
    HideChild(object, "BG");
}

void DragDropFactorySlot::OnMove(Vec2 delta) {
    DragDropFlickSlot::OnMove(delta);
    TellScreen(FactoryScreen, "UpdateTooltipPos", object);
}

// ---- products

void DragDropFactoryProductSlot::OnClone(Ptr<SceneObject> source) {
    constexpr float SizeInHand = 1.2f;
    DragDropSlot::OnClone(source);
    HideChild(source, "Child/Icon");
    HideChild(source, "Child/Working");
    HideChild(object, "Child/BG");
    icon->object->scale = {SizeInHand, SizeInHand, 1};
}

void DragDropFactoryProductSlot::OnBegin() {
    DragDropSlot::OnBegin();
    TellScreen(FactoryScreen, "OnDragFactoryProductSlot", productID);
}

void DragDropFactoryProductSlot::OnMove(Vec2 delta) {
    constexpr float WayBetweenReports = 15;
    DragDropSlot::OnMove(delta);
    deltaABSX += std::abs(delta.x);
    if (deltaABSX <= WayBetweenReports) return;
    deltaABSX = 0;
    TellScreen(FactoryScreen, "OnMoveFactoryProductSlot", Move{object->WorldPosition().x, productID});
}

void DragDropFactoryProductSlot::OnEnd() {
    TellScreen(FactoryScreen, "OnReleaseFactoryProductSlot", productID);
    UIManager::Instance().ItemDragRelease();
    if (orginObject) orginObject->Find("Child/Icon")->SetActive(true);
}

// ---- blocks of the puzzle

void DragDropPuzzleItemSlot::ChangeSelect() {
    normal->SetActive(false);
    select->SetActive(true);
}

void DragDropPuzzleItemSlot::OnClone(Ptr<SceneObject> source) {
    DragDropSlot::OnClone(source);
    ChangeSelect();
}

void DragDropPuzzleItemSlot::OnDrop(Ptr<SceneObject>) {
    if (!orginObject) return OnAbort();
    TellScreen(PuzzleScreen, "OnItemOnPuzzle", Drop{orginObject, object->position});
}

void DragDropPuzzleItemSlot::OnAbort() { TellScreen(PuzzleScreen, "OnDragReleaseItemSlot"); }

// ---- clothes

void DragDropClothSlot::OnClone(Ptr<SceneObject> source) {
    DragDropSlot::OnClone(source);
    HideChild(object, "Frame");
    HideChild(object, "Icon/BG");
}

bool DragDropClothSlot::IsOverGoal() const {
    auto under = UITouches->current->under;
    auto isGoalSlot = [&](auto& component) { return std::string_view(component->TypeName()) == goal.slotType; };
    return under && (under->name == goal.frameName || std::ranges::any_of(under->Components(), isGoalSlot));
}

void DragDropClothSlot::OnMove(Vec2 delta) {
    DragDropSlot::OnMove(delta);
    if (orginObject && IsOverGoal())
        TellScreen(ClosetScreen, goal.showPossible, orginObject);
    else
        TellScreen(ClosetScreen, goal.hidePossible);
}

void DragDropClothSlot::OnDrop(Ptr<SceneObject> surface) {
    if (!orginObject) return OnAbort();
    orginObject->SendRequired("DragEnd", surface);
}

void DragDropClothSlot::OnAbort() { TellScreen(ClosetScreen, goal.hidePossible); }

DragDropCabinetSlot::DragDropCabinetSlot()
    : DragDropClothSlot({
          .slotType = "AvatarClothSlot",
          .frameName = "BagFrame",
          .showPossible = "ShowPossibleClothBag",
          .hidePossible = "HidePossibleClothBag",
      }) {}

DragDropClothBagSlot::DragDropClothBagSlot()
    : DragDropClothSlot({
          .slotType = "AvatarCabinetSlot",
          .frameName = "FG",
          .showPossible = "ShowPossibleCabinet",
          .hidePossible = "HidePossibleCabinet",
      }) {}
