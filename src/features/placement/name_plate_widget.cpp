/*
 * Edits the text of a name plate and sends it once the text filter has accepted it. OnUpdateView
 * needs `plate` to be set and fills the field from it. OnInputChange then decides whether OK can
 * be pressed, and OnClickOK starts the filter, whose result arrives in OnFilterResult.
 */
#include "features/placement/name_plate_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "platform/text/text_service.h"
#include "protocol/artifact.h"
#include "protocol/table.h"
#include "requests/town/field_deco_requests.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/name_plate_data.h"
#include <algorithm>

COMPONENT(NamePlateWidget, PopupBaseTooltip, (), (OnInputChange, OnClickOK))

void NamePlateWidget::OnUpdateView() {
    title->Text = L10N(plate->ArtifactRef)->ExtName;
    uiInput->characterLimit = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::NamePlateTextLengthMax);
    uiInput->defaultText =
        plate->NamePlateDesc.empty() ? StringUtil::GetUIString("Tutorial_Chat") : plate->NamePlateDesc;
    // Stays off until OnInputChange finds a text that is neither empty nor the same as the current
    // one.
    okButton->enableButton = false;
    ShowCharacterCount();
}

void NamePlateWidget::ShowCharacterCount() {
    count->text = Format("{0}/{1}", StringUtil::GetUtf16Length(uiInput->value), uiInput->characterLimit);
}

void NamePlateWidget::OnInputChange() {
    if (!IsExpanded()) return;
    ShowCharacterCount();
    okButton->enableButton = !uiInput->value.empty() && uiInput->value != plate->NamePlateDesc;
}

void NamePlateWidget::OnClickOK() {
    if (!IsExpanded() || uiInput->value.empty()) return;
    auto onChecked = [SELF](int64_t code, std::string text) { OnFilterResult(text, code); };
    StartUnlessRunning(checking, StringUtil::FilterText(uiInput->value, onChecked, /*isStop=*/true));
}

void NamePlateWidget::OnFilterResult(std::string strResult, int64_t errorCode) {
    // The result comes in a callback, and the player may have closed the widget by then; in that
    // case nothing is sent.
    if (!IsExpanded()) return;
    if (StringUtil::AlertIfForbiddenWords(errorCode)) return;
    // Keeps the plate to a single line: "a", a line break and "b" become "a b".
    std::ranges::replace(strResult, '\n', ' ');
    NetworkHelper::SendNamePlateTextChange(int32_t(plate->ArtifactID), strResult);
    OnClickClose();
}
