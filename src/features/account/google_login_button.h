#pragma once
#include "engine/ui/element.h"

// Sets the colour and text of its button, but only in one state of the store account: while it is linked or, by
// default, while it isn't. The settings only use the default, because the login hub can't link a store account.
class GoogleLoginButton final : public Component {
public:
    bool isLogin = false; // true: updates the button while the account is linked; false: while it isn't
    void Update() override;

private:
    Child<TextLabel> label{"Label"};
};
