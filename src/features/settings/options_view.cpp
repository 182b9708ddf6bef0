/*
 * Shows settings kept in different places and writes each back in its own way. Options of the
 * device take effect in their handlers, the private chat goes into the shared `preferences`, the
 * town chat is sent at once, and day and night wait for SendDayAndNight. UpdateView has to run
 * before that, because it stores the state with which SendDayAndNight compares. In groups of
 * toggles, a toggle's position decides which value of an array it stands for.
 */
#include "features/settings/options_view.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/quality/quality_controller.h"
#include "engine/object/component_type.h"
#include "platform/publisher/zentro_adapter.h"
#include "platform/publisher/zentro_config.h"
#include "requests/social/chat_requests.h"
#include "requests/town/town_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/town/town_data.h"
#include "world/cached_scene_objects.h"
#include <array>

COMPONENT(LockableOption, Component)
COMPONENT(OptionsView, Component, (),
    (OnClickToggleQuality, OnClickToggleDiaDoubleTouch, OnClickToggleChat, OnClickToggleCameraRotate,
        OnClickToggleTownChat, OnClickToggleViewButton))

using SettingKey = PlayerLocalData::Key;
using GameConfig::CurrentSetting, GameConfig::QualityLevel;
using Orvo::TownDayNightState, Orvo::ParentControlMode;

static constexpr auto PrivateChat = PreferenceChoices::Type::OneToOneChatPropose;
static constexpr int TurnsCamera = 0, KeepsCamera = 2; // values of ZentroConfig->CameraType
// These values are in the same order as their toggles on the screen.
static constexpr std::array QualityLevels{QualityLevel::High, QualityLevel::Normal, QualityLevel::Low};
static constexpr std::array DayNightStates{
    TownDayNightState::Normal, TownDayNightState::DayAlways, TownDayNightState::NightAlways};

// The padlock takes the place of the check box, so a locked option can't be tapped. The value is
// set even then, and is right as soon as the lock is gone.
void LockableOption::Show(bool value, bool isLocked) {
    check->value = value;
    check->SetActive(!isLocked);
    padlock->SetActive(isLocked);
}

// ---- groups of toggles with one choice

template<class Values, class Value> static void MarkOption(Ptr<SceneObject> grid, const Values& values, Value chosen) {
    // The grid needs at least as many children as there are values, or at() throws. If no value
    // equals `chosen`, all these toggles are off.
    for (size_t i = 0; i < values.size(); ++i) grid->Children().at(i)->Get<Toggle>()->value = values[i] == chosen;
}

template<class Values> static auto MarkedOption(Ptr<SceneObject> grid, const Values& values) {
    for (size_t i = 0; i < values.size(); ++i)
        if (grid->Children().at(i)->Get<Toggle>()->value) return values[i];
    // With no toggle on, the first value counts, for example High for the quality. If several are
    // on, the loop above returns the first of them.
    return values[0];
}

// ---- the view

void OptionsView::UpdateView() {
    auto& setting = *CurrentSetting;
    MarkOption(quality, QualityLevels, setting.Quality);
    cameraRotate->value = ZentroConfig->CameraType == TurnsCamera;
    MarkOption(viewButton, std::array{0, 1}, setting.CompassOrBirdsEyeView.Get());
    auto& data = DataManager::Instance();
    bool isOwnTown = data.IsInMyTown(); // only the owner can change the town's settings
    dayAndNight->SetActive(isOwnTown);
    townChat->SetActive(isOwnTown);
    // Remembered so that SendDayAndNight can tell whether the player has chosen something else.
    shownDayAndNight = data.Town->TownDayNightState;
    MarkOption(dayAndNightGrid, DayNightStates, shownDayAndNight);
    ApplyParentControl();
}

// Sets just the options that parents can lock, so it can run without resetting the other toggles.
// ProtectChat locks both the private and the town chat, ProtectCrystal only the double touch.
void OptionsView::ApplyParentControl() {
    auto& data = DataManager::Instance();
    bool isChatLocked = data.MyAvatar->IsParentControlValue(ParentControlMode::ProtectChat);
    bool areCrystalsLocked = data.MyAvatar->IsParentControlValue(ParentControlMode::ProtectCrystal);
    diaDoubleTouch->Show(CurrentSetting->DiaDoubleTouch, areCrystalsLocked);
    chat->Show(preferences->Get(PrivateChat), isChatLocked);
    townChat->Show(data.Town->ChatGroupState == Orvo::ChatGroupState::On, isChatLocked);
}

// ---- options of this device
// Check boxes with an OptionCheck component need no code here.

void OptionsView::OnClickToggleQuality() {
    auto level = MarkedOption(quality, QualityLevels);
    // exchange() stores the new level and returns the old one. If they are equal, nothing is
    // saved, traced or applied.
    if (std::exchange(CurrentSetting->Quality, level) == level) return;
    DataManager::Instance().Local->Set(SettingKey::Setting_Quality, Name(level));
    ZentroAdapter::TraceClientQuality(Name(level));
    // The controller is looked up when the job runs, and the scene may have none at that time. The
    // level is already saved by then.
    JobHelper::Push([level] {
        if (auto controller = GameManager->Scene->QualityController) controller->ApplyPreset(level);
    });
}

void OptionsView::OnClickToggleDiaDoubleTouch() { CurrentSetting->DiaDoubleTouch.Choose(diaDoubleTouch->Value()); }

void OptionsView::OnClickToggleCameraRotate() {
    // The box is on for the value 0 and off for 2. UpdateView reads it the same way.
    ZentroConfig->CameraType = cameraRotate->value ? TurnsCamera : KeepsCamera;
    DataManager::Instance().Local->Set(SettingKey::Setting_CameraRotate, ZentroConfig->CameraType);
}

void OptionsView::OnClickToggleViewButton() {
    CurrentSetting->CompassOrBirdsEyeView = MarkedOption(viewButton, std::array{0, 1});
}

// ---- options that the server saves

void OptionsView::OnClickToggleChat() { preferences->Set(PrivateChat, chat->Value()); }

void OptionsView::OnClickToggleTownChat() {
    // Sent with each tap, while the private chat above is only noted in `preferences`.
    NetworkHelper::SendChatGroupUpdate(townChat->Value() ? Orvo::ChatGroupState::On : Orvo::ChatGroupState::Off);
}

void OptionsView::SendDayAndNight() {
    auto state = MarkedOption(dayAndNightGrid, DayNightStates);
    // The new state becomes the one to compare with, so a second call without another change sends
    // nothing. From Normal to NightAlways, only the first call sends a request.
    bool isChanged = std::exchange(shownDayAndNight, state) != state;
    // UpdateView fills the toggles in other players' towns too and only hides them, so the town is
    // checked again before sending.
    if (isChanged && DataManager::Instance().IsInMyTown()) NetworkHelper::SendTownDayNightStateChangeReq(state);
}
