#pragma once
#include "engine/ui/text_input.h"
#include "protocol/names.h"
#include "ui/framework/popups/popup_base_type1.h"

// Asks for the four-digit code that parents use to lock parts of the game, and sets or removes that lock. If a code
// already exists, only that code is accepted.
class PasswordWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Password Widget";

    bool isLockMode = false;                     // true: sets the lock; false: removes it
    Orvo::ParentControlMode parentControlMode{}; // what to lock

    void OnClickSend();
    void OnChanged();

protected:
    void OnSetupView() override;

private:
    Child<TextLabel> description{"Child/Desc"};
    Child<TextInput> passwordEdit{"Child/Input/Field"};
};
