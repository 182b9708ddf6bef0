/*
 * Declares the component that displays the player's progress and remembers the values on display,
 * so that Update only has to react to differences. Show sets which parts are visible and then
 * refreshes level and experience without animation.
 */
#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/element.h"

class HouseData;

// Level, experience, field points and interior points on the main HUD.
class MainHUDStats : public Component {
public:
    void Show(bool level, bool fieldPoint, bool interiorPoint);
    void Hide() { Show(false, false, false); }
    void ResetFX();
    void ForceUpdate();
    void PlayExpFX() {
        if (badge->ActiveSelf()) flash->PlayOnce();
    }
    Ptr<SceneObject> GetExpTarget() { return badge; } // where the reward effects fly to
    Ptr<SceneObject> GetFieldPointTarget() { return fieldPoint; }
    Ptr<SceneObject> GetInteriorPointTarget() { return interiorPoint; }

    void Update() override;

private:
    // With progress, a call moves the bar by one step at most, so it has to be repeated until the
    // target is reached. Without it, the target appears at once.
    void UpdateExp(int targetLevel, float targetExp, int maxExp, bool progress);
    void UpdateFieldPoint();
    void UpdateInteriorPoint(Ref<HouseData> house);

    Child<SceneObject> badge{"LT/H/Profile/Gauge/Lv"}, fieldPoint{"LT/H/FieldPoint"},
        interiorPoint{"LT/H/InteriorPoint"};
    Child<TextLabel> uiLevel{"LT/H/Profile/Gauge/Lv/Value"}, uiExpRate{"LT/H/Profile/Gauge/Rate"};
    Child<TextLabel> uiFPRate{"LT/H/FieldPoint/Rate"}, uiIPRate{"LT/H/InteriorPoint/Rate"};
    Child<SlideBar> uiExpSlider{"LT/H/Profile/Gauge"};
    Child<SpriteLoop> flash{"LT/H/Profile/Gauge/Lv/FX"};

    // -1 differs from a total of 0, so the first update also writes the label of a player without
    // points.
    int currentLevel = 0, currentMaxExp = 0, currentFieldPoint = -1, currentInteriorPoint = -1;
    float currentExp = 0;
};
