#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/t_spinner.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// A decoration that the player has in storage and can exchange for theme coins, or a piece of such a decoration.
struct ThemePropData {
    int32_t refId = 0, collectedCount = 0;
    Ref<Orvo::RewardItem> exchangeTicket; // the theme coins that the player gets for each one
    bool isPiece = false;
};

class ThemeCoinExchangeWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "ThemeCoin Exchange Widget";
    void SetSelectedItem(int index); // -1: none
    void OnChangeItemCount();
    void OnClickTicketExchange();

protected:
    void OnUpdateView() override;

private:
    const ThemePropData* Selected() const { return selectedIndex < 0 ? nullptr : &props[size_t(selectedIndex)]; }
    void ShowSelection();

    std::vector<ThemePropData> props;
    int selectedIndex = -1;
    Child<ScrollGrid> grid{"Child/Props"};
    Child<TItemView> selectedItem{"Child/Selected"};
    Child<SceneObject> piece{"Child/Selected/Piece"};
    Child<TSpinner> itemQtySpinner{"Child/Count"};
    Child<TextLabel> coins{"Child/Coins/Count"}, coinsToGet{"Child/Gain/Count"};
    Child<TButtonEnabler> btnExchange{"Child/Exchange"};
};

class ThemeCoinExchangeSlot final : public Component {
public:
    void UpdateView(const ThemePropData& propInfo, int index, int givenAway, bool isSelected);
    void OnClick();

private:
    int index = 0;
    Child<TItemView> itemView{"Item"};
    Child<TextLabel> left{"Left"};
    Child<SceneObject> piece{"Piece"}, focus{"Focus"};
};
