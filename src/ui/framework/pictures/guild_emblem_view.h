#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class TextureView;
namespace gfx {
class Image;
}

// Shows a guild's emblem: a badge on a pattern, both cut to a shape (the "form"), in the colours of one table row. It
// copies the emblem that it is given, and GetEmblem returns that copy.
class GuildEmblemView final : public Component {
public:
    GuildEmblemView();
    void UpdateView(Ref<Orvo::GuildEmblem> emblem); // null: shows the first form, colour, badge and pattern
    Ref<Orvo::GuildEmblem> GetEmblem() const { return emblem; }

    void SetForm(int id); // set the badge and the pattern again afterwards, because their shapes depend on the form
    void SetBadge(int id);
    void SetPattern(int id);
    void SetColor(int id); // does nothing if no colour has this ID

    void Start() override;

private:
    void ShowMasked(Ptr<TextureView> layer, Ref<gfx::Image> picture);

    Child<TextureView> form{"Form", optional}, badge{"Badge", optional}, pattern{"Pattern", optional};
    const Ref<Orvo::GuildEmblem> emblem;
};
