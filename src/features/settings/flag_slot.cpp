/*
 * Fills a row with a language and forwards taps on its check box to the callback from the latest
 * UpdateView.
 */
#include "features/settings/flag_slot.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"

COMPONENT(FlagSlot, Component, (), (OnClickFlag))

void FlagSlot::Awake() {
    Component::Awake();
    // The callback is looked up at the tap, so this connection outlasts later calls of UpdateView.
    check->GetOrAdd<TouchEvents>()->onClick = [SELF] { OnClickFlag(); };
}

void FlagSlot::UpdateView(
    std::string name, const std::string& stringPrefix, bool isSelected, Action<std::string> onClick) {
    flagName = std::move(name);
    onClickFlag = std::move(onClick);
    label->text = StringUtil::GetUIString(stringPrefix + flagName);
    UpdateView(isSelected);
}
