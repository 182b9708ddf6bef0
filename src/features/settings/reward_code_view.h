#pragma once
#include "engine/ui/text_input.h"
#include "protocol/names.h"

// The settings page for redeeming gift codes. It is locked below a certain level.
class RewardCodeView final : public Component {
public:
    void UpdateView();
    void OnClickRewardCode();

private:
    void OnResponse(Orvo::NotificationGiftResult result);

    Child<TextInput> rewardCodeInput{"Input/Field"};
    Child<SceneObject> okay{"OK"};
    Child<TextLabel> locked{"OKDisabled"};
};
