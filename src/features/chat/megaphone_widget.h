#pragma once
#include "engine/ui/text_input.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// A line for everybody, paid with megaphones; for some more it comes with the player's picture.
class MegaphoneWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Megaphone Widget";

    void OnInputChange();
    void OnClickSend() { Send(/*special=*/false); }
    void OnClickSpeicalSend() { Send(/*special=*/true); }

protected:
    void OnSetupView() override;

private:
    void ShowTickets();
    void Send(bool special);

    Ptr<Running> checking; // the words that are about to be sent

    Child<TextInput> uiInput{"Child/Text/Field"};
    Child<TextLabel> length{"Child/Count"}, ticketCount{"Child/Item/Count"};
    Child<PriceView> price{"Child/Normal"}, specialPrice{"Child/Special"};
};
