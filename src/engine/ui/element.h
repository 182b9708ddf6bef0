// Widgets that draw something. Each is a box around its object's position. For the units, see UIRoot.
#pragma once
#include "engine/math/bounds.h"
#include "engine/ui/pivot.h"
#include "engine/ui/ui_walk.h"
#include <array>

class Material;
struct Loader;

class Element : public UIPart {
public:
    Vec3 size;
    Color color;                 // the alpha also fades all child widgets
    float gray = 0;              // 1: without colours
    int depth = 0;               // drawing order within the panel; equal depths are drawn in tree order
    Pivot pivot = Pivot::Center; // the point of the box that lies at the object's position
    Fn<Vec2(Vec2)> bend;         // moves each drawn corner, in local coordinates
    // Only these values of the material are used: _Color, _Alpha, _Ratio (of grey), _Distance (of the blur), _MaskTex,
    // and _ColorChR, _ColorChG and _ColorChB (the colours that replace the image's red, green and blue).
    Ref<Material> material;

    virtual Vec3 Size() const { return size; }
    gfx::Rect Box() const;                    // the widget's box in local coordinates
    std::array<Vec3, 4> WorldCorners() const; // from the lower left, clockwise
    void ScaleToWidth(float width);           // keeps the aspect ratio
    float FinalAlpha() const;                 // color.a times the alpha of all parent widgets and panels
    bool IsVisible() const { return On() && FinalAlpha() > 0; }
    virtual void Draw(gfx::Canvas&, gfx::Rect /*box*/, Color /*tint*/) const {}
    void AddToWalk(UIWalk& walk, UIWalk::Spot& spot) const override;
};

// The name of a sprite. A template can only set it to the name of an existing sprite.
struct SpriteName : std::string {
    using std::string::string;
    using std::string::operator=;
};

// Shows a sprite from the atlas.
class SpriteView : public Element {
public:
    SpriteName spriteName; // empty: nothing is drawn
    gfx::SpriteKind kind = gfx::SpriteKind::Sliced;
    gfx::FillDirection fillDirection = gfx::FillDirection::Horizontal;
    float fillAmount = 1; // 0..1, if `kind` is Filled
    bool fillInverted = false;
    gfx::Flip flip = gfx::Flip::Nothing;

    const gfx::Sprite& Data() const; // the sprite's size, border and padding
    void ResizeToImage();            // takes the size of the sprite
    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;
};

// Shows any image: an icon, a photo, the view of a camera.
class TextureView : public Element {
public:
    Ref<gfx::Image> texture; // null: `picture` is drawn
    std::string picture;     // a sprite, or the name of an item to make an icon for; empty: nothing is drawn
    gfx::Rect uv{0, 0, 1, 1};

    void ResizeToImage();
    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;
};

// Text that wraps at the width of its box and shrinks until it fits.
class TextLabel : public Element {
public:
    NESTED_ENUM(Align, Pivot, Left, Center, Right)
    // Shrink: text that is too long gets smaller. Clip: it loses its last lines. Height: the box is as high as the
    // text. Free: the box is as large as the text, which is not wrapped.
    NESTED_ENUM(Fit, Shrink, Clip, Height, Free)

    std::string text;   // can contain marks: [4D3100]brown[-]
    bool plain = false; // marks are printed like any other text
    int fontSize = 24;
    bool bold = false, italic = false;
    Align align = Align::Pivot; // Pivot: on the side where the pivot is
    Fit fit = Fit::Shrink;
    Vec2 spacing;
    int maxLines = 0;
    int visibleCharacters = -1; // how many are drawn; the others still take up space. -1: all
    gfx::TextEffect effect = gfx::TextEffect::None;
    Color effectColor{0, 0, 0, 1};
    Vec2 effectDistance{1.5f, 1.5f};
    bool gradient = false;
    Color gradientTop, gradientBottom;

    const gfx::Layout& CurrentLayout() const; // the text as laid out on the screen
    Vec3 TextSize() const;                    // size of the text after wrapping
    Vec2 CharacterPlace(size_t i) const;      // upper left corner, in local coordinates
    size_t CharacterAt(Vec2 place) const;     // index where text typed at `place` would be inserted
    Vec3 Size() const override;
    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;

private:
    Vec2 Alignment() const;
    struct Kept { // the cached layout, and what it was made from
        std::string text;
        gfx::TextStyle style;
        Vec2 box;
        bool shrinks = false;
        gfx::Layout layout;
    };
    mutable Kept kept_;
};

// Returns the box around all widgets of `content`, in the local coordinates of `space`. For a clipping panel inside
// `content`, only its region counts, not what it contains.
Bounds WidgetBounds(Ptr<SceneObject> space, Ptr<SceneObject> content, bool alsoInactive = false);
inline Bounds WidgetBounds(Ptr<SceneObject> content, bool alsoInactive = false) {
    return WidgetBounds(content, content, alsoInactive);
}

void ReadField(SpriteName& v, std::string_view s, Loader& l);
