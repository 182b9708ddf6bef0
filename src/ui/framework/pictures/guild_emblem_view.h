#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class TextureView;
namespace gfx {
class Image;
}

// Draws a guild's emblem, as in the piece GuildEmblem: a badge on a pattern within a form, in the colours of one row. The
// numbers that it is given are copied: `GetEmblem` is its own record.
class GuildEmblemView final : public Component {
public:
    GuildEmblemView();
    void UpdateView(Ref<Orvo::GuildEmblem> emblem); // null: the first of each
    Ref<Orvo::GuildEmblem> GetEmblem() const { return emblem; }

    void SetForm(int id); // badge and pattern take its shape when they are next set
    void SetBadge(int id);
    void SetPattern(int id);
    void SetColor(int id); // nothing when there is no such row

    void Start() override;

private:
    void ShowMasked(Ptr<TextureView> layer, Ref<gfx::Image> picture);

    Child<TextureView> form{"Form", optional}, badge{"Badge", optional}, pattern{"Pattern", optional};
    const Ref<Orvo::GuildEmblem> emblem;
};
