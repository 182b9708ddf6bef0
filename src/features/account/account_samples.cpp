#include "features/account/account_widget.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"

using AccountPage = AccountWidget::AccountWidgetState;

SAMPLE("Account Widget") { AccountWidget::Open(AccountPage::Reset); }
SAMPLE("Account Widget: a paid look") {
    DataManager::Instance().MyAvatar->OutfitOriginReplaced = true;
    AccountWidget::Open(AccountPage::ResetConfirm);
}
SAMPLE("Account Widget: another game") { AccountWidget::Open(AccountPage::Connect); }
