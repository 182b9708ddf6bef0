#include "state/avatar/avatar_money_data.h"
#include "engine/time/local_clock.h"

AvatarMoneyData::AvatarMoneyData() {
    for (auto* shown : {&FxCoin, &FxHeart, &FxCrystal})
        shown->Subscribe(this, [this](int32_t) { fxChangedAt = LocalClock::Now(); });
}

void AvatarMoneyData::SetCoin(int32_t value) {
    coin = value;
    changedAt = LocalClock::Now();
}

void AvatarMoneyData::SetHeart(int32_t value) {
    heart = value;
    changedAt = LocalClock::Now();
}

void AvatarMoneyData::SetCrystal(int32_t value) {
    crystal = value;
    changedAt = LocalClock::Now();
}

void AvatarMoneyData::ResetFX() {
    FxCoin = coin;
    FxHeart = heart;
    FxCrystal = crystal;
}
