#pragma once
#include "engine/math/vec2.h"
#include "ui/framework/widget_base.h"

class CharacterBase;
class SpriteView;

// Base of the markers above characters' heads. While a character is off the screen, its marker is shown at the screen's
// edge.
class LocatorWidget : public WidgetBase {
public:
    virtual void AttachTo(Ptr<SceneObject> target); // `target`: the character's object
    void UpdateVisibility(bool visible);            // shows or hides the marker with an animation
    void OnClick();                                 // makes the camera look at the character

    void Awake() override;

protected:
    // Places the widget at `point`, in UI units. If that is off the screen, places it at the nearest free position on
    // the edge, where it covers no button of the HUD and, if there is room, no other marker. `mark` is the sprite shown
    // there. It is rotated so that its lower end points at the character.
    void PlaceWithinScreen(Vec2 point, Ptr<SpriteView> mark);
    void PlaceExactlyAt(Vec2 point); // used while the character is on the screen
    static bool IsWithinScreen(Vec2 point, float size);
    Vec2 HeadPoint() const; // used while the character is hidden or off the screen

    Child<SceneObject> viewTransform{"DRT"};
    Ptr<CharacterBase> character;

private:
    Vec2 offsetAside; // how far the marker has moved aside from the nearest position on the edge
    bool isVisible = false;
    int tweenID = 0;
};
