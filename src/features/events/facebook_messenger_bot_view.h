#pragma once
#include "engine/ui/element.h"

// A link to the messenger bot or, once the player has visited it, the reward for doing so.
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
    std::string lastUrl; // the bot's last known URL; empty until the URL has arrived
};
