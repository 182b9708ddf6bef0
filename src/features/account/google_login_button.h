#pragma once
#include "engine/ui/element.h"

// Shows on its button that the store account is linked, or that it isn't, depending on `isLogin`, which the template can
// set. The settings need only the second case, because this hub can't link an account.
class GoogleLoginButton final : public Component {
public:
    bool isLogin = false; // true: updates the button while the account is linked; false: while it isn't
    void Update() override;

private:
    Child<TextLabel> label{"Label"};
};
