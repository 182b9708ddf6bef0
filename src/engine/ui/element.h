// The toolkit's widgets: boxes around the place of their object, which draw themselves. Units: 720 in the height of the screen.
#pragma once
#include "engine/object/component.h"
#include "engine/render/color.h"
#include "engine/render/rect.h"

struct Loader;
namespace gfx {
class Canvas;
}

class Element : public Component {
public:
    Vec3 size;
    Color color;
    float alpha = 1;
    int depth = 0; // within its panel; equal ones are drawn in the order of the tree
    virtual void Draw(gfx::Canvas&, gfx::Rect /*box*/, Color /*tint*/) const {}
};

struct SpriteName : std::string { // in a template: checked against the atlas
    using std::string::string;
    using std::string::operator=;
};
class SpriteView : public Element {
public:
    SpriteName spriteName; // empty: nothing is drawn
    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;
};
class TextureView : public Element { // TODO pictures from files and from the net
public:
    std::string picture;
    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;
};
class TextLabel : public Element {
public:
    std::string text; // with marks: [4D3100]brown[-]
    int fontSize = 24;
    bool left = false;        // else centred
    Vec3 PrintedSize() const; // after wrapping
    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;
};

void ReadField(SpriteName& v, std::string_view s, Loader& l);
