#pragma once
#include "engine/object/component.h"
#include <string>

// Makes its object answer the device's back key while it is on. The one that went on last answers, with a message:
//   .  @TBackNavigation      calls OnNavigateBack of all components here
// A popup's object stays on while it is hidden: beside one it answers from each expansion until the popup has shrunk.
class TBackNavigation final : public Component {
public:
    static void OnPressBackKey();

    Ptr<SceneObject> target;  // gets the message; none: the own object
    bool overrideKey = false; // nobody answers while this is the last one
    std::string sendMessage;  // none: OnNavigateBack

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Join(); // as the last one
    void Leave();
};
