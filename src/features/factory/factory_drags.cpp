/*
 * Turns drags on the factory screen into calls to that screen's methods by name. A recipe's drag
 * is mostly set up through the options of its base class, while a product's drag itself reports
 * its start, its sideways movement and its release. In OnClone, `source` is the slot left behind
 * and `object` is the copy in hand.
 */
#include "features/factory/factory_drags.h"
#include "engine/object/component_type.h"
#include "ui/framework/screen_messages.h"
#include "ui/states/manager/ui_manager.h"
#include <cmath>

COMPONENT(DragDropFactorySlot, DragDropSlot)
COMPONENT(DragDropFactoryProductSlot, DragDropSlot)

static constexpr char FactoryScreen[] = "Factory Widget";

DragDropFactorySlot::DragDropFactorySlot()
    : DragDropFlickSlot({
          .screen = FactoryScreen,
          .heightDivisor = -6,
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
    // The icon in the slot stays hidden during the drag; OnEnd shows it again.
    HideChild(source, "Child/Icon");
    HideChild(source, "Child/Working");
    HideChild(object, "Child/BG");
    icon->object->scale = {SizeInHand, SizeInHand, 1};
}

void DragDropFactoryProductSlot::OnBegin() {
    DragDropSlot::OnBegin();
    TellScreen(FactoryScreen, "OnDragFactoryProductSlot", thingID);
}

void DragDropFactoryProductSlot::OnMove(Vec2 delta) {
    constexpr float WayBetweenReports = 15;
    DragDropSlot::OnMove(delta);
    // Ways to the left and to the right add up: 10 units right and 6 back make 16, which is enough
    // for a report. The report carries the current position, so it doesn't matter which moves were
    // skipped.
    deltaABSX += std::abs(delta.x);
    if (deltaABSX <= WayBetweenReports) return;
    deltaABSX = 0;
    TellScreen(FactoryScreen, "OnMoveFactoryProductSlot", Move{object->WorldPosition().x, thingID});
}

void DragDropFactoryProductSlot::OnEnd() {
    TellScreen(FactoryScreen, "OnReleaseFactoryProductSlot", thingID);
    UIManager::Instance().ItemDragRelease();
    if (orginObject) orginObject->Find("Child/Icon")->SetActive(true);
}
