// Touches on the screens. An object with a TouchBox gets, by name, those of these messages that its components have:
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
    Ptr<SceneObject> pressed;  // gets the release and the click; cleared: it gets neither
    Ptr<SceneObject> under;    // what the finger is on now
    Ptr<SceneObject> over;     // what was last told of the drag
    Clicks clicks = WhenStill; // Never also tells the world that a tap is stray
    bool onGround = false;     // the world takes it for one on the ground, whatever stands there
    bool dragging = false;
    double pressedAt = 0;
    Ptr<ScrollView> scrolls; // the list that this finger moves
    Vec3 scrollsFrom;        // where that was when it was pressed
    Vec2 Total() const { return position - start; }
};

// A tap that wasn't meant clicks nothing: see TapIntent. Presses, holds and drags always count.
class TouchRouter : public Obj {
public:
    Action<Ptr<SceneObject>, bool> onPress; // sees every press and release before its object, and may clear `pressed`
    Action<Ptr<SceneObject>> onClick;       // sees every click before its object
    Fn<bool(Ptr<SceneObject>)> mayScroll;   // whether touches and the wheel on it scroll its list; none: always
    Fn<TapTarget(Vec2)> worldAt;            // what a tap hits where no widget is
    Ref<UITouch> current;                   // whose message is being handled
    void Select(Ptr<SceneObject> o);        // gives it the focus; null: takes the focus away
    Ptr<SceneObject> Selected() const { return selected_; }

    // For a button that means something else from now on: clicks on it don't count for so long.
    void IgnoreClicks(Ptr<SceneObject> button, double seconds);
    // For one that pays, and appears where the player is still tapping: there clicks don't count until he has paused for
    // so many seconds, tapped elsewhere, or dragged.
    void IgnoreClicksUntilCalm(Ptr<SceneObject> button, double pause = 1);
    void BecomeDeed() { intent_.BecomeDeed(); } // something in the world has answered the last tap

    static bool IsInteractable(Ptr<SceneObject> widget); // all panels around it are
    static bool IsScreen(Ptr<SceneObject> touched);      // false also for nothing
    Ptr<SceneObject> At(Vec2 pixel) const;               // the topmost that can be touched there
    Ref<UITouch> On(Ptr<SceneObject> pressed) const;     // the finger that presses it; null when there is none
    Ref<UITouch> Of(int id) const;                       // of Input's finger or button, while that is down
    void Run();                                          // the scene's frame: passes on what Input says

private:
    TapTarget TargetAt(Vec2 pixel) const;
    Ptr<ScrollView> ListMovedBy(Ptr<SceneObject> touched) const; // null: it moves none
    void Follow(const Touch& from);
    void Press(UITouch& t);
    void Drag(UITouch& t);
    void Release(UITouch& t);
    void Hover();
    Ref<UITouch> Known(int id);

    std::vector<Ref<UITouch>> touches_;
    TapIntent intent_;
    Vec2 lastPress_; // of any finger, also on the world
    Ptr<SceneObject> selected_, hovered_, lastClicked_;
    double lastClickAt_ = -1;
};
inline PerGame<TouchRouter> UITouches;
