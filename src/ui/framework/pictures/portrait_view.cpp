#include "ui/framework/pictures/portrait_view.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "protocol/avatar.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

COMPONENT(PortraitView, Component)

// TODO through EngineUtil::SetHead, which also fetches the pictures that players have uploaded
void PortraitView::SetHead(int64_t avatarID, Ref<Orvo::AvatarHead> head) {
    auto& data = DataManager::Instance();
    if (data.MyAvatar && avatarID == data.MyAvatarID) head = data.MyAvatar->Head;
    int builtIn = head ? std::max(head->HeadImageId, 0) : 0;
    picture->texture = ResourceHelper::GetHeadTexture("Head" + std::to_string(builtIn));
    frame->texture = ResourceHelper::GetHeadImageFrameTexture(head ? head->HeadImageFrameId : 0);
}

void PortraitView::SetPicture(Ref<gfx::Image> face) {
    picture->texture = face;
    frame->texture = ResourceHelper::GetHeadImageFrameTexture(0);
}

void PortraitView::SetLevel(int number) {
    levelBadge->SetActive(number > 0);
    level->text = std::to_string(number);
}
