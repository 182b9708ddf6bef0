/*
 * Each update compares the hub's link status with `isLogin` and sets sprite and text only on a
 * match; otherwise the button keeps its look.
 */
#include "features/account/google_login_button.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "platform/hub/quillon_hub_main.h"

COMPONENT(GoogleLoginButton, Component, (isLogin))

void GoogleLoginButton::Update() {
    if (QuillonHubMain::IsLoginBasicExternalAccount() != isLogin) return;
    Get<SpriteView>()->spriteName = isLogin ? "BtGreen" : "BtBlue";
    label->text = StringUtil::GetUIString(isLogin ? "Setting_GooglePlayConnected" : "Setting_GooglePlayDisconnected");
}
