#pragma once
#include "features/guild/goods_picker.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// Lets the player ask their guild for goods of one kind. If they have to wait before they can ask again, they can pay
// crystals to skip the wait.
class GuildSupportItemWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Support Item Widget";
    enum Tab { SiloTab, BarnTab };

    void OnClickTab();
    void OnClickOk();

protected:
    void OnSetupView() override;
    void OnUpdateView() override { ShowGoods(); }
    void OnUpdateState() override { UpdateButtons(); }
    void OnBeginShrink() override;

private:
    void ShowGoods();
    void UpdateButtons();

    Child<TabBar> tabs{"Child/Tab"};
    Child<GoodsPicker> picker{"Child/Picker"};
    Child<SceneObject> askButton{"Child/Ask"}, exist{"Child/Exist"};
    Child<PriceView> crystalButton{"Child/Crystal"};
};
