// Touches on the screens. An object with a TouchBox gets, by name, those of these messages that its components have:
//   OnHover(bool)  OnPress(bool)  OnClick()  OnDoubleClick()  OnSelect(bool)  OnScroll(float)  OnDrop(Ptr<SceneObject>)
//   OnDragStart()  OnDrag(Vec2)  OnDragOver(Ptr<SceneObject>)  OnDragOut(Ptr<SceneObject>)  OnDragEnd()
#pragma once
#include "engine/input/input.h"
#include "engine/object/scene_object.h"

class ScrollView;
struct UIWalk;

// One finger, or the mouse. Positions are pixels from the lower left corner.
struct UITouch final : Obj {
    enum Clicks { Never, WhenStill, Always };
    int id = 0;
    Vec2 position, start, delta;
    Ptr<SceneObject> pressed;  // gets the release and the click; cleared: it gets neither
    Ptr<SceneObject> under;    // what the finger is on now
    Ptr<SceneObject> over;     // that was told of the drag last
    Clicks clicks = WhenStill; // Never also tells the world that a tap is stray
    bool dragging = false;
    double pressedAt = 0;
    Ptr<ScrollView> scrolls; // the list that this finger moves
    Vec3 scrollsFrom;        // where that was when it was pressed
    Vec2 Total() const { return position - start; }
};

// Whoever taps twice out of habit, or on at one place to hurry a show, would hit what appears there meanwhile. So a tap is
// stray at the place of the last one and soon after it, when what he tapped there has gone: for half a second it clicks
// nothing that has come instead, and the world hears none until he has paused for as long. What has come is something else
// by its name: the next row of a list is heard at once. What he means is never the bare world, nor what covers a screen
// while it waits. Presses, holds and drags always count.
class TouchRouter : public Obj {
public:
    Action<Ptr<SceneObject>, bool> onPress; // sees every press and release before its object, and may clear `pressed`
    Fn<bool(Ptr<SceneObject>)> mayScroll;   // whether touches and the wheel on it scroll its list; none: always
    Ref<UITouch> current;                   // whose message is being handled
    void Select(Ptr<SceneObject> o);        // gives it the focus; null: takes the focus away
    Ptr<SceneObject> Selected() const { return selected_; }

    // For a button that means something else from now on: clicks on it don't count for so long.
    void IgnoreClicks(Ptr<SceneObject> button, double seconds);
    // For one that pays, and appears where the player is still tapping: there clicks don't count until he has paused for a
    // second, tapped elsewhere, or dragged.
    void IgnoreClicksUntilCalm(Ptr<SceneObject> button);

    static bool IsScreen(Ptr<SceneObject> touched);  // false also for nothing
    Ptr<SceneObject> At(Vec2 pixel) const;           // the topmost that can be touched there
    Ref<UITouch> On(Ptr<SceneObject> pressed) const; // the finger that presses it; null when there is none
    Ref<UITouch> Of(int id) const;                   // of Input's finger or button, while that is down
    void Run();                                      // the scene's frame: passes on what Input says

private:
    struct Ignored {
        enum Taps { All, OnTheSpot, UntilCalm }; // the latter two only at the place of the last tap
        Ptr<SceneObject> button;
        double until;
        Taps taps;
    };
    struct LastTap {
        Vec2 place;
        std::string name; // of what was meant
        double at = -1000;
        bool wasOnScreen = false; // also when he has only tapped on since
        bool isDrag = false;      // the finger has left that place
    };
    void Ignore(Ignored what);
    void IgnoreStray(UITouch& t);
    Ptr<ScrollView> ListMovedBy(Ptr<SceneObject> touched) const; // null: it moves none
    void Follow(const Touch& from);
    void Press(UITouch& t);
    void Drag(UITouch& t);
    void Release(UITouch& t);
    void Hover();
    Ref<UITouch> Known(int id);

    std::vector<Ref<UITouch>> touches_;
    std::vector<Ignored> ignored_;
    LastTap lastTap_; // of any finger, also on the world
    Ptr<SceneObject> selected_, hovered_, lastClicked_;
    double lastClickAt_ = -1;
};
inline PerGame<TouchRouter> UITouches;
