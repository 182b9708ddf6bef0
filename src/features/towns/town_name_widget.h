#pragma once
#include "engine/ui/text_input.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// Lets the player rename their town. The screen closes once the text filter has accepted the name.
class TownNameWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "TownName Widget";

    void OnInputChange();
    void OnClickOK();

protected:
    void OnUpdateView() override;

private:
    void ShowCharacterCount();
    void OnFilterResult(int64_t errorCode, std::string name);

    Child<TextInput> uiInput{"Child/Input/Field"};
    Child<TextLabel> counter{"Child/Input/Field/Count"};
    Child<TButtonEnabler> okButton{"Child/OK"};
    Ptr<Running> filtering;
};
