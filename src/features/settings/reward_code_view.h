#pragma once
#include "engine/ui/text_input.h"
#include "protocol/names.h"

// The settings' page on which a gift code is redeemed, from a certain level on.
class RewardCodeView final : public Component {
public:
    void UpdateView();
    void OnClickRewardCode();

private:
    void OnAnswer(Orvo::NotificationGiftResult result);

    Child<TextInput> rewardCodeInput{"Input/Field"};
    Child<SceneObject> okay{"OK"};
    Child<TextLabel> locked{"OKDisabled"};
};
