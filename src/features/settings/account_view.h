#pragma once
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/items/price_view.h"

// The settings page for the player's account. Here they can link accounts of other services, and change their look.
class AccountView final : public Component {
public:
    void UpdateExternalAccountButton();
    void WaitPanelStop(); // called when the login hub responds

    void OnClickGoogle();
    void OnClickFacebook();
    void OnClickAvatarLook(); // leads to the screen for changing gender, hair and face
    void OnClickUserCenter(); // this and OnClickSwitchUser are for the publisher's account
    void OnClickSwitchUser();

private:
    void WaitPanelStart();

    Child<SpriteView> facebook{"Connect/Facebook"};
    Child<TextLabel> facebookLabel{"Connect/Facebook/Label"};
    Child<PriceView> avatarResetBtn{"Look/Change"};
    Child<SceneObject> userManager{"UserManager"};
    Child<TWaitPanel> waitPanel{"WaitPanel"};
};
