/*
 * Looks up a label's text by its ID and fills in values read from fields of other components.
 * Awake and Start both go through Begin, which leaves alone a text that other code has put in the
 * label, while a direct call of UpdateString skips this test. SetLabelText remembers its result in
 * `written`, so that Begin can tell its own text from a foreign one.
 */
#include "ui/framework/labels/t_localized_string.h"
#include "core/locale/app_blueprint_storage.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"

FIELDS(ValueReference, target, field)
COMPONENT(TLocalizedString, Component, (target, stringID, appBlueprint, args))

void ReadField(StringID& v, std::string_view s, Loader&) {
    v = std::string(s);
    // Either table will do, since only the ID is known here and not the component's
    // `appBlueprint`.
    if (!BlueprintStorage::HasUIString(s) && !AppBlueprintStorage::Instance().HasUIString(v))
        Loader::ThrowExpected(s, "key of a text");
}

// Reads the field at its offset in the component. Only the kind that equals the field's type adds
// text, so a field of another type gives an empty string.
template<class... Kinds> static std::string TextOfField(const Component& owner, const FieldInfo& field) {
    const void* value = reinterpret_cast<const char*>(&owner) + field.offset;
    std::string text;
    ((text += *field.type == typeid(Kinds) ? Format("{0}", *static_cast<const Kinds*>(value)) : ""), ...);
    return text;
}

std::string ValueReference::Text() const {
    if (!target) return "";
    for (auto& component : target->Components())
        if (auto* found = component->Type().FindField(field))
            return TextOfField<std::string, int32_t, int64_t, float, bool>(*component, *found);
    return "";
}

void TLocalizedString::Awake() {
    Component::Awake();
    if (Enabled() && !stringID.empty() && args.empty()) Begin();
}

void TLocalizedString::Begin() {
    auto label = Label();
    // If Awake shows "Mail" and the screen then sets "Gifts", the call from Start keeps "Gifts".
    bool hasTextOfCode = label && !stringID.empty() && !label->text.empty() && label->text != written;
    if (!hasTextOfCode) UpdateString();
}

void TLocalizedString::UpdateString() {
    if (!Label()) return;
    if (stringID.empty())
        SetDefault();
    else if (appBlueprint)
        SetLabelText(AppBlueprintStorage::Instance().GetUIString(stringID));
    else
        SetLabelText(BlueprintStorage::GetUIString(stringID));
    if (onUpdateText) onUpdateText->Do();
}

void TLocalizedString::SetDefault() { Label()->text = stringID; }

void TLocalizedString::SetLabelText(std::string text) {
    constexpr size_t MostArgs = 3;
    if (args.size() > MostArgs) return;
    auto arg = [&](size_t i) { return i < args.size() ? std::optional(args[i].Text()) : std::nullopt; };
    if (!args.empty()) text = DataManager::Instance().Blackboard->GetStringFromExpr(text, arg(0), arg(1), arg(2));
    Label()->text = written = text;
}
