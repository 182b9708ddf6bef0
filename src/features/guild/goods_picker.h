#pragma once
#include "ui/framework/buttons/long_key_target.h"
#include "ui/framework/buttons/long_key_trigger.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/lists/scroll_grid.h"

// A list of goods, of which the player chooses one and how many, as in the piece GoodsPicker:
//   picker->mostOf = [SELF](TItem good) { return std::min(good.count, RoomLeft()); };
//   picker->Show(TItems().Add({TItemType::Stuff, corn, 12}));
class GoodsPicker final : public Component {
public:
    Fn<int(TItem)> mostOf; // how many can be chosen of it. 0: it can't, of which this tells the player
    Action<> onChange;     // another one has been chosen, or none
    bool startsWithMost = false;

    void Show(const TItems& goods); // and nothing is chosen
    TItem Chosen() const;           // with the count that is chosen; of no type: nothing is

private:
    void Choose(TItem good);
    void MarkChosen();

    TItem chosen;
    Child<ScrollGrid> list{"List"};
    Child<SceneObject> choice{"Choice/Good"}, hint{"Choice/Hint"};
    Child<TItemView> slot{"Choice/Good/Slot"};
    Child<LongKeyTarget> count{"Choice/Good/Count"};
    Child<LongKeyTrigger> minus{"Choice/Good/Count/Minus"}, plus{"Choice/Good/Count/Plus"};
};
