/*
 * Puts the town's name into an input field, keeps the text to one line while the player types, and
 * sends it once the filter has accepted it. OnInputChange updates the counter and the button,
 * OnClickOK starts the filter, and OnFilterResult sends the name and closes the screen.
 */
#include "features/towns/town_name_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "platform/text/text_service.h"
#include "requests/town/town_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"

COMPONENT(TownNameWidget, PopupBaseTooltip, (), (OnInputChange, OnClickOK))

void TownNameWidget::OnUpdateView() {
    auto& data = DataManager::Instance();
    std::string name = data.Town->Name;
    uiInput->kind = TextInput::Kind::AutoCorrect;
    uiInput->selectsAllOnFocus = false;
    uiInput->characterLimit = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::TownNameLengthMax);
    // A town without a name gets a suggestion made from the player's nickname.
    uiInput->Set(name.empty() ? StringUtil::GetUIString("Town", data.MyAvatar->Nickname.Get()) : name);
    ShowCharacterCount();
    okButton->enableButton = false; // disabled until the player edits the name
}

// Counts UTF-16 units, so an emoji such as a smiley uses up two. Needs characterLimit to be set
// already.
void TownNameWidget::ShowCharacterCount() {
    counter->text =
        ToNumberString(StringUtil::GetUtf16Length(uiInput->value)) + "/" + ToNumberString(uiInput->characterLimit);
}

void TownNameWidget::OnInputChange() {
    constexpr int linesOnTheSign = 1;
    if (!IsExpanded()) return;
    // The field is written only if the line limit changed the text.
    if (auto fitted = GUIUtil::ReplaceEnterKeyString(uiInput->value, linesOnTheSign); fitted != uiInput->value)
        uiInput->Set(fitted);
    ShowCharacterCount();
    okButton->enableButton = !uiInput->value.empty();
}

void TownNameWidget::OnClickOK() {
    if (!IsExpanded() || uiInput->value.empty()) return;
    auto onResult = [SELF](int64_t code, std::string name) { OnFilterResult(code, name); };
    // The running check is kept in `filtering`, so that pressing again doesn't start a second one.
    StartUnlessRunning(filtering, StringUtil::FilterText(uiInput->value, onResult, /*isStop=*/true));
}

// Sends the name that the filter hands back, not what is in the field by now.
void TownNameWidget::OnFilterResult(int64_t errorCode, std::string name) {
    if (!IsExpanded()) return; // the player has closed the screen in the meantime
    if (StringUtil::AlertIfForbiddenWords(errorCode)) return;
    NetworkHelper::SendTownNameChange(name);
    OnClickClose();
}
