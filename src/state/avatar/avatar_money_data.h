#pragma once
#include "engine/rx/value.h"

// The player's coins, hearts and crystals. Prices are checked against the real values, which come from the server. The
// HUD shows the Fx... values, which are updated when the icon of a reward arrives.
class AvatarMoneyData final : public Obj {
public:
    AvatarMoneyData();

    int32_t Coin() const { return coin; }
    int32_t Heart() const { return heart; }
    int32_t Crystal() const { return crystal; }
    void SetCoin(int32_t value);
    void SetHeart(int32_t value);
    void SetCrystal(int32_t value);
    DateTime ChangedAt() const { return changedAt; } // when the coins, hearts or crystals were last set, in device time

    Value<int32_t> FxCoin, FxHeart, FxCrystal;
    DateTime FxChangedAt() const { return fxChangedAt; } // when one of the three Fx values last changed
    void ResetFX();                                      // sets the Fx values to the real ones

    void Own(rx::Sub subscription) { subscriptions.Add(std::move(subscription)); } // kept until this model is destroyed

private:
    int32_t coin = 0;
    int32_t heart = 0;
    int32_t crystal = 0;
    DateTime changedAt;
    DateTime fxChangedAt;
    Bag subscriptions;
};
