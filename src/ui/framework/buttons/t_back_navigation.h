#pragma once
#include "engine/object/component.h"
#include <string>

// Lets its object respond to the device's back key while it is enabled. Only the most recently enabled component
// responds. During tutorials, the game itself responds instead. The component sends a message to `target`:
//   .  @TBackNavigation      calls OnNavigateBack on all components of this object
// Popups stay active while hidden, so on a popup this component only responds while the popup is visible, which
// includes expanding and shrinking.
class TBackNavigation final : public Component {
public:
    static void OnPressBackKey();

    Ptr<SceneObject> target;  // receives the message; null: this object
    bool overrideKey = false; // true: blocks the back key, so that nothing happens
    std::string sendMessage;  // empty: OnNavigateBack

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Register(); // makes this component the one that responds to the back key
    void Unregister();
};
