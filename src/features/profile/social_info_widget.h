#pragma once
#include "engine/ui/element.h"
#include "foundation/log/not_built.h"
#include "ui/framework/popups/popup_base_type1.h"

// The profile of an avatar. WidgetManager::ShowAvatarInfo shows it.
class SocialInfoWidget final : public PopupBaseType1 { // TODO all that it tells; the player's own has more
public:
    static constexpr char Id[] = "SocialInfo Widget", MyId[] = "MySocialInfo Widget";
    int64_t avatarID = 0;
    bool isConnectFromFriend = false; // opened from the list of friends
    bool isExistBackWidget = false;   // there is a screen behind it to return to

    void UpdateMyProfileThumbnail(Ref<gfx::Image>) { NotBuilt("the profile's picture"); }
};
