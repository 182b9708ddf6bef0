#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"

// A kind of block, with the goods that it costs, and how many of them the player has. Dragging it upwards pulls out a
// block to place.
class PuzzleItemSlot final : public Component {
public:
    void UpdateView(Ref<Blueprint::GuildPuzzleBlock> block, bool locked);

    void OnDrag(Vec2);

private:
    bool isLock = true;
    Child<TextureView> icon{"Normal/Icon"};
    Child<TextLabel> count{"Normal/Count"};
    Child<SpriteView> color{"Normal/Color"}, dragged{"Select/Color"};
    Child<SceneObject> veil{"Normal/Veil"};
};
