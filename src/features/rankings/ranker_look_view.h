#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

class CharacterAppearenceData;

// The figure of somebody who has a place, which the finger can turn: beside a list, or at one of the places of the fame
// hall. LookViews draws it.
class RankerLookView final : public Component {
public:
    Ref<CharacterAppearenceData> avatarAppearence; // without one nothing is shown

    void ShowAppearence();
    void HideAppearence();
    void ShowFameHallAppearence(int index);
    void HideFameHallAppearence(int index);
    void OnDrag(Vec2 pixels);
    void StartWinAnim(); // of the one in the fame hall
    void StartLoseAnim();

private:
    int fameHallCamIndex = -1; // -1: it stands beside a list
};
