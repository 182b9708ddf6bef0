#include "ui/framework/labels/t_localized_string.h"
#include "core/locale/app_blueprint_storage.h"
#include "engine/object/component_type.h"
#include "state/tables/blueprint_storage.h"

COMPONENT(TLocalizedString, Component, (stringID, appBlueprint))

void ReadField(StringID& v, std::string_view s, Loader&) {
    v = std::string(s);
    if (!BlueprintStorage::HasUIString(s) && !AppBlueprintStorage::Instance().HasUIString(v))
        Loader::Bad(s, "string of the tables");
}

void TLocalizedString::UpdateString() {
    Get<TextLabel>()->text =
        appBlueprint ? AppBlueprintStorage::Instance().GetUIString(stringID) : BlueprintStorage::GetUIString(stringID);
}
