#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/t_item_view.h"

// After the race, shows the guild's rank, and the tickets that each member gets for it.
class RaceResultView final : public Component {
public:
    void Open(); // shows only the rewards that the player hasn't collected yet
    void Hide() { SetActive(false); }
    void OnClickReceiveRaceReward();

private:
    void Show();

    Child<TextLabel> league{"League"}, rank{"Rank"}, outcome{"Outcome"};
    Child<SceneObject> empty{"Empty"}, receive{"Receive"}, later{"Later"}, confirm{"Confirm"};
    Child<TItemView> reward{"Reward"};
};
