#pragma once
#include "engine/ui/text_input.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/popups/popup_base_type1.h"

// Takes the code of a coupon, whose gifts come by mail.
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
