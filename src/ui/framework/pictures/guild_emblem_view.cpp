/*
 * Builds an emblem from up to three optional layers and records each choice in its own `emblem`
 * object. UpdateView passes the parts to the setters, which store the ID and then change whichever
 * layers exist. The form's ID also selects the mask of the badge and the pattern, so it has to be
 * set before them.
 */
#include "ui/framework/pictures/guild_emblem_view.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/render/material.h"
#include "engine/ui/element.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/guild.h"
#include "protocol/table.h"
#include <algorithm>

COMPONENT(GuildEmblemView, Component)

// The highest IDs in an emblem. Higher ones are clamped, because a server may not know them, even if the tables do.
static constexpr int NumOfFrames = 32, NumOfBadges = 48, NumOfPatterns = 16;

// This object is kept for the view's lifetime. Whoever holds the result of GetEmblem sees later
// changes too.
GuildEmblemView::GuildEmblemView() : emblem(New<Orvo::GuildEmblem>()) {}

void GuildEmblemView::Start() {
    Component::Start();
    // The setters store at least 1, so three zeros mean that nothing has been chosen yet. An
    // emblem set before Start is kept. A colour alone doesn't count, and is reset to 1.
    bool isEmpty = !emblem->FormRef && !emblem->BadgeRef && !emblem->PatternRef;
    if (isEmpty) UpdateView(nullptr);
}

void GuildEmblemView::UpdateView(Ref<Orvo::GuildEmblem> shown) {
    SetForm(shown ? shown->FormRef : 1);
    SetColor(shown ? shown->ColorRef : 1);
    SetBadge(shown ? shown->BadgeRef : 1);
    SetPattern(shown ? shown->PatternRef : 1);
}

void GuildEmblemView::SetForm(int id) {
    // An ID of 0 becomes 1, and 40 becomes 32. The ID is stored even if there is no form layer.
    emblem->FormRef = std::clamp(id, 1, NumOfFrames);
    if (form) form->texture = ResourceHelper::GetEmblemFrameTexture(emblem->FormRef);
}

void GuildEmblemView::SetBadge(int id) {
    emblem->BadgeRef = std::clamp(id, 1, NumOfBadges);
    ShowMasked(badge, ResourceHelper::GetEmblemBadgeTexture(emblem->BadgeRef));
}

void GuildEmblemView::SetPattern(int id) {
    emblem->PatternRef = std::clamp(id, 1, NumOfPatterns);
    ShowMasked(pattern, ResourceHelper::GetEmblemPatternTexture(emblem->PatternRef));
}

void GuildEmblemView::ShowMasked(Ptr<TextureView> layer, Ref<gfx::Image> picture) {
    if (!layer) return;
    layer->texture = picture;
    // Created only if missing, because the mask and the colours share this material and are set
    // separately.
    if (!layer->material) layer->material = New<Material>();
    layer->material->SetTexture(
        "_MaskTex", form && emblem->FormRef ? ResourceHelper::GetEmblemMaskTexture(emblem->FormRef) : nullptr);
}

// A null colour leaves that channel as it was.
static void SetChannels(Ptr<TextureView> layer, Ref<Orvo::Color> r, Ref<Orvo::Color> g, Ref<Orvo::Color> b) {
    if (!layer) return;
    if (!layer->material) layer->material = New<Material>();
    if (r) layer->material->SetColor("_ColorChR", ToEngineRGB(r));
    if (g) layer->material->SetColor("_ColorChG", ToEngineRGB(g));
    if (b) layer->material->SetColor("_ColorChB", ToEngineRGB(b));
}

void GuildEmblemView::SetColor(int id) {
    auto colors = Row<Blueprint::GuildEmblemColor>(id);
    // IDs aren't clamped here. An unknown one returns before ColorRef is stored, so the copy still
    // matches the colours on screen.
    if (!colors) return;
    emblem->ColorRef = id;
    SetChannels(badge, colors->BadgeColorR, colors->BadgeColorG, colors->BadgeColorB);
    SetChannels(pattern, colors->PatternColorR, colors->PatternColorG, colors->PatternColorB);
}
