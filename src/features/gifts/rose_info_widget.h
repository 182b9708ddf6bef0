// Shows how many roses the player has, and opens the screens that sell and exchange them.
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/popups/popup_base_type1.h"

class RoseInfoWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Rose Info Widget";
    void OnClickRoseShop();
    void OnClickRoseExchange();

protected:
    void OnSetupView() override;
    void OnBeginShrink() override;

private:
    void UpdateTicketCount();
    Child<TItemView> pink{"Child/Pink"}, redBud{"Child/RedBud"}, red{"Child/Red"};
    Child<TextLabel> pinkCount{"Child/Pink/Owned"}, redBudCount{"Child/RedBud/Owned"}, redCount{"Child/Red/Owned"};
};

// Exchanges red roses for crystals. Each unit is a fixed number of roses for a fixed number of crystals.
class RoseExchangeWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Rose Exchange Widget";
    void OnClickPlus();
    void OnClickMinus();
    void OnExchangeRose();
    void OnClickClose() override;

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    void ShowCounts();

    Ref<Blueprint::RoseShop> offer; // null: roses can't be exchanged now
    int units = 0;

    Child<TextLabel> guide{"Child/Guide"}, roses{"Child/Roses/Count"}, crystals{"Child/Crystals/Count"};
    Child<SceneObject> crystalBox{"Child/Crystals"};
    Child<TButtonEnabler> plus{"Child/Plus"}, minus{"Child/Minus"}, exchange{"Child/Exchange"};
};
