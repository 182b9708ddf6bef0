#pragma once
#include "engine/ui/element.h"

// Sets the colour and text of its button, but only while the state of the store account matches `isLogin`, which the
// template can set. The settings only need the default, because this hub can't link an account.
class GoogleLoginButton final : public Component {
public:
    bool isLogin = false; // true: the account is linked; false: it isn't
    void Update() override;

private:
    Child<TextLabel> label{"Label"};
};
