/*
 * Turns a queue of reported events into one state per frame. NextFrame clears what lasts a single
 * frame, then applies events in order until one has to wait. Those behind it wait too, which keeps
 * their order. Fingers and mouse buttons are in separate lists, told apart by the sign of their
 * id.
 */
#include "engine/input/input.h"
#include <algorithm>

const Touch* InputState::Find(int id) const {
    for (auto* list : {&fingers_, &buttons_})
        for (auto& t : *list)
            if (t.id == id) return &t;
    return nullptr;
}

Touch* InputState::FindMutable(int id) { return const_cast<Touch*>(Find(id)); }

const Touch* InputState::Pointer() const {
    // A mouse button goes before the fingers. Among these, the one that has been down longest is
    // used, whatever its number.
    auto* button = Find(Touch::Mouse);
    return button ? button : fingers_.empty() ? nullptr : &fingers_[0];
}

bool InputState::WasPressed(Key key) const {
    return std::ranges::any_of(strokes_, [&](auto& s) { return s.text.empty() && s.key == key; });
}

void InputState::NextFrame() {
    wheel_ = sideways_ = 0;
    strokes_.clear();
    for (auto* list : {&fingers_, &buttons_}) {
        // Must happen before the phases are reset below, or an ended touch would become Still and
        // never go away.
        std::erase_if(*list, [](auto& t) { return t.phase == Touch::Ended; });
        for (auto& t : *list) {
            t.phase = Touch::Still;
            t.delta = {};
        }
    }
    while (!queue_.empty() && Apply(queue_.front())) queue_.pop_front();
}

bool InputState::Apply(const Event& e) {
    auto* touch = FindMutable(e.id);
    // Wheel and key events carry the id 0, which is also a finger's, so the kind must be checked
    // too. Otherwise they would wait for that finger.
    bool isOfTouch = e.kind <= Event::BreakOff; // the first four kinds of events
    // A press or release keeps its position for one frame, however far the finger has moved since.
    if (isOfTouch && touch && (touch->phase == Touch::Began || touch->phase == Touch::Ended)) return false;
    switch (e.kind) {
    case Event::Press:
        // A second press of a touch that is already down changes nothing.
        if (touch) break;
        (e.id < 0 ? buttons_ : fingers_).push_back({e.id, e.at, {}, Touch::Began});
        // `touch` is still null after the push, so the code for Move only updates the mouse
        // position.
        [[fallthrough]];
    case Event::Move:
        if (e.id < 0) {
            mouse_ = e.at;
            hasMouse_ = true;
        }
        if (!touch) break;
        // Adds up all moves of a frame: going from 10 to 13 and then to 18 gives 3 + 5 = 8.
        touch->delta = touch->delta + e.at - touch->position;
        touch->position = e.at;
        if (touch->phase == Touch::Still) touch->phase = Touch::Moved;
        break;
    case Event::Release:
    case Event::BreakOff:
        if (!touch) break;
        touch->phase = Touch::Ended;
        touch->isCancelled = e.kind == Event::BreakOff;
        break;
    case Event::Wheel: wheel_ += e.steps; break;
    case Event::Sideways: sideways_ += e.steps; break;
    case Event::Down: held_[size_t(e.stroke.key)] = true; [[fallthrough]];
    case Event::Type: strokes_.push_back(e.stroke); break;
    case Event::Up: held_[size_t(e.stroke.key)] = false; break;
    }
    return true;
}
