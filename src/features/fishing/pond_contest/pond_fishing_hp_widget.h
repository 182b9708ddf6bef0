#pragma once
#include "engine/ui/controls.h"
#include "ui/framework/popups/popup_base_type1.h"

// How far the fish on the line is tired, and how taut the line is.
class PondFishingHPWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Pond Fishing HP Widget";

    void FillHP(float value);         // what is left of the fish's strength, of 1: the bar fills as it tires
    void FillTension(float value);    // of 100
    void SetFishResist(bool resists); // its bar then blinks
    float GetHPValue() const { return hpProgress1->value; } // as the bars show it, from 0 to 1
    float GetTensionValue() const { return tensionProgress->value; }

protected:
    void OnUpdateState() override;

private:
    Child<SlideBar> hpProgress1{"Child/HP"}, hpProgress2{"Child/HP/Blink"}, tensionProgress{"Child/Tension"};
    Child<Element> overlay{"Child/HP/Blink/Bar"};
    bool isResist = false;
    float alphaTime = 0; // since it began to resist
};
