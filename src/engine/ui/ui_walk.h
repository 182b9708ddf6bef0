#pragma once
#include "engine/object/component.h"
#include "engine/render/flat/canvas.h"
#include <optional>

class Element;
class TouchBox;

// Everything in the UI that is drawn or can be touched, from the lowest to the topmost.
struct UIWalk {
    struct Widget {
        const Element* element;
        gfx::Place place;
        float alpha;
        int depth;
    };
    struct Box {
        const TouchBox* box;
        gfx::Place place;
        int depth;
    };
    struct Layer { // one for each root and each panel
        int root, depth;
        float pixelsPerUnit;
        bool touchable;
        gfx::PanelOptions options;
        std::vector<Widget> widgets;
        std::vector<Box> boxes;
    };
    struct Spot { // the object being visited
        const SceneObject& object;
        gfx::Place place;
        size_t layer;
        float alpha;
        // Index of the object's TouchBox in the layer, if the object has no widget. Such a box lies just behind the
        // widgets of the object's children.
        int box = -1;
        bool hidden = false;                 // skips the object and everything below it in the tree
        std::optional<gfx::Rect> sight = {}; // in local coordinates: children positioned outside it are skipped
    };
    std::vector<Layer> layers;

    UIWalk();
    // Returns the topmost box that takes a touch at `pixel` (from the upper left). Null: the touch reaches the world.
    const Box* TopmostBoxAt(Vec2 pixel, bool seesThroughClearBackdrops = false) const;

private:
    void Visit(const SceneObject& o, size_t layer, float alpha);
    Vec3 centre_; // centre of the current root's screen, in world coordinates
    float pixelsPerUnit_ = 1;
};

// A component that UIWalk takes into account.
class UIPart : public Component {
public:
    virtual bool OpensLayer() const { return false; } // true: joins the walk before the other parts of its object
    virtual void AddToWalk(UIWalk& walk, UIWalk::Spot& spot) const = 0;
};
