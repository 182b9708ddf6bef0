/*
 * Keeps two labels in step with a text field: the length is rewritten when the field reports a
 * change, while the hint is checked in each Update because it also depends on the focus.
 */
#include "ui/framework/labels/t_input_guide.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "foundation/go_action.h"
#include "foundation/text/format.h"

COMPONENT(TInputGuide, Component, (input, guideLabel, lengthLabel), (OnInputChanged))

void TInputGuide::OnEnable() {
    Component::OnEnable();
    // The handler from Start covers later changes, so the first count comes from here.
    OnInputChanged();
}

void TInputGuide::Start() {
    Component::Start();
    if (input) AddHandler(input->onChange, GOAction<>::New(object)->OnLive([SELF] { OnInputChanged(); })->ToAction());
}

void TInputGuide::OnInputChanged() {
    if (!input || !lengthLabel) return;
    lengthLabel->text = Format("{0}/{1}", StringUtil::GetUtf16Length(Trimmed(input->value)), input->characterLimit);
}

void TInputGuide::Update() {
    Component::Update();
    if (input && guideLabel) guideLabel->SetActive(Trimmed(input->value).empty() && !input->HasFocus());
}
