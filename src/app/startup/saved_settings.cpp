/*
 * Loads the saved settings into the current configuration and applies the resolution. Values that
 * were never saved keep their present setting or get a default.
 */
#include "app/startup/saved_settings.h"
#include "core/config/game_config.h"
#include "engine/device/device_info.h"
#include "engine/object/parse.h"
#include "engine/render/screen.h"
#include "platform/publisher/zentro_config.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"

namespace SavedSettings {
using Key = PlayerLocalData::Key;

namespace {
// Saves whether the player has chosen the compass or the bird's-eye view, for the next time the game starts.
struct ViewChoiceSaver final : Obj {
    Single subscription;
};
PerGame<ViewChoiceSaver> viewChoiceSaver;

// The present value serves as the default, so it must be valid before the call.
template<class T> void LoadSetting(Key key, T& setting) { setting = DataManager::Instance().Local->Get(key, setting); }

void LoadQuality() {
    auto& quality = GameConfig::CurrentSetting->Quality;
    // Devices with at most 1024 in the memory field default to Low, but a saved choice still wins.
    // The value is stored by name and parsed back.
    std::string name = Name(ThisDevice->memory <= 1024 ? GameConfig::QualityLevel::Low : quality);
    LoadSetting(Key::Setting_Quality, name);
    Parse(name, quality);
}

void LoadViewChoice() {
    auto local = DataManager::Instance().Local;
    auto& choice = GameConfig::CurrentSetting->CompassOrBirdsEyeView;
    choice = local->Get(Key::Setting_CompassOrBirdsEyeView, 1);
    // Subscribes after the loaded value is assigned. The subscription is kept in one place per
    // game, because this runs again whenever the front end opens.
    viewChoiceSaver->subscription.Set(
        choice.Subscribe(nullptr, [local](int32_t view) { local->Set(Key::Setting_CompassOrBirdsEyeView, view); }));
}

// Automatic mode takes the first listed width below the current one: 3840 gives 2560, 2560 gives
// 1920, and 1920 stays.
int WantedWidth() {
    constexpr int automatic = 1, chosen = 2;
    auto& setting = *GameConfig::CurrentSetting;
    if (setting.ScreenResMode == chosen && setting.ScreenWidth > 0) return setting.ScreenWidth;
    if (setting.ScreenResMode == automatic)
        for (int width : {2560, 1920})
            if (width < Screen->width) return width;
    return Screen->width;
}
}

void LoadSavedSetting() {
    auto& setting = *GameConfig::CurrentSetting;
    LoadQuality();
    for (auto* option : setting.Options) option->Load();
    LoadSetting(Key::Setting_ScreenResolutionMode, setting.ScreenResMode);
    setting.ScreenWidth = Screen->width;
    LoadSetting(Key::Setting_ScreenWidth, setting.ScreenWidth);
    LoadViewChoice();
    SetScreenResolution();
    LoadSetting(Key::Setting_CameraRotate, ZentroConfig->CameraType);
}

void SetScreenResolution() {
    int width = WantedWidth();
    // The height must be computed before the width is overwritten. Going from 2560x1440 to 1920
    // gives 1920 * 1440 / 2560 = 1080.
    Screen->height = width * Screen->height / Screen->width;
    Screen->width = width;
}
}
