/*
 * Turns a leaf through an angle from 0 to 180 degrees, counted from the stack it lies on. Each
 * frame Update takes one source of movement: the finger, the automatic turn, the rest of a fast
 * drag, or the fall back. It then tells the organizer and redraws the faces. The leaf is raised
 * when it leaves angle 0 and restacked when it returns there; a finished turn swaps pageSide and
 * starts again from 0.
 */
#include "ui/framework/lists/t_page_view.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "ui/framework/lists/t_page_organizer.h"

COMPONENT(TPageView, Component, (pages, pageSide), (OnPressPage, OnReleasePage))

static constexpr float AutoTurnAngle = 75, UprightAngle = 90, TurnedAngle = 180;
static constexpr float FullDrag = 400, AngleOfFullDrag = 95, MostDragInAFrame = 25;
static constexpr float TurnSpeed = 250, FallSpeed = 150; // degrees per second

Ptr<LayerPanel> TPageView::Panel() const { return Get<LayerPanel>(); }

float TPageView::AngleToDeltaX(float a) { return a / AngleOfFullDrag * FullDrag; }

// The angle follows the drag linearly and stops at 95 degrees. AutoTurnAngle is reached after 75 /
// 95 * 400, about 316 units.
float TPageView::DeltaXToAngle() const { return std::clamp(dragDeltaX / FullDrag, 0.f, 1.f) * AngleOfFullDrag; }

void TPageView::Start() {
    Component::Start();
    for (auto& face : pages) MakeFaceTurnable(face);
    UpdateFaces();
}

void TPageView::MakeFaceTurnable(Ptr<SceneObject> face) {
    for (auto& widget : face->GetAllInChildren<Element>())
        widget->bend = [me = Ptr(this), place = widget->object](Vec2 corner) { return me->BentCorner(place, corner); };
    for (auto& events : face->GetAllInChildren<TouchEvents>()) {
        AddHandler(events->onPress, [me = Ptr(this)] { me->OnPressPage(); });
        AddHandler(events->onRelease, [me = Ptr(this)] { me->OnReleasePage(); });
    }
}

// Moves a widget's corner to make the leaf look bent. The effect is strongest while the leaf is upright, and grows with
// the distance from the spine.
Vec2 TPageView::BentCorner(Ptr<SceneObject> widget, Vec2 corner) const {
    constexpr float LiftPerUnit = 120.f / 480;
    float fromSpine = corner.x;
    // Adds up the positions of all parents up to the leaf, whose origin is the spine.
    for (; widget != object; widget = widget->Parent()) fromSpine += widget->position.x;
    // Mirrors the distance while the back face is the visible one.
    if (pageSide == PageSides::Back ? angle < UprightAngle : angle > UprightAngle) fromSpine = -fromSpine;
    // 0 when flat on either side, 1 at 90 degrees, and 0.5 at 45 or 135.
    float upright = 1 - std::abs(std::clamp(angle, 0.f, TurnedAngle) - UprightAngle) / UprightAngle;
    return {corner.x, corner.y + fromSpine * upright * LiftPerUnit};
}

float TPageView::FingerX() const { return finger->position.x / object->GetInParents<UIRoot>()->PixelsPerUnit(); }

void TPageView::OnPressPage() {
    if (disablePageTurn || lockPageTurn || (organizer && organizer->GetTurningPage())) return;
    dragDeltaX = 0;
    if (std::exchange(autoTurn, false)) { // the leaf was turning on its own, and the finger turns it back
        pageSide = pageSide == PageSides::Back ? PageSides::Front : PageSides::Back;
        // The same position measured from the other stack: 120 degrees becomes 60. The drag
        // distance is set to match, about 253 units, so that the next Pull continues from there
        // without a jump.
        angle = TurnedAngle - angle;
        dragDeltaX = AngleToDeltaX(angle);
    }
    spareDeltaX = 0;
    finger = UITouches->current;
    if (finger) dragLastX = FingerX();
}

void TPageView::OnReleasePage() { finger = nullptr; }

void TPageView::TurnAutomatically() {
    autoTurn = true;
    BoostDepth();
}

void TPageView::Update() {
    Component::Update();
    if (finger) {
        float toLeft = dragLastX - FingerX();
        dragLastX = FingerX();
        // A leaf on the front stack turns when dragged to the left, one on the back stack when
        // dragged to the right.
        Pull(pageSide == PageSides::Back ? -toLeft : toLeft);
    } else if (autoTurn) {
        angle += TurnSpeed * Time::delta;
        if (angle >= TurnedAngle) FinishTurn();
    } else if (spareDeltaX > 0) {
        // The finger is gone, but the leaf still catches up with the distance it was dragged.
        Pull(0);
    } else if (angle > 0 && angle < AutoTurnAngle) {
        ReduceAngle();
    } else {
        // The leaf is at rest, so neither the organizer nor the faces need an update.
        return;
    }
    if (organizer) organizer->OnTurningPage(this);
    UpdateFaces();
}

void TPageView::Pull(float distance) {
    float due = distance + spareDeltaX;
    // Limits the speed of a turn: a jump of 60 units is followed as 25, 25 and 10 over three
    // frames. Movement back towards the start isn't limited.
    dragDeltaX += std::min(due, MostDragInAFrame);
    spareDeltaX = std::max(due - MostDragInAFrame, 0.f);
    if (dragDeltaX <= 0) return;
    // Only on leaving the stack; later frames find the leaf raised already.
    if (angle == 0) BoostDepth();
    angle = DeltaXToAngle();
    if (angle < AutoTurnAngle) return;
    autoTurn = true;
    // Letting go of the finger hands the leaf to the autoTurn branch of Update, which checks the
    // finger first.
    finger = nullptr;
}

void TPageView::FinishTurn() {
    spareDeltaX = 0;
    angle = 0;
    autoTurn = false;
    pageSide = pageSide == PageSides::Back ? PageSides::Front : PageSides::Back;
    // The angle and side must be set before this, since the organizer sorts by side and only
    // restacks leaves at angle 0.
    ResetDepth();
}

void TPageView::ReduceAngle() {
    angle = std::max(angle - FallSpeed * Time::delta, 0.f);
    if (angle == 0) ResetDepth();
}

void TPageView::BoostDepth() {
    if (organizer) organizer->Raise(this);
}

void TPageView::ResetDepth() {
    if (organizer) organizer->UpdatePageDepth();
}

void TPageView::UpdateFaces() {
    // A leaf on the front stack shows its front up to 90 degrees and its back after that; on the
    // back stack it is the other way round.
    bool showsBack = (angle > UprightAngle) != (pageSide == PageSides::Back);
    pages.at(0)->SetActive(!showsBack);
    pages.at(1)->SetActive(showsBack);
    // Past upright, the other face tilts back down: at 120 degrees it is drawn at 60.
    pages[showsBack ? 1 : 0]->SetAngles({0, std::min(angle, TurnedAngle - angle), 0});
}

void TPageView::ResetPage() {
    finger = nullptr;
    dragDeltaX = 0;
    spareDeltaX = 0;
    angle = 0;
    autoTurn = false;
    for (auto& face : pages) {
        face->SetAngles({});
        face->SetActive(face == pages.front());
    }
}

void TPageView::LayFlatOn(PageSides side) {
    ResetPage();
    pageSide = side;
    // ResetPage left the front face showing, which is wrong for a leaf on the back stack.
    UpdateFaces();
}
