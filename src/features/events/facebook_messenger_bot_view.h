#pragma once
#include "engine/ui/element.h"

// The messenger's bot: the way to it, or the reward for who has been there.
class FacebookMessengerBotView final : public Component {
public:
    void UpdateView();
    void OnClickOpen();
    void OnClickGetReward();

    void Start() override { UpdateView(); }
    void Update() override;

private:
    Child<SceneObject> open{"Open"}, reward{"Reward"};
    Child<TextLabel> crystals{"Count"};
    std::string lastUrl; // of the bot; it may come late
};
