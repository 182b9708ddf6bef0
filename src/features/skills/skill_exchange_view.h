#pragma once
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/t_spinner.h"
#include "ui/framework/lists/scroll_grid.h"

// The second tab of the skill screen, where the player exchanges goods for skill tickets.
class SkillExchangeView final : public Component {
public:
    void ResetView(); // updates all counts, and keeps the selected goods
    void SetSelectedItem(int32_t itemRef);

    void OnUpdateItemQty();
    void OnClickTicketExchange();

private:
    bool IsWaiting() const;
    void ResetCount();
    void UpdateLeftItemQty();

    Child<ScrollGrid> itemGrid{"Goods"};
    Child<TextureView> selectedIcon{"Selected/Icon"};
    Child<TextLabel> gain{"Point/Value"};
    Child<TextLabel> ticketsOwned{"Owned/Count"};
    Child<TSpinner> itemQtySpinner{"Count"};
    Child<TButtonEnabler> btnExchange{"Exchange"};
    Ref<Blueprint::SkillTicketExchange> selectedItemRef; // null: nothing is chosen
};

// One of the goods that can be exchanged.
class SkillExchangeSlot final : public Component {
public:
    void Show(const Blueprint::SkillTicketExchange& offer, int32_t countLeft, bool selected);
    void OnClickItem();

private:
    Child<TextureView> icon{"Icon"};
    Child<TextLabel> count{"Value"};
    Child<SceneObject> selectFrame{"Select"};
    int32_t stuffID = 0;
};
