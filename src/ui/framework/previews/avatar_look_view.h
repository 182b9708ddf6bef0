#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

class CharacterAppearenceData;

// Lets the finger turn the avatar that LookViews draws for a screen. There is only one such avatar at a time.
//   view->avatarAppearence = look;  view->ShowAppearence(false, 1);  picture->texture = views.characterViewRT;
class AvatarLookView final : public Component {
public:
    Ref<CharacterAppearenceData> avatarAppearence; // without one nothing is shown

    void ShowAppearence(bool ignoreReset, float viewportSize); // ignoreReset: the new figure keeps the turn
    void HideAppearence();                                     // and forgets the turn
    void OnDrag(Vec2 pixels);

private:
    float savedTurn = 0; // degrees from where a new figure looks
};
