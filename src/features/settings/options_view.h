#pragma once
#include "engine/ui/controls.h"
#include "features/settings/preference_choices.h"

// An option in whose place a padlock stands while parents have locked it.
class LockableOption final : public Component {
public:
    void Show(bool value, bool isLocked);
    bool Value() const { return check->value; }

private:
    Child<Toggle> check{"CheckBox"};
    Child<SceneObject> padlock{"Protected"};
};

// The settings' page of how the game looks, sounds and plays. What belongs to this device holds at once; what the server
// keeps is sent at once, or when the screen closes.
class OptionsView final : public Component {
public:
    Ref<PreferenceChoices> preferences; // of the screen

    void UpdateView();
    void ApplyParentControl(); // what parents have locked can't be changed here
    void SendDayAndNight();    // if the player has chosen another state for his town

    void OnClickToggleQuality();
    void OnClickToggleDiaDoubleTouch(); // whether spending crystals takes a second tap
    void OnClickToggleChat();           // whether others may propose a private chat
    void OnClickToggleCameraRotate();
    void OnClickToggleTownChat();
    void OnClickToggleViewButton();

private:
    Child<SceneObject> quality{"Quality/Grid"}, viewButton{"ViewButton/Grid"}, dayAndNight{"DayAndNight"},
        dayAndNightGrid{"DayAndNight/Grid"};
    Child<Toggle> cameraRotate{"Other/Grid/5"};
    Child<LockableOption> diaDoubleTouch{"Other/Grid/1"}, chat{"Other/Grid/2"}, townChat{"Other/Grid/6"};
};
