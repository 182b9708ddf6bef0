#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type1.h"
#include "ui/framework/previews/avatar_look_view.h"

class SocialData;

// The profile of an avatar, whose town can be visited from here: UIManager::ShowAvatarInfo. It is fetched from the server,
// unless it was lately or the avatar is the owner of the town on screen.
class SocialInfoWidget final
    : public PopupBaseType1 { // TODO friends, guild, credit, blocking and reports; the player's own
public:
    static constexpr char Id[] = "SocialInfo Widget", MyId[] = "MySocialInfo Widget";
    int64_t avatarID = 0;
    bool isConnectFromFriend = false; // opened from the list of friends
    bool isExistBackWidget = false;   // there is a screen behind it to return to

    static Ptr<SocialInfoWidget> Of(int64_t avatarID); // the one that is open
    void FetchData(int64_t fetchedAvatarID);           // from DataManager::SocialInfos, if it waits for this avatar
    void UpdateMyProfileThumbnail(Ref<gfx::Image>);

    void OnClickClose() override;
    void OnClickVisitTown() { Visit(/*itsHouse=*/false); }
    void OnClickVisitHome() { Visit(/*itsHouse=*/true); }

protected:
    void OnSetupView() override;
    void OnEndExpand() override;
    void OnBeginShrink() override;

private:
    void ResetLayOut();
    void UpdateEmptyView();
    void FetchDataToView();
    void SetFameIcon(int32_t fameRef);
    void SetCharacterAppearence();
    void ShowLook();
    void Visit(bool itsHouse);
    bool IsResident() const; // the owner of the town on screen

    Ref<SocialData> socialData; // none while it is being fetched

    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
    Child<SceneObject> info{"Child/Info"}, townButton{"Child/TownButton"}, homeButton{"Child/HomeButton"};
    Child<TButtonEnabler> townEnabler{"Child/TownButton"}, homeEnabler{"Child/HomeButton"};
    Child<PortraitView> portrait{"Child/Info/User"};
    Child<TextLabel> nickname{"Child/Info/Name"}, greeting{"Child/Info/GreetingInput/Label"},
        fameName{"Child/Info/Fame/Label"};
    Child<SpriteView> fameIcon{"Child/Info/Fame"};
    Child<AvatarLookView> avatarLookView{"Child/Character/BG"};
    Child<TextureView> figure{"Child/Character/Mask"};
};
