#pragma once
#include "features/orders/box_slot.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/need_view.h"
#include "ui/framework/items/t_item_grid.h"

class TextLabel;

// Shows one box on a raft or a dragon boat, and what can be done with it. The screen handles its buttons.
class BoxMenu final : public Component {
public:
    struct Offer {
        TItems pay;
        bool isOwn = true;       // the player owns the box, and can ask for help or go to where the goods are made
        bool canAskHelp = false; // no box of this line or boat is asking for help yet
    };
    void Open(Ptr<BoxSlot> slot, const Offer& offer); // shows the menu beside the slot
    void Close() { object->SetActive(false); }

private:
    Child<TextLabel> name{"Item/Name"}, description{"Item/Desc"};
    Child<NeedView> need{"Item/Count"};
    Child<TItemGrid> pay{"Reward"};
    Child<TButtonEnabler> help{"Help"};
    Child<SceneObject> shortCut{"ShortCut"};
};
