/*
 * Takes the player's text through three steps: each edit is normalized and counted, the submitted
 * text goes to the filter, and the accepted text goes to the RankingWidget. The filter answers
 * through a callback, so OnFilterResult checks again that the popup is still open.
 */
#include "features/rankings/doddle_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "features/rankings/ranking_widget.h"
#include "platform/text/text_service.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"

COMPONENT(DoddleWidget, PopupBaseType1, (), (OnSubmitDoddle, OnClickDoddleChange))

void DoddleWidget::OnSetupView() {
    UseBackscreen();
    inputDoddle->characterLimit =
        BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FameHallCommentTextLengthMax);
    inputDoddle->defaultText = StringUtil::GetUIString("Tutorial_Chat");
    inputDoddle->Set("");
    // Called once by hand, so that the empty field starts with a count of 0 and a disabled button.
    OnSubmitDoddle();
}

void DoddleWidget::OnSubmitDoddle() {
    if (auto line = GUIUtil::ReplaceEnterKeyString(inputDoddle->value, 1); line != inputDoddle->value)
        inputDoddle->Set(line);
    // Counts UTF-16 units, so a character outside the basic plane, such as many emoji, counts as
    // 2.
    counter->text = ToNumberString(StringUtil::GetUtf16Length(inputDoddle->value)) + "/" +
                    ToNumberString(inputDoddle->characterLimit);
    okay->enableButton = !Trimmed(inputDoddle->value).empty();
}

void DoddleWidget::OnClickDoddleChange() {
    std::string comment(Trimmed(inputDoddle->value));
    if (!IsExpanded() || comment.empty()) return;
    auto onResult = [SELF](int64_t code, std::string text) { OnFilterResult(code, text); };
    // A second press while the filter is running starts no second check.
    StartUnlessRunning(filtering, StringUtil::FilterText(comment, onResult, /*isStop=*/true));
}

void DoddleWidget::OnFilterResult(int64_t errorCode, std::string text) {
    if (!IsExpanded() || StringUtil::AlertIfForbiddenWords(errorCode)) return; // closed, or the text was refused
    WidgetManager::Instance().TryWith<RankingWidget>([text](auto screen) { screen->SubmitComment(text); });
    OnClickClose();
}
