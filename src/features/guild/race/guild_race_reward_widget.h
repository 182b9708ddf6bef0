#pragma once
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// The reward boxes along the race track: the points that each one needs and, after the race, what the player found in
// it.
class GuildRaceRewardWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Race Reward Widget";
    void OnClickReceiveReward();

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;

private:
    Routine OpenBoxes();

    Child<ScrollGrid> boxes{"Child/List"};
    Child<SceneObject> collect{"Child/Collect"};
};

class RaceBoxReward final : public Component {
public:
    // `found` is null if the player has found nothing in the box yet.
    void Show(const Blueprint::GuildRacePointReward& row, Ref<Orvo::AvatarGuildRaceReward> found);
    bool IsFull() const { return isFull; }
    void OpenUp() { reward->SetActive(true); }

private:
    bool isFull = false;
    Child<SceneObject> locked{"Locked"}, reached{"Reached"};
    Child<SpriteView> league{"Locked/League"};
    Child<TextLabel> points{"Points/Label"};
    Child<TItemView> reward{"Reward"};
};
