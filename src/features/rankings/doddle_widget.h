#pragma once
#include "engine/ui/text_input.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/popups/popup_base_type1.h"

// Writes a comment for the fame hall. The screen of the rankings gets it when the text filter has let it pass.
class DoddleWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Doddle Widget";

    void OnSubmitDoddle();      // the text has changed
    void OnClickDoddleChange(); // it is ready

protected:
    void OnSetupView() override;

private:
    void OnFilterResult(int64_t errorCode, std::string text);

    Child<TextInput> inputDoddle{"Child/Input/Field"};
    Child<TextLabel> counter{"Child/Input/Count"};
    Child<TButtonEnabler> okay{"Child/OK"};
    Ptr<Running> filtering;
};
