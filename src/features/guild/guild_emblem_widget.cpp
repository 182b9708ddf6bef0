/*
 * Lets three spinners and a grid of swatches change one emblem, which emblemView holds.
 * OnSetupView sets the limits and builds the swatches, and OnUpdateView loads the starting emblem
 * into the controls. Later changes go to emblemView and to the small icons beside the spinners. OK
 * hands over what emblemView holds; if the screen closes in another way, the caller hears nothing.
 */
#include "features/guild/guild_emblem_widget.h"
#include "engine/object/component_type.h"
#include "foundation/math/protocol_extensions.h"
#include "foundation/text/format.h"
#include "protocol/guild.h"
#include "protocol/table.h"
#include "state/guild/guild_data.h"

COMPONENT(
    GuildEmblemWidget, PopupBaseType1, (swatchTemplate), (OnChangeForm, OnChangeBadge, OnChangePattern, OnClickOk))

void GuildEmblemWidget::OnSetupView() {
    using enum Blueprint::GuildConstantType;
    UseBackscreen();
    formSpinner->maxValue = GuildData::GetGuildConstantInt(GuildEmblemFormCountMax);
    badgeSpinner->maxValue = GuildData::GetGuildConstantInt(GuildEmblemBadgeCountMax);
    patternSpinner->maxValue = GuildData::GetGuildConstantInt(GuildEmblemPatternCountMax);
    for (auto [id, row] : Table<Blueprint::GuildEmblemColor>()) {
        auto swatch = Instantiate(swatchTemplate, colorGrid->object);
        // The name serves as the key by which ChooseColor finds the swatch again.
        swatch->name = Format("{0:D2}", id);
        swatch->Get<SpriteView>()->color = ToEngineRGB(row->PatternColorR); // a single colour represents the whole set
        swatch->Get<PushButton>()->onClick = [screen = Ptr(this), id] { screen->ChooseColor(id); };
    }
    colorGrid->Reposition();
}

void GuildEmblemWidget::OnUpdateView() {
    emblemView->UpdateView(emblem);
    // The controls follow what the view holds, not `emblem` itself, so they agree with what
    // OnClickOk will return.
    auto shown = emblemView->GetEmblem();
    formSpinner->SetValue(shown->FormRef);
    badgeSpinner->SetValue(shown->BadgeRef);
    patternSpinner->SetValue(shown->PatternRef);
    formIcon->SetForm(shown->FormRef);
    badgeIcon->SetBadge(shown->BadgeRef);
    patternIcon->SetPattern(shown->PatternRef);
    ChooseColor(shown->ColorRef);
}

// The badge and the pattern are masked by the form, so they are updated too.
void GuildEmblemWidget::OnChangeForm() {
    emblemView->SetForm(formSpinner->value());
    emblemView->SetBadge(badgeSpinner->value());
    emblemView->SetPattern(patternSpinner->value());
    formIcon->SetForm(formSpinner->value());
}

void GuildEmblemWidget::OnChangeBadge() {
    for (auto& view : {emblemView, badgeIcon}) view->SetBadge(badgeSpinner->value());
}

void GuildEmblemWidget::OnChangePattern() {
    for (auto& view : {emblemView, patternIcon}) view->SetPattern(patternSpinner->value());
}

void GuildEmblemWidget::ChooseColor(int id) {
    for (auto& view : {emblemView, badgeIcon, patternIcon}) view->SetColor(id);
    // Must use the same format as the names given in OnSetupView: colour 7 is "07" in both places,
    // and "7" would match no swatch.
    std::string chosen = Format("{0:D2}", emblemView->GetEmblem()->ColorRef);
    for (auto& swatch : colorGrid->object->Children()) swatch->Find("Selected")->SetActive(swatch->name == chosen);
}

void GuildEmblemWidget::OnClickOk() {
    Call(onClickOK, emblemView->GetEmblem());
    Hide();
}
