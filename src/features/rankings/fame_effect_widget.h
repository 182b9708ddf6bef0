#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows the player's new fame grade, which may be higher or lower, and its rewards. It can't be closed until its
// animation has ended.
class FameEffectWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Fame Effect Widget";
    int32_t oldFameRef = 0; // the grade before the change; the new one is in MyAvatar

    void OnClickClose() override;

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;
    void OnEndExpand() override;

private:
    void UpdateTitle();
    void UpdateFameInfo();
    Routine Celebrate();
    Routine PlayEffect();

    bool isPlayEffect = true;
    Child<SceneObject> rise{"Child/Rise"}, stay{"Child/Stay"}, celebration{"Child/Celebration"}, okay{"Child/Button"};
    Child<SceneObject> rewards{"Child/Rewards"};
    Child<TextLabel> stayLabel{"Child/Stay/Label"}, newName{"Child/Name"}, bonus{"Child/Rewards/Bonus/Label"};
    Child<SceneObject> icons{"Child/Icons"}, bonusView{"Child/Rewards/Bonus"};
    Child<TItemGrid> rewardTable{"Child/Rewards"};
};
