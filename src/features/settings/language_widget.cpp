/*
 * Asks about a restart if another language is selected, and otherwise just closes the popup.
 */
#include "features/settings/language_widget.h"
#include "engine/object/component_type.h"

COMPONENT(LanguageWidget, PopupBaseType1, (), (OnClickSubmit))

void LanguageWidget::OnClickSubmit() {
    if (languageView->HasChosenAnother())
        languageView->AskToChange();
    else
        Hide();
}
