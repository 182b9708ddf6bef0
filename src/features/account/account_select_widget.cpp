/*
 * Lets the player choose between this device's game and the one on the linked account.
 * SetAccountData has to come before the first OnUpdateView, which reads the account without a null
 * check. Each choice calls its action and hides the popup; the external game needs the
 * confirmation view first.
 */
#include "features/account/account_select_widget.h"
#include "core/game/game_manager.h"
#include "core/locale/locale.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "engine/time/local_clock.h"
#include "foundation/time/time_util.h"
#include "platform/publisher/facebook_helper.h"
#include "ui/framework/widget_manager.h"

COMPONENT(AccountSelectWidget, PopupBaseType1, (), (OnClickDevice, OnClickExternal, OnClickOK, OnClickCancel))

void AccountSelectWidget::SetAccountData(
    Ref<AccountInfo> external, bool isBaseExternal, Action<> onSelectCurrent, Action<> onSelectExternal) {
    externalAccountInfo = std::move(external);
    this->isBaseExternal = isBaseExternal;
    this->onSelectCurrent = std::move(onSelectCurrent);
    this->onSelectExternal = std::move(onSelectExternal);
}

static std::string TimeOfLogin(int64_t milliseconds) { // since 1970
    if (milliseconds <= 0) return "-";
    // The time is cut to whole seconds: 90,500 ms counts as 90 s.
    return StringUtil::GetPastTimeSpanString(LocalClock::Now(), ToDateTimeFromEpoch(milliseconds / 1000));
}

void AccountSelectWidget::OnUpdateView() {
    auto& device = *GameManager->Account;
    deviceName->text = device.Nickname;
    deviceLevel->text = std::to_string(device.Level);
    externalName->text = chosenName->text = externalAccountInfo->Nickname;
    externalLevel->text = std::to_string(externalAccountInfo->Level);
    loginTime->text = TimeOfLogin(externalAccountInfo->LastAccessTime);
    // Every refresh returns to the selection and drops a word that was being typed.
    SetConfirmationVisible(false);
}

void AccountSelectWidget::SetConfirmationVisible(bool on) {
    selectView->SetActive(!on);
    confirmView->SetActive(on);
    inputCode->Set("");
}

void AccountSelectWidget::OnClickDevice() {
    if (!IsExpanded()) return;
    Call(onSelectCurrent);
    // A social network's login is given up along with its game; an app store account isn't
    // touched.
    if (!isBaseExternal) FacebookHelper::FBLogout();
    Hide();
}

// Going back can't give up this device's game: it leaves the confirmation, or else counts as
// choosing the device.
void AccountSelectWidget::OnNavigateBack() { confirmView->ActiveSelf() ? OnClickCancel() : OnClickDevice(); }

void AccountSelectWidget::OnClickOK() {
    if (!IsExpanded()) return;
    std::string word(Trimmed(inputCode->value));
    // Blanks around the word and its case don't matter. After a wrong word the popup stays open
    // for another try.
    if (!Locale::Current()->Culture()->EqualsIgnoringCase(word, StringUtil::GetAppUIString("AccountConfirm_Password")))
        return WidgetManager::Instance().AlertWithString(
            AlertMessageType::Prohibition, StringUtil::GetAppUIString("AccountConfirm_Alert_IncorrectPassword"));
    Call(onSelectExternal);
    Hide();
}
