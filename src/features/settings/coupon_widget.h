#pragma once
#include "engine/ui/text_input.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/popups/popup_base_type1.h"

// Lets the player enter a coupon code. Its gifts are mailed to the player.
class CouponWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Coupon Widget";
    void OnChangeInput() { okay->enableButton = !uiInput->value.empty(); }
    void OnClickSubmit();

protected:
    void OnSetupView() override;
    void OnUpdateView() override { OnChangeInput(); }

private:
    Child<TextInput> uiInput{"Child/Input/Field"};
    Child<TButtonEnabler> okay{"Child/BtnOK"};
};
