#pragma once
#include "ui/framework/buttons/long_key_target.h"
#include "ui/framework/buttons/long_key_trigger.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/lists/scroll_grid.h"

// Lets the player choose one kind of goods from a list, and a quantity:
//   picker->maxCountOrAlert = [SELF](TItem good) { return std::min(good.count, RoomInStore()); };
//   picker->Show(TItems().Add({TItemType::Stuff, corn, 12}));
class GoodsPicker final : public Component {
public:
    Fn<int(TItem)> maxCountOrAlert; // the largest quantity of these goods; if 0, the function also tells the player why
    Action<> onChange;              // called after each choice, and by Show
    bool startsWithMaxCount = false;

    void Show(const TItems& goods);    // clears the choice
    void Refresh(const TItems& goods); // keeps the choice, unless these goods are gone
    TItem ChosenGood() const;          // the chosen goods and their count; if nothing is chosen, the type is None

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
