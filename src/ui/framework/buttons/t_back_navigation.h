#pragma once
#include "engine/object/component.h"
#include <string>

// Lets its object respond to the device's back key while it is enabled. Only the component that was enabled last
// responds, or in tutorials the game itself. It sends a message to `target`:
//   .  @TBackNavigation      calls OnNavigateBack on all components of this object
// Popups stay active while hidden, so on a popup it only responds while the popup is visible, even if it is still
// expanding or shrinking.
class TBackNavigation final : public Component {
public:
    static void OnPressBackKey();

    Ptr<SceneObject> target;  // receives the message; null: this object
    bool overrideKey = false; // true: ignores the back key, and so keeps it from doing anything
    std::string sendMessage;  // empty: OnNavigateBack

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Register(); // makes this component the one that responds to the back key
    void Unregister();
};
