#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows all fame grades and their rewards, highest first.
class FameRewardInfoWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Fame Reward Info Widget";
    void OnClickFameInfo();

protected:
    void OnSetupView() override;

private:
    Child<ScrollGrid> rankGrid{"Child/List"};
};

// A grade's row in the FameRewardInfoWidget. Its template is the FameGrade piece in assets/templates.
class FameRewardSlot final : public Component {
public:
    void UpdateView(Ref<Blueprint::Fame> fame);
    void ShowToolTip(); // explains the bonus; the items have their own tooltips

private:
    int percent = 0;
    Child<SpriteView> icon{"Icon"};
    Child<TextLabel> name{"Name"}, bonus{"Bonus/Label"};
    Child<SceneObject> bonusView{"Bonus"}, none{"None"};
    Child<TItemGrid> rewardTable{"Rewards"};
};
