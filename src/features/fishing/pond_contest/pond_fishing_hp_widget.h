#pragma once
#include "engine/ui/controls.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows how tired the fish on the line is, and how taut the line is.
class PondFishingHPWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Pond Fishing HP Widget";

    void FillHP(float value);         // the fish's remaining strength, 0 to 1; the bar fills as the fish tires
    void FillTension(float value);    // 0 to 100
    void SetFishResist(bool resists); // while the fish resists, its bar blinks
    float GetHPValue() const { return hpProgress1->value; } // what the bar shows, 0 to 1
    float GetTensionValue() const { return tensionProgress->value; }

protected:
    void OnUpdateState() override;

private:
    Child<SlideBar> hpProgress1{"Child/HP"}, hpProgress2{"Child/HP/Blink"}, tensionProgress{"Child/Tension"};
    Child<Element> overlay{"Child/HP/Blink/Bar"};
    bool isResist = false;
    float alphaTime = 0; // seconds since `isResist` changed
};
