#pragma once
#include "engine/ui/element.h"

// Who owns the town on screen, in the HUD's upper left corner. The player's own card has only the picture.
class HUDOwnerCard final : public Component {
public:
    void UpdateAvatarPic(int64_t ownerID);
    void UpdateResidentInfo(); // name, level, and what the owner is to the player

    Child<TextureView> picture{"AvatarPic"};
    Child<SceneObject> favor{"Favor", optional};

private:
    Child<SpriteView> frame{"ForeFrame"}, background{"BG"}, relation{"Relation", optional};
    Child<TextLabel> townName{"TownName", optional}, level{"Lv/Value", optional};
};
