#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/price_view.h"

// The tries that the player has left: how many, and when the next one comes. He can also buy it.
class PuzzleTokens final : public Component {
public:
    void Open(bool isNeeded); // the offer; needed: a block waits for it
    void Hide();              // the offer
    bool IsOpen() const { return offer->ActiveSelf(); }
    void OnClickTryCount() { IsOpen() ? Hide() : Open(/*isNeeded=*/false); }
    void OnClickTokenAddNow();
    void Update() override;

private:
    Child<TextLabel> number{"Number"}, message{"Offer/Message"}, timer{"Offer/Timer"};
    Child<SceneObject> offer{"Offer"};
    Child<PriceView> price{"Offer/Price"};
};
