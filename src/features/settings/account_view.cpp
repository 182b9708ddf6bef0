/*
 * Shows whether Facebook is linked and what a new look costs, and passes taps on to the services
 * that handle them. UpdateExternalAccountButton has to run again after a login or logout, as the
 * tap handlers redraw nothing themselves. Linking through the hub also starts a wait panel, which
 * ends when WaitPanelStop is called or when the time runs out.
 */
#include "features/settings/account_view.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/account/account_widget.h"
#include "features/avatar/avatar_change_widget.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/publisher/facebook_helper.h"
#include "platform/publisher/zentro_adapter.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(AccountView, Component, (),
    (OnClickGoogle, OnClickFacebook, OnClickAvatarLook, OnClickUserCenter, OnClickSwitchUser))

void AccountView::UpdateExternalAccountButton() {
    bool isLinked = FacebookHelper::IsLoggedIn();
    facebook->spriteName = isLinked ? "BtOrange" : "BtBlue";
    facebookLabel->text =
        StringUtil::GetUIString(isLinked ? "Setting_Facebook_Connected" : "Setting_Facebook_Disconnected");
    int price = AvatarChangeWidget::Price();
    avatarResetBtn->Set(TItem::Crystals(price));
    // At a price of 0, the double-click button is turned off.
    avatarResetBtn->object->Get<TDoubleClickButton>()->SetEnabled(price > 0);
    userManager->SetActive(ZentroAdapter::IsChannelZentro());
}

// ---- accounts of other services

void AccountView::OnClickGoogle() {
    WaitPanelStart();
    QuillonHubMain::LoginBasicExternalAccount();
}

void AccountView::OnClickFacebook() {
    if (FacebookHelper::IsLoggedIn())
        FacebookHelper::FBLogout();
    else
        FacebookHelper::FBLogin();
}

// If the hub has responded in time, the panel is already stopped when the timer fires, and no
// alert appears.
void AccountView::WaitPanelStart() {
    waitPanel->Play();
    After(2, [SELF] { // gives up, because the login hub may never respond
        if (!waitPanel->IsPlaying()) return;
        WaitPanelStop();
        WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_NoAccountToLink");
    });
}

void AccountView::WaitPanelStop() { waitPanel->Stop(); }

// ---- the player's own account

void AccountView::OnClickAvatarLook() {
    if (WidgetManager::Instance().IsActive(AccountWidget::Id)) return;
    // This only checks the funds; nothing is paid here. A player who can't afford the change is
    // led to the shop instead.
    if (!avatarResetBtn->CanPay()) return Screens::ShowDiamondShopWidget();
    AccountWidget::Open(AccountWidget::AccountWidgetState::Reset);
}

void AccountView::OnClickUserCenter() { ZentroAdapter::ShowUserCenter(); }

void AccountView::OnClickSwitchUser() { ZentroAdapter::Logout(/*force=*/false); }
