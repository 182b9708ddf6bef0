// Interactive and animated widgets. Interactive ones make their own objects touchable.
#pragma once
#include "engine/object/component.h"
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"

// Adds a handler to an event of a widget, after its existing ones: AddHandler(button->onClick, [SELF] { ... });
template<class... A> void AddHandler(Action<A...>& list, std::type_identity_t<Action<A...>> more) {
    if (!list)
        list = std::move(more);
    else
        list = [first = list, more = std::move(more)](A... a) {
            Guard("handler", [&] { first(a...); });
            more(a...);
        };
}

// Calls its handlers when it is clicked. Its state tints the widget of `tweenTarget` or, if that is null, its own.
class PushButton : public Component {
public:
    Action<> onClick;
    Ptr<SceneObject> tweenTarget;
    Color hoverTint, pressedTint = Color::Of(0xC8C8C8);
    Color disabledTint{1.3f, 1.28f, 1.22f}; // brightens the widget, which is also drawn in grey
    float duration = 0.1f;                  // how many seconds a colour change takes

    static Ptr<PushButton> Current(); // the button whose handlers are running
    void OnClick();
    void OnPress(bool down);
    void OnHover(bool over);
    void Awake() override;
    void OnEnable() override { Show(NormalState, true); }
    void OnDisable() override { Show(Enabled() ? NormalState : DisabledState, true); }

private:
    enum State { NormalState, HoverState, PressedState, DisabledState };
    void Show(State state, bool atOnce);
    Ptr<Element> target_;
    State state_ = NormalState;
    Color normal_;
    int changing_ = 0; // ID of the tween that changes the colour
};

// Calls handlers for the touch events of its object.
class TouchEvents : public Component {
public:
    Action<> onClick, onDoubleClick, onPress, onRelease, onDragStart, onDrag, onDragEnd, onDragOver, onDragOut, onDrop,
        onHoverOver, onHoverOut, onSelect, onDeselect;

    void OnClick() { Run(onClick); }
    void OnDoubleClick() { Run(onDoubleClick); }
    void OnPress(bool down) { Run(down ? onPress : onRelease); }
    void OnDragStart() { Run(onDragStart); }
    void OnDrag(Vec2) { Run(onDrag); }
    void OnDragEnd() { Run(onDragEnd); }
    void OnDragOver(Ptr<SceneObject>) { Run(onDragOver); }
    void OnDragOut(Ptr<SceneObject>) { Run(onDragOut); }
    void OnDrop(Ptr<SceneObject>) { Run(onDrop); }
    void OnHover(bool over) { Run(over ? onHoverOver : onHoverOut); }
    void OnSelect(bool on) { Run(on ? onSelect : onDeselect); }
    void Awake() override;

private:
    void Run(const Action<>& list) {
        if (Enabled()) Call(list);
    }
};

// Shows a value from 0 to 1 as a bar: a gauge, or a slider that the player moves.
class SlideBar : public Component {
public:
    float value = 0; // Set() calls the handlers, but assigning `value` doesn't
    int steps = 0;   // number of positions; 0: any position
    bool slides = false, vertical = false, inverted = false;
    Ptr<Element> foreground; // shows the value by its length, or by how far it is filled
    Ptr<SceneObject> thumb;  // moves to the position of the value
    Action<> onChange;
    Action<> onDragFinished;

    void Set(float v);
    void OnPress(bool down);
    void OnDrag(Vec2);
    void Awake() override;
    void AfterUpdate() override;

protected:
    virtual void Show();
    virtual void FollowFinger();
    gfx::Rect TrackBox() const;  // the box along which the value moves
    float ValueAtFinger() const; // 0..1 along the track; less or more beyond its ends

private:
    gfx::Rect full_; // the foreground's box when `value` is 1
    float shown_ = -1;
};

// Shows which part of a list is in view. A ScrollView updates the bar and scrolls when the player drags it.
class ScrollBar : public SlideBar {
public:
    float size = 1; // the fraction of the content that is in view
    Action<float> onDrag;

    void Show(float before, float after, float view); // lengths of the content before, after and in the view
    float Alpha() const;
    void SetAlpha(float alpha);

protected:
    void Show() override;
    void FollowFinger() override;

private:
    float shownSize_ = -1, grabbed_ = 0;
};

// Is either on or off. Set(true) turns off all other toggles with the same `group`, unless that is 0.
class Toggle : public Component {
public:
    bool value = false;
    int group = 0;
    Ptr<SceneObject> mark; // visible while the toggle is on
    Action<> onChange;

    void Set(bool on);
    void OnClick();
    void Awake() override;
    void OnDestroy() override;
    void AfterUpdate() override;

private:
    void Show();
    bool shown_ = false;
};

// Animates its SpriteView: shows all sprites whose names differ only in the number at the end, one after the other.
class SpriteLoop : public Component {
public:
    // The sprites' name without the number, or empty to take it from the SpriteView. Read by ResetToBeginning.
    std::string prefix;
    int framesPerSecond = 24;
    bool loop = true;

    void Play() { playing_ = true; }
    void Pause() { playing_ = false; }
    void PlayOnce(); // activates the object and deactivates it at the end
    void ResetToBeginning();
    bool IsPlaying() const { return playing_ && On(); }
    void Awake() override { ResetToBeginning(); }
    void Update() override;

private:
    void FindFrames();
    void Show();
    std::vector<std::string> frames_;
    size_t frame_ = 0;
    float time_ = 0;
    bool playing_ = true, once_ = false;
};

// Writes the text of its label character by character.
class Typewriter : public Component {
public:
    int charactersPerSecond = 20;
    Action<> onFinished;

    void Restart();
    void Finish();
    void OnEnable() override { Restart(); }
    void Update() override;

private:
    float shown_ = 0;
    bool done_ = false;
};
