#pragma once
#include "engine/ui/controls.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/t_item_grid.h"

// A group of achievements, as in the piece AchieveRow: its present step with what it asks and gives, and a star for each
// step.
class AchieveSlot final : public Component {
public:
    void UpdateSlot(Ref<Orvo::Achievement> achievement);
    void OnClickGetItem();

private:
    Child<TextureView> icon{"Icon"};
    Child<TextLabel> title{"Title"}, desc{"Desc"}, progress{"Gage/Rate"};
    Child<SlideBar> gauge{"Gage"};
    Child<TItemGrid> rewards{"RewardView/Rewards"};
    Child<TButtonEnabler> collect{"RewardView/Collect"};
    Child<SceneObject> rewardView{"RewardView"}, done{"Done"}, stars{"Stars"};
    Ref<Orvo::Achievement> achievement;
    bool isSlotLock = false; // its reward has been asked for
};
