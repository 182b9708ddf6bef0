// Passes touches on to the widgets. An object with a TouchBox receives the following messages, if its components have
// methods with these names:
//   OnHover(bool)  OnPress(bool)  OnClick()  OnDoubleClick()  OnSelect(bool)  OnScroll(float)  OnDrop(Ptr<SceneObject>)
//   OnDragStart()  OnDrag(Vec2)  OnDragOver(Ptr<SceneObject>)  OnDragOut(Ptr<SceneObject>)  OnDragEnd()
#pragma once
#include "engine/input/input.h"
#include "engine/object/scene_object.h"
#include "engine/ui/tap_intent.h"

class ScrollView;
struct UIWalk;

// One finger, or the mouse. Positions are pixels from the lower left corner.
struct UITouch final : Obj {
    enum Clicks { Never, WhenStill, Always };
    int id = 0;
    Vec2 position, start, delta;
    Ptr<SceneObject> pressed;      // receives the release and the click; null: they are ignored
    Ptr<SceneObject> under;        // what the finger is currently on
    Ptr<SceneObject> dragOver;     // the object that the drag was last over
    Clicks clicks = WhenStill;     // whether a release causes a click. Never: the world ignores the tap, too
    bool isMeantForGround = false; // the tap is meant for the ground, even if something stands there
    bool dragging = false;
    double pressedAt = 0;
    Ptr<ScrollView> scrolls; // the list that this finger scrolls
    Vec3 scrollsFrom;        // where the list was, or was springing to, when the finger took hold of it
    Vec2 TotalDelta() const { return position - start; }
};

// Sends touches to the widgets. A tap that the player didn't mean causes a press, but no click: see TapIntent.
class TouchRouter : public Obj {
public:
    // Called before the object gets a press or release. If it clears `current->pressed`, the object doesn't get the
    // press, or gets the release without a click.
    Action<Ptr<SceneObject>, bool> onPress;
    Action<Ptr<SceneObject>> onClick;     // called before the object gets a click
    Fn<bool(Ptr<SceneObject>)> mayScroll; // whether touches and the wheel on an object scroll its list; null: always
    Fn<TapTarget(Vec2)> worldAt;          // returns what a tap hits where there is no widget
    Ref<UITouch> current;                 // the touch whose message is being handled
    void Select(Ptr<SceneObject> o);      // gives `o` the focus; null: nothing has the focus
    Ptr<SceneObject> Selected() const { return selected_; }

    // Ignores clicks on a button for `seconds`, because the button has just changed its meaning.
    void IgnoreClicks(Ptr<SceneObject> button, double seconds);
    // Ignores clicks on a button until the player has paused for `pause` seconds, tapped elsewhere, or dragged. For
    // buttons that cost something and appear where the player is still tapping.
    void IgnoreClicksUntilCalm(Ptr<SceneObject> button, double pause = 1);
    // Call this when a tap has switched something, or gone on to the next page. A second tap out of habit would undo
    // that, or skip the page. The time is longer than the pause between habitual taps, but shorter than between
    // deliberate ones.
    void IgnoreSecondTap(Ptr<SceneObject> button) { IgnoreClicks(button, /*seconds=*/0.4); }
    void OnWorldReacted() { intent_.OnWorldReacted(); } // something in the world has reacted to the last tap

    static bool IsInteractable(Ptr<SceneObject> widget);      // true if all panels around it are interactable
    static bool BelongsToScreen(Ptr<SceneObject> touched);    // false for null, and for a clear backdrop (see TouchBox)
    Ptr<SceneObject> At(Vec2 pixel) const;                    // the topmost touchable object at `pixel`
    Ref<UITouch> FindTouchOn(Ptr<SceneObject> pressed) const; // the finger pressing the object; null: none
    Ref<UITouch> FindTouch(int id) const;                     // `id`: a finger or Touch::Mouse; null: it isn't down
    void Run();                                               // called by the scene every frame; processes the input

private:
    TapTarget TargetAt(Vec2 pixel) const;
    Ptr<ScrollView> ListMovedBy(Ptr<SceneObject> touched) const; // the list that a touch scrolls; null: none
    void Follow(const Touch& from);
    void Press(UITouch& t);
    void Drag(UITouch& t);
    void Release(UITouch& t);
    void Hover();
    Ref<UITouch> FindOrAdd(int id);

    std::vector<Ref<UITouch>> touches_;
    TapIntent intent_;
    Vec2 lastPress_; // position of the last press by any finger, on a widget or in the world
    Ptr<SceneObject> selected_, hovered_, lastClicked_;
    double lastClickAt_ = -1;
};
inline PerGame<TouchRouter> UITouches;
