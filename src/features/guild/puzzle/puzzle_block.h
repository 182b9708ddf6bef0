#pragma once
#include "engine/ui/element.h"

// A block on the board that the player still has to confirm. Until then, they can drag it to another cell.
class PuzzleBlock final : public Component {
public:
    int blockRef = 0, cell = 0;

    void Show(int newBlockRef);
    void PutOn(int newCell, Vec3 place);
    void Hide() { SetActive(false); }
    bool IsShown() const { return object->ActiveSelf(); }

    void OnPress(bool down);
    void OnDrag(Vec2 delta); // in pixels

private:
    Vec3 lastPlace;
    bool isMoved = false;
    Child<SpriteView> color{"Color"};
    Child<SceneObject> buttons{"Buttons"};
};
