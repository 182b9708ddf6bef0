#include "features/settings/banned_slot.h"
#include "engine/object/component_type.h"
#include "features/settings/setting_widget.h"
#include "net/net_message_context.h"
#include "protocol/friend.h"
#include "requests/social/friend_requests.h"
#include "ui/framework/buttons/button_subject.h"
#include "ui/framework/widget_manager.h"

COMPONENT(BannedSlot, Component, (), (OnClickRemove))

void BannedSlot::SetData(Ref<Orvo::BlockAvatar> avatarInfo) {
    ButtonSubject::IgnoreTapsIfChanged(avatarID, avatarInfo->AvatarId, {remove});
    avatarID = avatarInfo->AvatarId;
    nickname->text = avatarInfo->Nickname;
}

void BannedSlot::OnClickRemove() {
    auto drop = [avatarID = avatarID] {
        WidgetManager::Instance().TryWith<SettingWidget>(
            [=](auto settings) { settings->RemoveBlockAvatarItem(avatarID); });
    };
    // The server reports BadAvatarId if an earlier tap has already unblocked the player. Both handlers must run even if
    // another response has made the list shorter, and this row is gone.
    NetworkHelper::SendBlockAvatarRemove(avatarID)->OnSuccess(drop)->OnCatch("BadAvatarId", drop);
}
