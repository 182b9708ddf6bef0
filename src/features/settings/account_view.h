#pragma once
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/items/price_view.h"

// The settings' page of the player's account: linked ones, and a new look.
class AccountView final : public Component {
public:
    void UpdateExternalAccountButton();
    void WaitPanelStop(); // the hub has answered

    void OnClickGoogle();
    void OnClickFacebook();
    void OnClickAvatarLook(); // another gender, hair and face
    void OnClickUserCenter(); // of the publisher, as the next one
    void OnClickSwitchUser();

private:
    void WaitPanelStart();

    Child<SpriteView> facebook{"Connect/Facebook"};
    Child<TextLabel> facebookLabel{"Connect/Facebook/Label"};
    Child<PriceView> avatarResetBtn{"Look/Change"};
    Child<SceneObject> userManager{"UserManager"};
    Child<TWaitPanel> waitPanel{"WaitPanel"};
};
