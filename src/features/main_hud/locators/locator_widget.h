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
    // Places the widget at the edge of the screen, near `point`, where it covers no button of the HUD and, if there is
    // room, no other marker. `mark` is the sprite shown there. It is rotated so that its lower end points at the
    // character.
    void PlaceAtEdge(Ptr<SpriteView> mark, Vec2 point);
    void PlaceExactlyAt(Vec2 point); // doesn't avoid buttons or other markers
    static bool IsWithinScreen(Vec2 point, float size);
    Vec2 HeadPoint() const; // doesn't follow the character's breathing, otherwise markers would hop beside buttons

    Child<SceneObject> viewTransform{"DRT"};
    Ptr<CharacterBase> character;

private:
    Vec2 place; // where the marker was last placed at the screen's edge
    bool isVisible = false;
    int tweenID = 0;
};
