#pragma once
#include "engine/ui/element.h"

// Shows the owner of the current town in the HUD's upper left corner. At home, it only shows the player's portrait.
class HUDOwnerCard final : public Component {
public:
    void UpdateAvatarPic(int64_t ownerID);
    void UpdateResidentInfo(); // shows the owner's name, level and relation to the player

    Child<TextureView> picture{"AvatarPic"};
    Child<SceneObject> favor{"Favor", optional};

private:
    Child<SpriteView> frame{"ForeFrame"}, background{"BG"}, relation{"Relation", optional};
    Child<TextLabel> townName{"TownName", optional}, level{"Lv/Value", optional};
};
