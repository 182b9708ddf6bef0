/*
 * Drives one popup whose page is chosen by `state`. Open and Confirm fill in that state from the
 * callback they give to Show, and the view methods derive everything visible from it: texts, the
 * active button, position and price. Submitting hides the popup and continues with the page's next
 * step, while closing a confirmation also leads back to the basic UI state.
 */
#include "features/account/account_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "platform/hub/quillon_hub_main.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/look_states.h"

COMPONENT(AccountWidget, PopupBaseType1, (), (OnClickSubmit, OnClickGoogle))

void AccountWidget::Open(AccountWidgetState state) {
    WidgetManager::Instance().Show<AccountWidget>([=](auto popup) { popup->state = state; });
}

void AccountWidget::Confirm(int crystals, Action<> onConfirmed) {
    WidgetManager::Instance().Show<AccountWidget>([=](auto popup) {
        popup->state = AccountWidgetState::ResetConfirm;
        popup->price = crystals;
        popup->onConfirmed = onConfirmed;
    });
}

// Returns the string key of the page's description. The empty result is reached only by a value
// outside the enum.
static const char* AccountTextOf(AccountWidget::AccountWidgetState state) {
    switch (state) {
    case AccountWidget::AccountWidgetState::Reset: return "AvatarReset_Desc";
    case AccountWidget::AccountWidgetState::ResetConfirm: return "AvatarReset_Confirm";
    case AccountWidget::AccountWidgetState::Connect: return "LoadAccount_Desc";
    }
    return "";
}

bool AccountWidget::IsResetConfirmPage() const { return state == AccountWidgetState::ResetConfirm; }

void AccountWidget::OnSetupView() {
    Action<> keepTouches = [] {}; // without a handler, an undimmed backdrop would let touches through
    // The new look must stay clearly visible while the player decides, so the confirmation page
    // keeps its backdrop undimmed.
    UseBackscreen(keepTouches, /*dimBackground=*/!IsResetConfirmPage());
}

void AccountWidget::OnUpdateView() {
    bool connects = state == AccountWidgetState::Connect;
    title->StringID = connects ? "LoadAccount_Title" : "AvatarReset_Title";
    uiDesc->text = StringUtil::GetUIString(AccountTextOf(state));
    // Either the general buttons or the Google button is active, depending on the page.
    buttons->SetActive(!connects);
    btnGoogle->SetActive(connects);
    constexpr float Aside = 250; // moves the popup right, because the avatar with the new look is in the left half
    viewTransform->position.x = IsResetConfirmPage() ? Aside : 0;

    cost->SetActive(price > 0);
    if (price > 0) cost->Set(TItem::Crystals(price));
}

void AccountWidget::OnClickSubmit() {
    if (!IsExpanded()) return;
    Hide();
    // The Connect page matches neither condition, so submitting there would only hide the popup.
    if (state == AccountWidgetState::Reset) UIManager::Instance().ChangeState(New<UIStateChangeAvatar>());
    if (IsResetConfirmPage()) Call(onConfirmed);
}

void AccountWidget::OnClickGoogle() { QuillonHubMain::LoginBasicExternalAccount(); }

void AccountWidget::OnClickClose() {
    Hide();
    if (IsResetConfirmPage()) UIManager::Instance().ChangeToBasicState();
}
