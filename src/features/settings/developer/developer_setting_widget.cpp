/*
 * Copies the current developer options into the popup's fields, and on saving writes them back.
 * Changes reach GameConfig::CurrentSetting and the player's local data only through OnClickSave,
 * so closing the popup in another way drops them.
 */
#include "features/settings/developer/developer_setting_widget.h"
#include "core/config/game_config.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "engine/render/screen.h"
#include "foundation/text/format.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"

COMPONENT(DeveloperSettingWidget, PopupBaseType1, (), (OnClickSave))

enum { DeviceSize, StandardSize, OwnSize }; // values of ScreenResMode

void DeveloperSettingWidget::OnUpdateView() {
    auto& setting = *GameConfig::CurrentSetting;
    screenSize->text = Format("{0}x{1}", Screen->width, Screen->height);
    // The toggles must be listed in the order of the enum above, as their position is compared
    // with ScreenResMode.
    for (int mode = 0; auto& toggle : {deviceSize, standardSize, ownSize}) toggle->Set(setting.ScreenResMode == mode++);
    // Outside OwnSize, the field shows the screen's actual width, not the saved one.
    width->Set(std::to_string(setting.ScreenResMode == OwnSize ? setting.ScreenWidth : Screen->width));
    loadAsync->Set(setting.AsyncLoading);
    keepAlive->Set(setting.KeepAlive);
}

// Saves the options. If the entered screen width isn't a number, the old width is kept.
void DeveloperSettingWidget::OnClickSave() {
    if (!IsExpanded()) return;
    using Key = PlayerLocalData::Key;
    auto& setting = *GameConfig::CurrentSetting;
    auto local = DataManager::Instance().Local;
    // If neither ownSize nor standardSize is on, DeviceSize is stored.
    setting.ScreenResMode = ownSize->value ? OwnSize : standardSize->value ? StandardSize : DeviceSize;
    Parse(width->value, setting.ScreenWidth);
    setting.AsyncLoading.Choose(loadAsync->value);
    setting.KeepAlive.Choose(keepAlive->value);
    local->Set(Key::Setting_ScreenResolutionMode, setting.ScreenResMode);
    local->Set(Key::Setting_ScreenWidth, setting.ScreenWidth);
    OnClickClose();
}
