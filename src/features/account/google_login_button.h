#pragma once
#include "engine/ui/element.h"

// Shows on its button that the store account is linked, or that it isn't, depending on `isLogin`.
class GoogleLoginButton final : public Component {
public:
    bool isLogin = false; // the state to show; while the hub reports the other one, the button stays as it is
    void Update() override;

private:
    Child<TextLabel> label{"Label"};
};
