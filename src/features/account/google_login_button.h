#pragma once
#include "engine/ui/element.h"

// Makes the button that it stands on say whether the player's account is linked to that of the store.
class GoogleLoginButton final : public Component {
public:
    bool isLogin = false; // how the template looks: it changes once the hub agrees
    void Update() override;

private:
    Child<TextLabel> label{"Label"};
};
