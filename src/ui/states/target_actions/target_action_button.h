#pragma once
#include "ui/framework/items/price_view.h"
#include "ui/states/target_actions/action_button_base.h"

// The button of one action in the action menu. If the action has to be dragged, a tap only shows how.
class TargetActionButton final : public ActionButtonBase {
public:
    static constexpr char Id[] = "Target Action Button";

    // Shows the action on the button. If `targetActionRef` is null, the button has no icon.
    void UpdateView(Ref<ITargetAction> shown, Ref<Blueprint::TargetAction> targetActionRef);

    void OnClickButton();
    void OnTargetActionPress();

protected:
    void ShowState() override;

private:
    void UpdateCountdown();
    void UpdateMoney();

    Child<SceneObject> penalty{"Penalty"}, comingSoon{"ComingSoon"}, dot{"Dot"}, money{"Money"};
    Child<PriceView> price{"Money/Price"};
    bool isCountingDown = false;
};

// Added to the buttons of the lemur game. Shows how many players have joined, and closes the menu when nobody can join
// any more.
class TargetActionButtonAddinForLemurGame final : public Component {
public:
    void Start() override;

private:
    void UpdateInfo();
    void UpdateButtonEnable(bool enable);

    Child<SceneObject> headInfo{"HeadInfo"};
    Child<TextLabel> label{"HeadInfo/Label"};
    Child<SceneObject> enough{"HeadInfo/Check"}; // enough players have joined, and the host can start
};
