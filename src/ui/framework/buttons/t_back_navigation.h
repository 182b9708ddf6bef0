#pragma once
#include "engine/object/component.h"
#include <string>

// Lets its object respond to the device's back key while it is enabled. Only the component that was enabled last
// responds. It sends a message to `target`:
//   .  @TBackNavigation      calls OnNavigateBack of all components here
// On a popup, whose object stays active while hidden, it responds from each expansion until the popup has shrunk.
class TBackNavigation final : public Component {
public:
    static void OnPressBackKey();

    Ptr<SceneObject> target;  // receives the message; null: this object
    bool overrideKey = false; // true: the back key does nothing while it is this component's turn
    std::string sendMessage;  // empty: OnNavigateBack

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Register(); // makes this the component that responds
    void Unregister();
};
