#pragma once
#include "engine/ui/element.h"

// Labels its button "Link store account" while the store account isn't linked or, if `isLogin` is set, "Store account
// linked" while it is. The settings never set `isLogin`, because the login hub can't link a store account.
class GoogleLoginButton final : public Component {
public:
    bool isLogin = false; // true: updates the button while the account is linked; false: while it isn't
    void Update() override;

private:
    Child<TextLabel> label{"Label"};
};
