#pragma once
#include "engine/ui/text_input.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/popups/popup_base_type1.h"

// Lets the player write a comment for the hall of fame. If the text filter accepts it, the RankingWidget sends it.
class DoddleWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Doddle Widget";

    void OnSubmitDoddle();      // called when the text changes
    void OnClickDoddleChange(); // submits the comment

protected:
    void OnSetupView() override;

private:
    void OnFilterResult(int64_t errorCode, std::string text);

    Child<TextInput> inputDoddle{"Child/Input/Field"};
    Child<TextLabel> counter{"Child/Input/Count"};
    Child<TButtonEnabler> okay{"Child/OK"};
    Ptr<Running> filtering;
};
