/*
 * Shows a string of the UI table on a label. IDs are checked when the field is read, before
 * UpdateString looks them up.
 */
#include "ui/framework/t_localized_string.h"
#include "engine/object/component_type.h"
#include "state/blueprint_storage.h"

COMPONENT(TLocalizedString, Component, (stringID))

void ReadField(StringID& v, std::string_view s, Loader&) {
    if (!BlueprintStorage::HasUIString(s)) Loader::Bad(s, "string of the table");
    v = std::string(s);
}

void TLocalizedString::UpdateString() { Get<TextLabel>()->text = BlueprintStorage::GetUIString(stringID); }
