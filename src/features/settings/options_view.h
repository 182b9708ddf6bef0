#pragma once
#include "engine/ui/controls.h"
#include "features/settings/preference_choices.h"

// A check box for an option. If parental control locks the option, a padlock is shown instead.
class LockableOption final : public Component {
public:
    void Show(bool value, bool isLocked);
    bool Value() const { return check->value; }

private:
    Child<Toggle> check{"CheckBox"};
    Child<SceneObject> padlock{"Protected"};
};

// The settings page for graphics, sound and controls. Options saved on this device take effect immediately. Of those
// that the server saves, town chat is sent immediately, and the others by the SettingWidget.
class OptionsView final : public Component {
public:
    Ref<PreferenceChoices> preferences; // shared with the SettingWidget, which sends them

    void UpdateView();
    void ApplyParentControl(); // locks the options that parental control protects
    void SendDayAndNight();    // sends the option for day and night, if the player has changed it

    void OnClickToggleQuality();
    void OnClickToggleDiaDoubleTouch(); // changes whether spending crystals takes a second tap
    void OnClickToggleChat();           // changes whether other players can propose a private chat
    void OnClickToggleCameraRotate();
    void OnClickToggleTownChat();
    void OnClickToggleViewButton();

private:
    Orvo::TownDayNightState shownDayAndNight = {}; // the last choice that was shown or sent
    Child<SceneObject> quality{"Quality/Grid"}, viewButton{"ViewButton/Grid"}, dayAndNight{"DayAndNight"},
        dayAndNightGrid{"DayAndNight/Grid"};
    Child<Toggle> cameraRotate{"Other/Grid/5"};
    Child<LockableOption> diaDoubleTouch{"Other/Grid/1"}, chat{"Other/Grid/2"}, townChat{"Other/Grid/6"};
};
