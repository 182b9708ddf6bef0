/*
 * Registers samples that open the account widgets in chosen states. Some first write made-up data
 * into the shared managers and don't restore it.
 */
#include "core/game/game_manager.h"
#include "features/account/account_select_widget.h"
#include "features/account/account_widget.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

using AccountPage = AccountWidget::AccountWidgetState;

SAMPLE("Account Widget") { AccountWidget::Open(AccountPage::Reset); }
SAMPLE("Account Widget: a paid look") {
    DataManager::Instance().MyAvatar->OutfitOriginReplaced = true;
    AccountWidget::Open(AccountPage::ResetConfirm);
}
SAMPLE("Account Widget: another game") { AccountWidget::Open(AccountPage::Connect); }

SAMPLE("Account Select Widget") {
    GameManager->Account->Nickname = "Maple";
    GameManager->Account->Level = 4;
    auto other = New<AccountInfo>();
    other->Nickname = "Old Maple";
    other->Level = 21;
    // Both actions are null, so there is no choice to carry out. `isBaseExternal` keeps the device
    // button from logging out of Facebook.
    WidgetManager::Instance().Show<AccountSelectWidget>(
        [=](auto popup) { popup->SetAccountData(other, /*isBaseExternal=*/true, nullptr, nullptr); });
}
