// The MySocialInfoWidget panel on which the player changes their name.
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/parse.h"
#include "engine/object/text_marks.h"
#include "features/profile/my_social_info_widget.h"
#include "net/net_message_context.h"
#include "platform/text/text_service.h"
#include "protocol/avatar.h"
#include "requests/avatar/profile_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/labels/player_facts.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

static int PriceOfNewName() { // the first two changes are free
    constexpr int FreeChanges = 2;
    // The count is of changes already made: 0 and 1 give a price of 0, and from 2 on the constant
    // applies.
    bool isFree = DataManager::Instance().MyAvatar->NicknameChangeCount < FreeChanges;
    return isFree ? 0 : BlueprintStorage::GetConstantInt(Blueprint::ConstantType::NicknameChangeCrystal);
}

void MySocialInfoWidget::OnClickEditName() {
    newNickname->characterLimit = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::NicknameLengthMax);
    newNickname->defaultText = StringUtil::GetUIString("Tutorial_Chat");
    newNickname->Set("");
    // Called directly to bring the counter up to date for the emptied field. The limit must be set
    // by then: with a limit of 12, the label reads "0/12".
    OnSubmitNickName();
    oldNickname->text = Preview()->Nickname;
    namePrice->Set(TItem::Crystals(PriceOfNewName()));
    editNameTooltip->SetActive(true);
}

void MySocialInfoWidget::OnSubmitNickName() {
    // The field is written only if the replacement changed something. The length is counted
    // afterwards, so it fits the text that remains.
    if (auto line = GUIUtil::ReplaceEnterKeyString(newNickname->value, 1); line != newNickname->value)
        newNickname->Set(line);
    nameLength->text = ToNumberString(StringUtil::GetUtf16Length(newNickname->value)) + "/" +
                       ToNumberString(newNickname->characterLimit);
}

void MySocialInfoWidget::OnClickNameChange() {
    std::string name(Trimmed(newNickname->value));
    auto& widgets = WidgetManager::Instance();
    bool isTooShort =
        StringUtil::GetUtf16Length(name) < BlueprintStorage::GetConstantInt(Blueprint::ConstantType::NicknameLengthMin);
    // The stored nickname is escaped, as SendName leaves it, so it is unescaped before the
    // comparison. An unchanged name gets the same hint as one that is too short.
    if (isTooShort || name == UnescapeMarkup(Preview()->Nickname))
        return widgets.AlertWithString(AlertMessageType::Prohibition, EngineUtil::GetNameLengthHint());
    if (name.find("  ") != name.npos) return widgets.Alert(AlertMessageType::Prohibition, "Alert_NickNamePattern");
    auto onChecked = [SELF](int64_t code, std::string checked) { OnNameChecked(code, checked); };
    // The check is held in nameCheck, through which OnClickEmpty can stop it.
    StartUnlessRunning(nameCheck, StringUtil::FilterText(name, onChecked, /*isStop=*/true));
}

void MySocialInfoWidget::OnNameChecked(int64_t code, std::string name) {
    // The verdict comes later, when the screen may already have closed. Nothing has been sent to
    // the server at this point.
    if (!IsExpanded() || StringUtil::AlertIfForbiddenWords(code)) return;
    if (!namePrice->CanPay()) {
        UIManager::Instance().ChangeToBasicState();
        return Screens::ShowDiamondShopWidget();
    }
    // The name is escaped only for display in the question. SendName gets it as typed and escapes
    // it itself when storing it.
    QuestionWidget::Ask(
        object, StringUtil::GetUIString("Question_NameSubmit", EscapeMarkup(name)), [SELF, name] { SendName(name); });
}

void MySocialInfoWidget::SendName(std::string name) {
    // The lock is tied to the request, so confirming again while it is held sends nothing.
    if (!requests->TryLock()) return;
    // The profile changes only on success. After a failure, the old name and the open panel stay
    // as they are.
    auto onRenamed = [SELF, preview = Preview(), name] {
        preview->Nickname = EscapeMarkup(name);
        nickname->text = preview->Nickname;
        editNameTooltip->SetActive(false);
        WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_NickNameChanged");
    };
    NetworkHelper::SendAvatarNicknameChange(name)->Unlock(requests)->OnSuccess(object, onRenamed);
}
