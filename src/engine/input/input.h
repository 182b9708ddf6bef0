// Input from fingers, mouse and keyboard. The window or a test reports events, and the game reads the frame's state.
//   Input->Press({640, 360}); RunFrames(1); Input->Release(); RunFrames(1);                        a tap
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/enum_type.h"
#include "engine/object/per_game.h"
#include <array>
#include <deque>
#include <string>
#include <vector>

NAMED_ENUM(
    Key, Back, Enter, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, SelectAll, Copy, Cut, Shift, Count)

// A finger on the screen, or a mouse button. Positions are pixels from the lower left corner.
struct Touch {
    static constexpr int Mouse = -1, MouseRight = -2, MouseMiddle = -3;
    enum Phase { Began, Moved, Still, Ended };
    int id = 0; // fingers are numbered from 0
    Vec2 position, delta;
    Phase phase = Began;
    bool isCancelled = false; // ended, but not by the player, so it isn't a click
};

struct Stroke {       // a pressed key or typed text
    std::string text; // typed text; empty: `key` was pressed
    Key key = Key::Count;
    bool shift = false;
    bool isRepeat = false; // the key is held down
};

class InputState : public Obj {
public:
    // Reports events, which take effect in the next frame. A press and its release never take effect in the same frame.
    void Press(Vec2 at, int id = Touch::Mouse) { queue_.push_back({Event::Press, id, at, 0, {}}); }
    void Move(Vec2 to, int id = Touch::Mouse) { // a mouse also moves while no button is held
        queue_.push_back({Event::Move, id, to, 0, {}});
    }
    void Release(int id = Touch::Mouse) { queue_.push_back({Event::Release, id, {}, 0, {}}); }
    void Cancel(int id) { queue_.push_back({Event::BreakOff, id, {}, 0, {}}); }
    void TurnWheel(float steps) { queue_.push_back({Event::Wheel, 0, {}, steps, {}}); } // positive: forward
    // Reports a tilted wheel, or two fingers that move sideways on a touchpad. Positive: to the right.
    void ScrollSideways(float steps) { queue_.push_back({Event::Sideways, 0, {}, steps, {}}); }
    void PressKey(Key key, bool shift = false, bool isRepeat = false) {
        queue_.push_back({Event::Down, 0, {}, 0, {"", key, shift, isRepeat}});
    }
    void ReleaseKey(Key key) { queue_.push_back({Event::Up, 0, {}, 0, {"", key}}); }
    void Type(std::string text) { queue_.push_back({Event::Type, 0, {}, 0, {std::move(text)}}); }
    void Compose(std::string text) { composed = std::move(text); } // text that isn't typed yet, but shown at the cursor
    void NextFrame();

    // The state in this frame.
    const std::vector<Touch>& Fingers() const { return fingers_; }
    const Touch* Find(int id) const; // a finger or button that is down, or is released in this frame; otherwise null
    const Touch* Pointer() const;    // the left button, or the first finger
    bool PointerDown() const { return Is(Pointer(), Touch::Began); }
    bool PointerUp() const { return Is(Pointer(), Touch::Ended); }
    bool PointerHeld() const { return Pointer() && !PointerUp(); }
    Vec2 MousePosition() const { return mouse_; }
    bool HasMouse() const { return hasMouse_; }
    float WheelSteps() const { return wheel_; }
    float SidewaysSteps() const { return sideways_; }
    bool IsHeld(Key key) const { return held_[size_t(key)]; }
    bool WasPressed(Key key) const; // whether the key was pressed in this frame, or repeated while held
    const std::vector<Stroke>& Strokes() const { return strokes_; }

    std::string composed;    // text that the system's input method is composing
    bool textWanted = false; // a text field has the focus, so the window offers a keyboard
    Vec2 textAt;             // where the text field's cursor is, in pixels
    std::string clipboard;

private:
    struct Event {
        enum Kind { Press, Move, Release, BreakOff, Wheel, Sideways, Down, Up, Type } kind;
        int id;
        Vec2 at;
        float steps;
        Stroke stroke;
    };
    static bool Is(const Touch* t, Touch::Phase phase) { return t && t->phase == phase; }
    bool Apply(const Event& e); // false: the event must wait for the next frame
    Touch* FindMutable(int id);

    std::deque<Event> queue_;
    std::vector<Touch> fingers_, buttons_;
    std::array<bool, size_t(Key::Count)> held_{};
    std::vector<Stroke> strokes_;
    Vec2 mouse_;
    bool hasMouse_ = false;
    float wheel_ = 0, sideways_ = 0;
};
inline PerGame<InputState> Input;
