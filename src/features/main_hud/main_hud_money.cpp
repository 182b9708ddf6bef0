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
    ShowWaysToShops();
    ResetFX();
    ForceUpdate();
}

void MainHUDMoney::Hide() {
    for (auto& counter : {heart, coin, crystal}) counter->SetActive(false);
}

void MainHUDMoney::Update() {
    Follow(true);
    ShowWaysToShops();
}

// A "+" leads to its shop in normal play only, and the money stays in view above most screens.
void MainHUDMoney::ShowWaysToShops() {
    const bool leadsThere =
        DataManager::Instance().IsInMyTown() && UIManager::Instance().GetCurrentState() == UIState::Normal;
    for (auto& counter : {heart, coin, crystal}) counter->add->SetActive(leadsThere);
}

void MainHUDMoney::ResetFX() {
    for (auto& counter : {heart, coin, crystal}) counter->flash->SetActive(false);
}

void MainHUDMoney::Follow(bool progress) {
    auto& money = *DataManager::Instance().MyAvatar->Money;
    heart->Follow(money.FxHeart, progress);
    coin->Follow(money.FxCoin, progress);
    crystal->Follow(money.FxCrystal, progress);
}
