/*
 * Checks the typed code against the stored hash and sends the request that sets or removes the
 * lock. OnSetupView prepares the field for the chosen mode, OnChanged removes spaces during
 * typing, and OnClickSend validates and sends. A lock kept outside the popup prevents a second
 * request while one is running.
 */
#include "ui/framework/popups/password_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "requests/avatar/parent_control_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "ui/framework/screen_messages.h"
#include "ui/framework/widget_manager.h"

COMPONENT(PasswordWidget, PopupBaseType1, (), (OnClickSend, OnChanged))

static constexpr size_t CodeLength = 4;

// Returns the code in the form that the server stores, or an empty string if `entry` isn't a code.
static std::string HashOfCode(const std::string& entry) {
    int number = 0;
    // "1234" can pass, "123" is too short, and "-123" has the right length but starts with a sign.
    // The length is checked first, so entry[0] exists.
    bool isCode = entry.size() == CodeLength && entry == Trimmed(entry) && entry[0] != '-' && Parse(entry, number);
    return isCode ? StringUtil::MD5HashCrypt(entry) : "";
}

void PasswordWidget::OnSetupView() {
    UseBackscreen();
    description->text =
        StringUtil::GetUIString(isLockMode ? "Setting_ProtectionDesc_SetPswd" : "Setting_ProtectionDesc_EnterPswd");
    // The same length that HashOfCode demands, so a longer entry can't be typed.
    passwordEdit->characterLimit = CodeLength;
    passwordEdit->selectsAllOnFocus = false;
    passwordEdit->defaultText = isLockMode ? StringUtil::GetUIString("Setting_ProtectionPswd") : "";
}

void PasswordWidget::OnChanged() {
    std::string entry = passwordEdit->value;
    // Writes to the field only if a space was removed. If Set leads to another call of OnChanged,
    // that call finds no spaces and stops.
    if (std::erase(entry, ' ') > 0) passwordEdit->Set(entry);
}

void PasswordWidget::OnClickSend() {
    // An empty field is ignored, without the alert for a wrong code.
    if (passwordEdit->value.empty()) return;
    std::string entered = HashOfCode(passwordEdit->value);
    std::string stored = DataManager::Instance().MyAvatar->ParentControlPassward;
    // HashOfCode returns an empty string for a malformed entry, which is refused even if no code
    // is stored. With none stored, a well-formed code is enough; otherwise the hashes must match,
    // in both modes.
    if (entered.empty() || (!stored.empty() && stored != entered)) {
        WidgetManager::Instance().AlertWithString(
            AlertMessageType::Prohibition, StringUtil::GetUIString("Alert_WrongPswd"));
        return;
    }
    auto changes = LockStorage->ParentControl; // still locked if the player closes this popup and opens it again
    // Taken only after the checks, so a refused entry doesn't hold the lock. While another request
    // holds it, a click does nothing.
    if (!changes->TryLock()) return;
    auto request = isLockMode ? NetworkHelper::SendParentControlModify(parentControlMode, entered)
                              : NetworkHelper::SendParentControlRemove();
    request->Unlock(changes)
        ->OnSuccess([] { RefreshScreen("Setting Widget", "ChangeParentControl"); }) // even if this popup has closed
        ->Then(object, [SELF] { Hide(); });
}
