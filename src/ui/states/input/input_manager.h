#pragma once
#include "core/events/input_listener.h"
#include "core/game/manager_base.h"
#include "engine/object/ray.h"
#include "engine/object/scene_object.h"
#include <algorithm>

// Takes touches to the UI's state and to the world.
class InputManager final : public ManagerBase<InputManager>,
                           public IUpdatable { // TODO taps, drags and pinches in the town
public:
    void Enable2DInput() {} // of the UI's cameras
    void EnableAllInput() { Enable2DInput(); }
    Ptr<SceneObject> GetRaycastHitObject(Ray, float /*distance*/) { return nullptr; } // TODO what a touch hits
    Vec3 LastTouchDragPos() const { return {}; }                                      // TODO in pixels
    void Update() override {}

    bool AddInputListener(Ptr<InputListener> listener, bool high) { // false: it is there already
        if (std::ranges::find(listeners, listener) != listeners.end()) return false;
        listeners.insert(high ? listeners.begin() : listeners.end(), listener);
        return true;
    }
    void RemoveInputListener(Ptr<InputListener> listener) { std::erase(listeners, listener); }

private:
    std::vector<Ptr<InputListener>> listeners; // the first is asked first
};
