#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"

// The head image of a player or an NPC in its frame, with their level in the corner.
//   portrait->SetHead(info->AvatarID, info->Head);      portrait->SetLevel(info->Level);
class PortraitView final : public Component {
public:
    void SetHead(int64_t avatarID, Ref<Orvo::AvatarHead> head); // null: the player hasn't chosen an image
    void SetPicture(Ref<gfx::Image> face);                      // shows a face such as an NPC's, in the plain frame
    void SetLevel(int number);                                  // 0: hides the level

private:
    Child<TextureView> picture{"Texture"}, frame{"Texture/Frame"};
    Child<TextLabel> level{"Level/Value"};
    Child<SceneObject> levelBadge{"Level"};
};
