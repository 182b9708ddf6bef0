#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/price_view.h"

// Shows how many tries the player has left, and when they get the next one. They can also buy one.
class PuzzleTokens final : public Component {
public:
    void Open(bool isNeeded); // shows the offer to buy a try; isNeeded: the player can't place their block without one
    void Hide();              // hides the offer
    bool IsOpen() const { return offer->ActiveSelf(); }
    void OnClickTryCount() { IsOpen() ? Hide() : Open(/*isNeeded=*/false); }
    void OnClickTokenAddNow();
    void Update() override;

private:
    Child<TextLabel> number{"Number"}, message{"Offer/Message"}, timer{"Offer/Timer"};
    Child<SceneObject> offer{"Offer"};
    Child<PriceView> price{"Offer/Price"};
};
