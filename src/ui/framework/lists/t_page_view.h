#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

class LayerPanel;
class TPageOrganizer;
struct UITouch;

// A leaf of a book, with its own panel. Its object is at the spine. The player turns it by dragging anything with
// TouchEvents on either face. Past a certain angle, it finishes the turn on its own; if it is released earlier, it
// falls back.
class TPageView final : public Component {
public:
    NESTED_ENUM(PageSides, Front, Back)  // Front: the stack on the right; Back: the stack of turned leaves
    std::vector<Ptr<SceneObject>> pages; // its front face, and its back face
    PageSides pageSide = PageSides::Front;
    Ptr<TPageOrganizer> organizer; // set by the organizer

    float Angle() const { return angle; } // the angle of the current turn, 0 to 180 degrees
    Ptr<LayerPanel> Panel() const;
    void TurnAutomatically();
    void DisablePageTurn() { disablePageTurn = true; }
    void LockPageTurn(bool locked) { lockPageTurn = locked; }
    void ResetPage();               // lays the leaf flat, with its front face up
    void LayFlatOn(PageSides side); // lays the leaf on that stack immediately, even in the middle of a turn
    static float AngleToDeltaX(float a);
    float DeltaXToAngle() const;

    void OnPressPage();
    void OnReleasePage();

    void Start() override;
    void Update() override;

private:
    void MakeFaceTurnable(Ptr<SceneObject> face);
    Vec2 BentCorner(Ptr<SceneObject> widget, Vec2 corner) const;
    float FingerX() const;
    void Pull(float distance);
    void FinishTurn();
    void ReduceAngle();
    void BoostDepth();
    void ResetDepth();
    void UpdateFaces();

    Ref<UITouch> finger; // the finger that drags the leaf; null: none
    float dragLastX = 0;
    float dragDeltaX = 0;
    float spareDeltaX = 0; // the part of the drag that the leaf hasn't followed yet
    float angle = 0;
    bool autoTurn = false;
    bool disablePageTurn = false;
    bool lockPageTurn = false;
};
