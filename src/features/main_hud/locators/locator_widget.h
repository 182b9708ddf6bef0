#pragma once
#include "engine/math/vec2.h"
#include "ui/framework/widget_base.h"

class CharacterBase;
class SpriteView;

// Base of what floats above a character's head, and rides on the screen's edge while he is off the screen.
class LocatorWidget : public WidgetBase {
public:
    virtual void AttachTo(Ptr<SceneObject> target); // his object
    void UpdateVisibility(bool visible);            // it grows or shrinks
    void OnClick();                                 // the camera looks at him

    void Awake() override;

protected:
    // At that point of the UI; on the edge at the nearest place to it that neither a button of the HUD nor another mark
    // needs. `mark` is what stands there: its point, which is drawn below, turns towards the character.
    void PlaceAt(Vec2 point, Ptr<SpriteView> mark);
    void StandAt(Vec2 point); // whatever else is there: above whom the player sees
    static bool IsWithinScreen(Vec2 point, float size);
    Vec2 PointBesideHead() const; // of who isn't seen

    Child<SceneObject> viewTransform{"DRT"};
    Ptr<CharacterBase> character;

private:
    Vec2 wayAside; // from the nearest place on the edge to the free one
    bool isVisible = false;
    int tweenID = 0;
};
