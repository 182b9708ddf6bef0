#pragma once
#include "engine/math/bounds.h"
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"
#include "ui/framework/popups/popup_base_type0.h"
#include "ui/states/target_actions/target_action.h"
#include "ui/states/target_actions/target_action_info_view.h"

// The menu of a tapped object. Above the object, it has the buttons of the controller's AvailableActions, the one with
// the highest priority first. Information about the object is below it. The whole menu stays on the screen.
class TargetActionWidget final : public PopupBaseType0 {
public:
    static constexpr char Id[] = "Target Action Widget";

    Ptr<SceneObject> Target() const;                        // the tapped object
    Ptr<SceneObject> GetButton(ActionButtonID refId) const; // the first button with that ID, or null

    void AfterUpdate() override;

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;
    void OnBeginShrink() override;

private:
    struct ButtonInfo {
        Ref<ITargetAction> action;
        Ref<Blueprint::TargetAction> targetActionRef; // may be null
    };
    static std::vector<ButtonInfo> OfferedActions(const InputTarget& thing);
    void AddButton(const ButtonInfo& info);
    void LayOutButtons(int count, IdentifierType kind);
    void MakeRoomForThing();
    void MoveButtonsAndPlate(float height, float depth);
    void UpdateInteriorPoints(IdentifierType kind);

    Child<SceneObject> content{"Child"};
    Child<GridLayout> buttonGrid{"Child/Buttons"};
    Child<SpriteView> background{"Child/Background"};
    Child<TargetActionInfoView> info{"Child/Info"};
    Child<SceneObject> reward{"Child/Reward"};
    Child<TextLabel> interiorPoints{"Child/Reward/Point/Label"};
    Bounds extent;           // the area of the whole menu at full size
    float rise = 0, dip = 0; // how far the buttons are moved up, and the plate down
};
