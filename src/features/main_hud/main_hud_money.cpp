#include "features/main_hud/main_hud_money.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(MainHUDMoney, Component)

void MainHUDMoney::Show() {
    for (auto& counter : {heart, coin, crystal}) counter->SetActive(true);
    UpdateShopButtons();
    ResetFX();
    ForceUpdate();
}

void MainHUDMoney::Hide() {
    for (auto& counter : {heart, coin, crystal}) counter->SetActive(false);
}

void MainHUDMoney::Update() {
    UpdateAmounts(true);
    UpdateShopButtons();
}

// Shows the "+" buttons, which open a shop. They are hidden in front of most screens, because they would do nothing
// there. They stay visible while the player is working in their town, otherwise they would flicker at every plot.
void MainHUDMoney::UpdateShopButtons() {
    using enum UIState;
    const bool isScreenOpen = UIManager::Instance().IsInState({GUIView, TryOn, BeautyShop, DisplayFurnitre});
    for (auto& counter : {heart, coin, crystal})
        counter->add->SetActive(DataManager::Instance().IsInMyTown() && !isScreenOpen);
}

void MainHUDMoney::ResetFX() {
    for (auto& counter : {heart, coin, crystal}) counter->flash->SetActive(false);
}

void MainHUDMoney::UpdateAmounts(bool progress) {
    auto& money = *DataManager::Instance().MyAvatar->Money;
    heart->ShowAmount(money.FxHeart, progress);
    coin->ShowAmount(money.FxCoin, progress);
    crystal->ShowAmount(money.FxCrystal, progress);
}
