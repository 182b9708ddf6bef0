#pragma once
#include "engine/ui/element.h"

// Gives its button the look for a linked store account, or for none, depending on `isLogin`.
class GoogleLoginButton final : public Component {
public:
    bool isLogin = false; // the state to show; while the hub reports the other one, the button stays as it is
    void Update() override;

private:
    Child<TextLabel> label{"Label"};
};
