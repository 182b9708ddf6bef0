#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

class CharacterAppearenceData;

// Shows the character of a ranked player, beside a list or at one of the places in the hall of fame. It can be turned
// by dragging. LookViews renders it.
class RankerLookView final : public Component {
public:
    Ref<CharacterAppearenceData> avatarAppearence; // null: nothing is shown

    void ShowAppearence();
    void HideAppearence();
    void ShowFameHallAppearence(int index);
    void HideFameHallAppearence(int index);
    void OnDrag(Vec2 pixels);
    void StartWinAnim(); // this and StartLoseAnim work only in the hall of fame
    void StartLoseAnim();

private:
    int fameHallCamIndex = -1; // the camera in the hall of fame; -1: the character is beside a list
};
