// The places in which mystery boxes open, and the boxes that the player has.
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/labels/t_timer.h"

class RandomBoxWidget;

// A kind of mystery box, and how many of them the player has. Dragging it upwards takes one out.
class RandomBoxSlot final : public Component {
public:
    void UpdateSlot(Ref<Blueprint::Ticket> kind);
    void SwitchToDragView(); // leaves only the icon visible

    void OnPress(bool down);
    void OnDrag(Vec2);

private:
    Child<SceneObject> background{"BG"}, quantity{"Qtys"};
    Child<TextureView> icon{"Icon"};
    Child<TextLabel> count{"Qtys/Count"}, name{"Qtys/Name"};
    Ref<Blueprint::Ticket> ticketRef;
};

// A place for a box. It can be for sale, be empty, or contain a box. The box is either still opening, or ready.
class RandomBoxOpenSlot final : public Component {
public:
    void UpdateSlot(Ref<Blueprint::RandomBoxSlot> place, Ref<Orvo::RandomBox> boxInIt); // null: there is no box
    void ShowPossible(Ref<Blueprint::Ticket> kind); // shows the box being dragged, as if it were here
    void HidePossible() { ShowItemView(); }
    void SetNewRandomBox(Ref<Blueprint::Ticket> kind);

    void OnClickSkip();
    void OnClickExpand();
    void OnClickReward(); // plays an animation of the box, and then collects the rewards
    void OnClickBox();    // a tap anywhere on the place: calls OnClickReward if the box is ready
    void Update() override;

private:
    bool IsReady() const;
    void ShowExpandView();
    void ShowItemView();
    void ShowBox(Ref<Blueprint::Ticket> kind);
    void Collect();
    Ptr<RandomBoxWidget> Screen() const;

    Child<SceneObject> item{"Item"}, expand{"Expand"}, hint{"Item/Desc"}, reward{"Item/Reward"};
    Child<TextureView> icon{"Item/Icon"};
    Child<TTimer> time{"Item/Time"};
    Child<PriceView> skip{"Item/Skip"}, price{"Expand/Button"};
    Child<TButtonEnabler> expandButton{"Expand/Button"};
    Child<TextLabel> expandText{"Expand/Text"};
    Child<StateMarks> state{"Item/State"};
    Ref<Blueprint::RandomBoxSlot> slotRef;
    Ref<Orvo::RandomBox> randomBox;
};
