// The widgets that draw: boxes around the place of their object. Units: see UIRoot.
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
    Color color;                 // its alpha also fades the widgets below
    float gray = 0;              // 1: without colours
    int depth = 0;               // within its panel; equal ones are drawn in the order of the tree
    Pivot pivot = Pivot::Center; // the point of the box that stands on the place of the object
    Fn<Vec2(Vec2)> bend;         // moves every drawn corner, in own units
    // Of its values count _Color, _Alpha, _Ratio (of grey), _Distance (of blur), _MaskTex, and _ColorChR, G and B (what the
    // picture's channels become).
    Ref<Material> material;

    virtual Vec3 Size() const { return size; }
    gfx::Rect Box() const;                    // in own units
    std::array<Vec3, 4> WorldCorners() const; // from the lower left, clockwise
    void SetWidth(float width);               // the height follows
    float FinalAlpha() const;                 // its own, faded by the widgets and panels above it
    bool IsVisible() const { return On() && FinalAlpha() > 0; }
    virtual void Draw(gfx::Canvas&, gfx::Rect /*box*/, Color /*tint*/) const {}
    void Join(UIWalk& walk, UIWalk::Spot& spot) const override;
};

struct SpriteName : std::string { // in a template: checked against the atlas
    using std::string::string;
    using std::string::operator=;
};

// A picture of the atlas.
class SpriteView : public Element {
public:
    SpriteName spriteName; // empty: nothing is drawn
    gfx::SpriteKind kind = gfx::SpriteKind::Sliced;
    gfx::FillDirection fillDirection = gfx::FillDirection::Horizontal;
    float fillAmount = 1; // of a filled one
    bool fillInverted = false;
    gfx::Flip flip = gfx::Flip::Nothing;

    const gfx::Sprite& Data() const; // its size, border and padding
    void MakePixelPerfect();         // takes the picture's own size
    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;
};

// Any picture: an icon, a photo, the view of a camera.
class TextureView : public Element {
public:
    Ref<gfx::Image> texture; // none: nothing is drawn
    std::string picture;     // when there is no texture: a sprite, or the name of a thing to make an icon for
    gfx::Rect uv{0, 0, 1, 1};

    void MakePixelPerfect();
    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;
};

// A text that wraps at the width of its box and shrinks until it fits.
class TextLabel : public Element {
public:
    NESTED_ENUM(Align, Pivot, Left, Center, Right)
    NESTED_ENUM(Fit, Shrink, Clip, Height, Free) // when it is too long. Clip: lines are left out;
                                                 // Height: the box grows; Free: the box is the text's own size

    std::string text;   // with marks: [4D3100]brown[-]
    bool plain = false; // marks are text like any other
    int fontSize = 24;
    bool bold = false, italic = false;
    Align align = Align::Pivot; // the side of the pivot
    Fit fit = Fit::Shrink;
    Vec2 spacing;
    int maxLines = 0;
    int visibleCharacters = -1; // the rest keeps its place unseen; -1: all
    gfx::TextEffect effect = gfx::TextEffect::None;
    Color effectColor{0, 0, 0, 1};
    Vec2 effectDistance{1.5f, 1.5f};
    bool gradient = false;
    Color gradientTop, gradientBottom;

    const gfx::Layout& Printed() const;   // as it is on the screen
    Vec3 PrintedSize() const;             // after wrapping
    Vec2 CharacterPlace(size_t i) const;  // its upper left corner, in own units
    size_t CharacterAt(Vec2 place) const; // before which a cursor would stand
    Vec3 Size() const override;
    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;

private:
    Vec2 Alignment() const;
    struct Kept { // the layout, and what it was made for
        std::string text;
        gfx::TextStyle style;
        Vec2 box;
        bool shrinks = false;
        gfx::Layout layout;
    };
    mutable Kept kept_;
};

// Around all widgets of `content`, in the units of `space`. What a panel cuts off does not count.
Bounds WidgetBounds(Ptr<SceneObject> space, Ptr<SceneObject> content, bool alsoInactive = false);
inline Bounds WidgetBounds(Ptr<SceneObject> content, bool alsoInactive = false) {
    return WidgetBounds(content, content, alsoInactive);
}

void ReadField(SpriteName& v, std::string_view s, Loader& l);
