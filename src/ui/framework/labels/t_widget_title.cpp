/*
 * Styles a title's label, adds a shadow label as its child, and switches between a given text and
 * an ID from the text tables. Setting Text or StringID runs ShowText or ShowString, which empties
 * the other value; the handlers ignore empty values, so the two don't undo each other. AfterUpdate
 * copies the label's text to the shadow, whichever way it was changed.
 */
#include "ui/framework/labels/t_widget_title.h"
#include "engine/object/component_type.h"
#include "ui/framework/labels/t_localized_string.h"

COMPONENT(TWidgetTitle, Component, (label, appBlueprint))

void TWidgetTitle::Awake() {
    Component::Awake();
    if (!label) label = object->GetInChildren<TextLabel>();
    label->spacing.x = 1;
    if (label->effect == gfx::TextEffect::None) {
        label->effect = gfx::TextEffect::Outline8;
        label->effectDistance = {1.5f, 1.5f};
    }
    // Comes after the styling, because the shadow copies the label's spacing.
    MakeShadow();
    StringID.Subscribe(this, [this](const std::string& id) { ShowString(id); });
    Text.Subscribe(this, [this](const std::string& text) { ShowText(text); });
}

void TWidgetTitle::MakeShadow() {
    auto place = SceneObject::Create("shadow", label->object);
    place->position = {0, -4, 0};
    shadow = place->Add<TextLabel>();
    shadow->color = {0, 0, 0, 0.4f};
    shadow->depth = label->depth - 1;
    shadow->size = label->size;
    shadow->pivot = label->pivot;
    shadow->align = label->align;
    shadow->fit = label->fit;
    shadow->fontSize = label->fontSize;
    shadow->bold = label->bold;
    shadow->spacing = label->spacing;
}

void TWidgetTitle::ShowString(const std::string& id) {
    if (id.empty()) return;
    Text = ""; // so that setting the same text again has an effect
    auto localized = label->GetOrAdd<TLocalizedString>();
    // An earlier ShowText may have disabled the component.
    localized->SetEnabled(true);
    localized->stringID = id;
    localized->appBlueprint = appBlueprint;
    localized->UpdateString();
}

void TWidgetTitle::ShowText(const std::string& text) {
    if (text.empty()) return;
    // As in ShowString, this lets the same ID be set again later.
    StringID = "";
    // Disables a TLocalizedString on the label, because one without a stringID would clear the text in its Start.
    if (auto localized = label->Get<TLocalizedString>()) localized->SetEnabled(false);
    label->text = text;
}

void TWidgetTitle::AfterUpdate() {
    Component::AfterUpdate();
    if (shadow->text != label->text) shadow->text = label->text;
}
