#pragma once
#include "engine/object/component.h"
#include "engine/render/flat/canvas.h"
#include <optional>

class Element;
class TouchBox;

// Everything that stands on the screen, from the lowest to the topmost: what is drawn and what can be touched.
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
    struct Layer { // of a panel
        int root, depth;
        float unit; // pixels
        bool touchable;
        gfx::PanelOptions options;
        std::vector<Widget> widgets;
        std::vector<Box> boxes;
    };
    struct Spot { // one object on the way
        const SceneObject& object;
        gfx::Place place;
        size_t layer;
        float alpha;
        int box = -1;                        // in its layer: a box without a widget stands just below all that it holds
        bool hidden = false;                 // with all below
        std::optional<gfx::Rect> sight = {}; // in own units: children whose place lies outside are not visited
    };
    std::vector<Layer> layers;

    UIWalk();
    // The topmost box that takes a touch there, in pixels from the upper left. Null: it goes through to the world.
    const Box* TouchedAt(Vec2 pixel, bool seesThroughClearBackdrops = false) const;

private:
    void Visit(const SceneObject& o, size_t layer, float alpha);
    Vec3 centre_; // of the root's screen, in the world
    float unit_ = 1;
};

// A component that takes part in the screen.
class UIPart : public Component {
public:
    virtual bool OpensLayer() const { return false; } // these join before the others of their object
    virtual void Join(UIWalk& walk, UIWalk::Spot& spot) const = 0;
};
