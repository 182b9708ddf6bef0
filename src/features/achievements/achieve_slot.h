#pragma once
#include "engine/ui/controls.h"
#include "protocol/names.h"
#include "state/lockable_base.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/t_item_grid.h"

// A group of achievements. Shows the current step with its goal and rewards, and a star for each step. Its template is
// the AchieveRow piece in assets/templates.
class AchieveSlot final : public Component {
public:
    void Start() override;
    void UpdateSlot(Ref<Orvo::Achievement> achievement);
    void OnClickGetItem();

private:
    void UpdateButton();

    Child<TextureView> icon{"Icon"};
    Child<TextLabel> title{"Title"}, desc{"Desc"}, progress{"Gage/Rate"};
    Child<SlideBar> gauge{"Gage"};
    Child<TItemGrid> rewards{"RewardView/Rewards"};
    Child<TButtonEnabler> collect{"RewardView/Collect"};
    Child<SceneObject> rewardView{"RewardView"}, done{"Done"}, stars{"Stars"};
    Ref<Orvo::Achievement> achievement;
    const Ref<LockableBase> request = New<LockableBase>(); // one lock per row: several rewards can be collected at once
};
