#include "features/settings/setting_widget.h"
#include "core/audio/sound_manager.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "features/account/account_widget.h"
#include "features/avatar/avatar_change_widget.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/environment/environment_controller.h"

using SettingKey = PlayerLocalData::Key;

COMPONENT(SettingWidget, PopupBaseType1, (),
    (OnClickToggleMusic, OnClickToggleEffect, OnClickToggleDiaDoubleTouch, OnClickToggleHideWeatherEffect,
        OnClickAvatarLook))

static void KeepSetting(SettingKey key, bool& setting, bool value) {
    setting = value;
    DataManager::Instance().Local->Set(key, value);
}

void SettingWidget::OnUpdateView() {
    auto& setting = *GameConfig::CurrentSetting;
    music->Set(setting.BackgroundMusic);
    effects->Set(setting.FXSound);
    diaDoubleTouch->Set(setting.DiaDoubleTouch);
    hideWeatherEffect->Set(setting.HideWeatherEffect);
    int price = AvatarChangeWidget::Price();
    avatarResetBtn->Set(TItem::Crystals(price));
    avatarResetBtn->object->Get<TDoubleClickButton>()->SetEnabled(price > 0);
}

void SettingWidget::OnClickToggleMusic() {
    KeepSetting(SettingKey::Setting_Music, GameConfig::CurrentSetting->BackgroundMusic, music->value);
    SoundManager::Instance().ApplyBackgroundMusic();
}

void SettingWidget::OnClickToggleEffect() {
    KeepSetting(SettingKey::Setting_FXSound, GameConfig::CurrentSetting->FXSound, effects->value);
    SoundManager::Instance().ApplyFXSound();
}

void SettingWidget::OnClickToggleDiaDoubleTouch() {
    KeepSetting(SettingKey::Setting_DiaDoubleTouch, GameConfig::CurrentSetting->DiaDoubleTouch, diaDoubleTouch->value);
}

void SettingWidget::OnClickToggleHideWeatherEffect() {
    KeepSetting(
        SettingKey::Setting_HideWeatherEffect, GameConfig::CurrentSetting->HideWeatherEffect, hideWeatherEffect->value);
    if (auto sky = GameManager->Scene->EnvironmentController) sky->updateNow = true; // a sample has none
    SoundManager::Instance().ApplyFXSound();
}

void SettingWidget::OnClickAvatarLook() {
    if (!avatarResetBtn->CanPay()) return UIManager::Instance().ShowDiamondShopWidget();
    AccountWidget::Open(AccountWidget::AccountWidgetState::Reset);
}
