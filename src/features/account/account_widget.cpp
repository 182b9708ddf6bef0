#include "features/account/account_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/avatar/avatar_change_widget.h"
#include "platform/hub/quillon_hub_main.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/look_states.h"

COMPONENT(AccountWidget, PopupBaseType1, (), (OnClickSubmit, OnClickGoogle))

void AccountWidget::Open(AccountWidgetState state) {
    WidgetManager::Instance().Show<AccountWidget>([=](auto popup) { popup->state = state; });
}

void AccountWidget::OnUpdateView() {
    using enum AccountWidgetState;
    bool connects = state == Connect;
    title->StringID = connects ? "LoadAccount_Title" : "AvatarReset_Title";
    uiDesc->text = StringUtil::GetUIString(connects         ? "LoadAccount_Desc"
                                           : state == Reset ? "AvatarReset_Desc"
                                                            : "AvatarReset_Confirm");
    int price = AvatarChangeWidget::Price();
    cost->Set(TItem::Crystals(price));
    cost->SetActive(state == ResetConfirm && price > 0);
    buttons->SetActive(!connects);
    btnGoogle->SetActive(connects);
}

void AccountWidget::OnClickSubmit() {
    if (!IsExpanded()) return;
    Hide();
    if (state == AccountWidgetState::Reset) UIManager::Instance().ChangeState(New<UIStateChangeAvatar>());
    if (state == AccountWidgetState::ResetConfirm)
        WidgetManager::Instance().TryWith<AvatarChangeWidget>([](auto screen) { screen->SendOutfit(); });
}

void AccountWidget::OnClickGoogle() { QuillonHubMain::LoginBasicExternalAccount(); }

void AccountWidget::OnClickClose() {
    Hide();
    if (state == AccountWidgetState::ResetConfirm) UIManager::Instance().ChangeToBasicState();
}
