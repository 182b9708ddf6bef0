#pragma once
#include "engine/ui/element.h"

// Sets the colour and text of its button while the store account isn't linked, or while it is linked if `isLogin` is
// set. The settings never set `isLogin`, because the login hub can't link a store account.
class GoogleLoginButton final : public Component {
public:
    bool isLogin = false; // true: updates the button while the account is linked; false: while it isn't
    void Update() override;

private:
    Child<TextLabel> label{"Label"};
};
