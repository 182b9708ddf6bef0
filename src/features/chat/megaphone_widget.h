#pragma once
#include "engine/ui/text_input.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// Sends a line to everybody. It costs a megaphone, or several if the player's portrait is to be shown with it.
class MegaphoneWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Megaphone Widget";

    void OnInputChange();
    void OnClickSend() { Send(/*special=*/false); }
    void OnClickSpeicalSend() { Send(/*special=*/true); }

protected:
    void OnSetupView() override;

private:
    void ShowTicketCount();
    void Send(bool special);

    Ptr<Running> checking; // the running check of the text to be sent

    Child<TextInput> uiInput{"Child/Text/Field"};
    Child<TextLabel> length{"Child/Count"}, ticketCount{"Child/Item/Count"};
    Child<PriceView> price{"Child/Normal"}, specialPrice{"Child/Special"};
};
