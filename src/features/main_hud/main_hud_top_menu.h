#pragma once
#include "engine/ui/controls.h"

// The buttons beside the player's level: ranking (with an icon for the player's fame), events and missions.
class MainHUDTopMenu final : public Component {
public:
    void Show(bool showsRanking, bool showsLoginEvent, bool showsMission);
    void Hide() { Show(false, false, false); }
    void UpdatePosition() { grid->Reposition(); }
    void ResetFX() { fameFlash->SetActive(false); }
    void UpdateNewIcons();
    void UpdateFameIcons();
    void PlayFameFX() { fameFlash->PlayOnce(); }

    static bool IsNewEvent();
    static bool IsNewMission(); // whether a mission's reward can be collected
    static bool IsNewFbInvite();
    // Returns true if the player's grade of fame has changed, if the daily ranking that they last saw has closed, or if
    // they left a reward there uncollected.
    static bool IsNewRanking();

    Ptr<SceneObject> GetRankingTarget() const { return ranking; }
    Ptr<SceneObject> GetLoginEventTarget() const { return loginEvent; }
    Ptr<SceneObject> GetMissionCenterTarget() const { return missionCenter; }

private:
    Child<GridLayout> grid{"LT/V/TGrid"};
    Child<SceneObject> ranking{"LT/V/TGrid/Ranking"}, loginEvent{"LT/V/TGrid/LoginEvent"};
    Child<SceneObject> missionCenter{"LT/V/TGrid/MissionCenter"};
    Child<SpriteView> fameIcon{"LT/V/TGrid/Ranking/Icon"};
    Child<SpriteLoop> fameFlash{"LT/V/TGrid/Ranking/FX"};
};
