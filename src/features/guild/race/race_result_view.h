#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/t_item_view.h"

// After the race: the guild's rank, and the tickets that it brings each member.
class RaceResultView final : public Component {
public:
    void Open(); // nothing when the player has had all of it
    void Hide() { SetActive(false); }
    void OnClickReceiveRaceReward();

private:
    void Show();

    Child<TextLabel> league{"League"}, rank{"Rank"}, outcome{"Outcome"};
    Child<SceneObject> empty{"Empty"}, receive{"Receive"}, later{"Later"}, confirm{"Confirm"};
    Child<TItemView> reward{"Reward"};
};
