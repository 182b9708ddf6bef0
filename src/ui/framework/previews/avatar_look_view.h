#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

class CharacterAppearenceData;

// Lets the player turn the avatar that LookViews draws for a screen. There is only one such avatar at a time.
//   view->avatarAppearence = look;  view->ShowAppearence(false, 1);  picture->texture = views.characterViewRT;
class AvatarLookView final : public Component {
public:
    Ref<CharacterAppearenceData> avatarAppearence; // null: ShowAppearence does nothing

    void ShowAppearence(bool ignoreReset, float viewportSize); // ignoreReset: keeps the last rotation
    void HideAppearence();                                     // also resets the rotation
    void OnDrag(Vec2 pixels);

private:
    float savedTurn = 0; // the player's rotation of the figure, in degrees
};
