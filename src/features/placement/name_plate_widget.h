#pragma once
#include "engine/ui/text_input.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_tooltip.h"

class NamePlateData;

// Lets the player write the text of a name plate. The text service checks it before it is sent.
class NamePlateWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "NamePlate Widget";
    Ptr<NamePlateData> plate; // set by the code that opens the widget

    void OnInputChange();
    void OnClickOK();

protected:
    void OnUpdateView() override;

private:
    void ShowCharacterCount();
    void OnFilterResult(std::string strResult, int64_t errorCode);

    Child<TWidgetTitle> title{"Child/Title"};
    Child<TextInput> uiInput{"Child/Input/Field"};
    Child<TextLabel> count{"Child/Input/Count"};
    Child<TButtonEnabler> okButton{"Child/OK"};
    Ptr<Running> checking;
};
