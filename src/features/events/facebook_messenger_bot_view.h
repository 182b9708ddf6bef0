#pragma once
#include "engine/ui/element.h"

// A link to the messenger's bot or, once the player has been there, the reward for it.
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
    std::string lastUrl; // the bot's URL, which may arrive late
};
