#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type1.h"
#include "ui/framework/previews/avatar_look_view.h"

class RenderTexture;
class SocialData;

// Base of the player's own profile and of other players' profiles. Screens::ShowAvatarInfo opens either. The profile is
// requested from the server, unless that was done recently, or the avatar is the owner of the current town.
class ProfileScreen : public PopupBaseType1 {
public:
    int64_t avatarID = 0;
    bool isConnectFromFriend = false; // opened from the list of friends
    bool isExistBackWidget = false;   // there is a screen behind the profile to return to

    static const char* ScreenIdFor(int64_t avatarID);
    static Ptr<ProfileScreen> Of(int64_t avatarID); // this player's open profile; null: it isn't open
    void FetchData(int64_t fetchedAvatarID);        // reads SocialInfos if the screen is waiting for this player's data
    void UpdateMyProfileThumbnail(Ref<gfx::Image> picture) { portrait->SetPicture(picture); }

    void OnClickClose() override;
    void OnClickGuildInfo();

protected:
    void OnSetupView() override;
    void OnEndExpand() override { ShowLook(); }
    void OnBeginShrink() override;

    void ResetLayOut();
    Ref<Orvo::AvatarPreview> Preview() const; // null while it is loading, and for an unknown player
    virtual void ShowBaseInfo();              // only called if there is a preview
    virtual void UpdateGuildInfo();
    void ShowFace();
    void ShowFame(int32_t fameRef);
    void ShowCreditStanding(int32_t penaltyPoint);
    void ShowGuild(int64_t guildID, const std::string& name, int level, Ref<Orvo::GuildEmblem> emblem); // 0: no guild

    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
    Child<PortraitView> portrait{"Child/BaseInfo/User"};
    Child<TextLabel> nickname{"Child/BaseInfo/Name"};

private:
    void FetchDataToView();
    void SetCharacterAppearence();
    void ShowLook();
    void UpdateFrameEvent();

    Ref<SocialData> socialData; // null while it is loading
    Ref<RenderTexture> face;
    int64_t shownGuildID = 0;

    Child<SceneObject> baseInfo{"Child/BaseInfo"};
    Child<TextLabel> shardName{"Child/BaseInfo/ShardName"}, penaltyDesc{"Child/BaseInfo/PenaltyDesc"};
    Child<TextLabel> fameName{"Child/BaseInfo/Fame/Label"};
    Child<SpriteView> fameIcon{"Child/BaseInfo/Fame"};
    Child<TextLabel> friends{"Child/BaseInfo/Friend/Label"}, followers{"Child/BaseInfo/Follower/Label"};
    Child<SceneObject> guildView{"Child/BaseInfo/Guild/Joined"}, noGuild{"Child/BaseInfo/Guild/None"};
    Child<TextLabel> guildName{"Child/BaseInfo/Guild/Joined/Name"},
        guildLevel{"Child/BaseInfo/Guild/Joined/Level/Label"};
    Child<AvatarLookView> avatarLookView{"Child/BaseInfo/Character/BG"};
    Child<SpriteView> lookBackground{"Child/BaseInfo/Character/BG"};
    Child<TextureView> figure{"Child/BaseInfo/Character/Mask"};
    Child<SceneObject> frameEvent{"Child/BaseInfo/Character/FrameEvent"};
};
