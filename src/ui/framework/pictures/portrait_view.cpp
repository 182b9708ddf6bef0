/*
 * Shows either a player's head or a given face in one picture, with an optional level badge.
 * SetHead leaves the picture, the frame and a possible download to EngineUtil, while SetPicture
 * sets both directly.
 */
#include "ui/framework/pictures/portrait_view.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "platform/in_game_tools.h"
#include "protocol/avatar.h"
#include "ui/framework/pictures/head_pictures.h"

COMPONENT(PortraitView, Component)

void PortraitView::SetHead(int64_t avatarID, Ref<Orvo::AvatarHead> head) {
    EngineUtil::SetHead(picture, avatarID, head);
}

void PortraitView::SetPicture(Ref<gfx::Image> face) {
    // A head that is still being downloaded would later replace the face.
    if (auto tools = GameManager->Tools) tools->profileDownloader->Cancel(picture->object);
    picture->texture = face;
    // Replaces the frame that an earlier SetHead may have left.
    frame->texture = ResourceHelper::GetHeadImageFrameTexture(0);
}

void PortraitView::SetLevel(int number) {
    // Negative numbers hide the badge too. The text is still written, but isn't seen.
    levelBadge->SetActive(number > 0);
    level->text = std::to_string(number);
}
