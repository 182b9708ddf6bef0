#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"

// Somebody's picture in its frame, with a level on its corner, as in the piece Portrait.
//   portrait->SetHead(info->AvatarID, info->Head);      portrait->SetLevel(info->Level);
class PortraitView final : public Component {
public:
    void SetHead(int64_t avatarID, Ref<Orvo::AvatarHead> head); // null: the picture of those who have chosen none
    void SetPicture(Ref<gfx::Image> face);                      // of an NPC, say: in the plain frame
    void SetLevel(int number);                                  // 0: none

private:
    Child<TextureView> picture{"Texture"}, frame{"Texture/Frame"};
    Child<TextLabel> level{"Level/Value"};
    Child<SceneObject> levelBadge{"Level"};
};
