/*
 * Tries taps on visible pictures and on the texts of buttons: it picks up to five spots on what is
 * seen of a widget, asks the UI walk which touch box is topmost there, and compares its receiver
 * with the button that the widget belongs to. The constructor numbers the objects of the UI trees
 * first, because LiesAbove needs the numbers to order boxes and widgets of equal depth. The walk,
 * the numbers and the cached answers form one snapshot, so the trees mustn't change while Faults
 * runs. The first fault found on a widget ends its examination.
 */
#include "ui/touch_faults.h"
#include "engine/object/component_type.h"
#include "engine/render/screen.h"
#include "engine/ui/element.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/stretch.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "ui/framework/widget_position.h"
#include "ui/painted_ground.h"
#include <algorithm>
#include <map>

namespace {
constexpr float LeastAlpha = 0.5f;
// A picture is ignored only if it is smaller in both directions: 40 x 40 is still checked, because
// it is higher than 33.
constexpr Vec2 TooSmallToAimAt{48, 33}; // units; such as the tail of a bubble, or a dot

// An object counts as within itself. A null object is within nothing, and a null whole contains
// nothing.
bool IsWithin(Ptr<SceneObject> object, Ptr<SceneObject> whole) {
    while (object && object != whole) object = object->Parent();
    return bool(object);
}

bool IsButton(const SceneObject& object) {
    auto box = object.Get<TouchBox>();
    auto hearsClicks = [](auto& component) { return component->Type().FindMethod("OnClick"); };
    return box && box->On() && box->backdrop == TouchBox::Backdrop::None &&
           std::ranges::any_of(object.Components(), hearsClicks);
}

Ptr<SceneObject> ButtonOf(Ptr<SceneObject> part) {
    while (part && !IsButton(*part)) part = part->Parent();
    return part;
}

bool IsShadow(const UIWalk::Widget& widget, Ptr<SceneObject> button) { // a picture behind its button
    auto picture = button ? button->Get<Element>() : nullptr;
    return picture && widget.depth < picture->depth;
}

// A bend that leaves the origin where it is counts as flat.
bool IsBent(const Element& picture) { return picture.bend && picture.bend({}) != Vec2(); } // its page is turning

Ptr<SceneObject> ScreenOf(Ptr<SceneObject> part) { // the outermost, which can contain others
    Ptr<SceneObject> screen;
    for (; part; part = part->Parent())
        if (part->Get<WidgetPosition>()) screen = part;
    return screen;
}

class TappedScreens {
public:
    TappedScreens() {
        for (auto* root : UIRoot::All())
            root->object->First([this](SceneObject& o) {
                // The size before the insertion is the next free number: 0, 1, 2 and so on, across
                // the roots. Returning false keeps the search going through the whole tree.
                order_.emplace(&o, order_.size());
                return false;
            });
    }

    std::vector<std::string> Faults() {
        std::vector<std::string> faults;
        for (auto& layer : walk_.layers) {
            for (auto& widget : layer.widgets)
                if (auto wrong = FaultOf(widget, layer); !wrong.empty())
                    faults.push_back(widget.element->object->Path() + " " + wrong);
            for (auto& [box, place, depth] : layer.boxes)
                if (box->Get<ScrollView>() && box->size != Vec3())
                    faults.push_back(box->object->Path() + " has a touch box that scrolls away with the content");
        }
        return faults;
    }

private:
    std::string FaultOf(const UIWalk::Widget& widget, const UIWalk::Layer& layer) {
        auto part = widget.element->object;
        if (!layer.touchable || widget.alpha < LeastAlpha || !CanBePressed(ScreenOf(part))) return "";
        const bool isText = dynamic_cast<const TextLabel*>(widget.element);
        const bool isPicture =
            dynamic_cast<const SpriteView*>(widget.element) || dynamic_cast<const TextureView*>(widget.element);
        auto button = ButtonOf(part);
        if (!isPicture && !(isText && button)) return ""; // only pictures, and the text of buttons, must react
        if (IsShadow(widget, button) || IsBent(*widget.element)) return "";
        auto canvas = Drawn(widget, layer);
        if (canvas.vertices.empty()) return "";
        gfx::Rect seen = Around(canvas)
                             .Intersection(layer.options.clip)
                             .Intersection({0, 0, float(Screen->width), float(Screen->height)});
        if (seen.w <= 0 || seen.h <= 0) return "";
        // The limits are in units, but the visible area is in pixels: at 2 pixels per unit they
        // become 96 and 66.
        const Vec2 least = TooSmallToAimAt * layer.pixelsPerUnit;
        if (isPicture && seen.w < least.x && seen.h < least.y) return "";
        // The middle comes first, then spots at 20 % and 80 % of the width and height: for x = 100
        // and w = 200 these are 200, 140 and 260.
        for (Vec2 way : {Vec2{0, 0}, {-1, 0}, {1, 0}, {0, -1}, {0, 1}}) {
            const Vec2 spot{seen.x + seen.w * (0.5f + 0.3f * way.x), seen.y + seen.h * (0.5f + 0.3f * way.y)};
            // Holes and rounded corners of a picture needn't react. Gaps between letters must, so
            // texts skip this test.
            if (isPicture && ColorAt(canvas, spot).a < LeastAlpha) continue;
            // Asked before FaultAt, which accepts whatever lies above the widget, even something
            // invisible.
            if (way == Vec2() && IsDeafThoughSeen(spot, widget, layer, button)) return "lies below what isn't seen";
            if (auto wrong = FaultAt(spot, widget, layer, button); !wrong.empty()) return wrong;
        }
        return "";
    }

    std::string FaultAt(
        Vec2 spot, const UIWalk::Widget& widget, const UIWalk::Layer& layer, Ptr<SceneObject> button) const {
        auto* box = walk_.TopmostBoxAt(spot);
        if (!box) return "lets taps through to the town";
        auto touched = box->box->Receiver();
        if (LiesAbove(*box, widget, layer) || (button && IsWithin(touched, button))) return "";
        if (box->box->backdrop != TouchBox::Backdrop::None)
            return touched == widget.element->object ? "" : "lets taps through to the backdrop";
        // A button inside a larger one may leave the tap to the larger one. A picture without a
        // button is content with any box that isn't a backdrop.
        const bool isOnAnother = button && IsButton(*touched) && IsWithin(button, touched);
        return !button || isOnAnother ? "" : "doesn't answer as its button " + button->name;
    }

    // Returns true if an invisible part of the same screen covers the button here. Parts that span the whole screen may
    // do so, such as the one that blocks touches while a response is awaited.
    bool IsDeafThoughSeen(
        Vec2 spot, const UIWalk::Widget& widget, const UIWalk::Layer& layer, Ptr<SceneObject> button) const {
        auto* box = button ? walk_.TopmostBoxAt(spot) : nullptr;
        if (!box || !LiesAbove(*box, widget, layer) || box->box->Get<Stretch>()) return false;
        auto touched = box->box->Receiver();
        const bool isCover = !IsWithin(touched, button) && !IsButton(*touched) && ScreenOf(touched) == ScreenOf(button);
        return isCover && box->box->backdrop == TouchBox::Backdrop::None && !IsPaintedOver(spot, widget, layer);
    }

    bool IsPaintedOver(Vec2 spot, const UIWalk::Widget& widget, const UIWalk::Layer& layer) const {
        constexpr float faintest = 0.1f;
        // Layers and widgets are compared by address, so both arguments must be the elements of
        // walk_ themselves, not copies. Later ones count as painted on top.
        for (auto* above = &layer; above <= &walk_.layers.back(); ++above)
            for (auto& other : above->widgets) {
                if (above == &layer && &other <= &widget) continue;
                const bool isThere = above->options.clip.Has(spot.x, spot.y) &&
                                     other.place.Box(other.element->Box()).Has(spot.x, spot.y);
                const bool isText = dynamic_cast<const TextLabel*>(other.element);
                if (isThere && (isText || ColorAt(Drawn(other, *above), spot).a > faintest)) return true;
            }
        return false;
    }

    // The layer of the box is found by address, so the box must be one that walk_ handed out. A
    // later layer wins; within a layer the depth decides, then the position in the tree. A box on
    // the widget's own object with the same depth isn't above it.
    bool LiesAbove(const UIWalk::Box& box, const UIWalk::Widget& widget, const UIWalk::Layer& layer) const {
        auto holdsBox = [&](auto& l) { return &box >= l.boxes.data() && &box < l.boxes.data() + l.boxes.size(); };
        auto itsLayer = std::ranges::find_if(walk_.layers, holdsBox);
        if (&*itsLayer != &layer) return &*itsLayer > &layer;
        return std::pair(box.depth, order_.at(&*box.box->object)) >
               std::pair(widget.depth, order_.at(&*widget.element->object));
    }

    bool CanBePressed(Ptr<SceneObject> screen) {
        if (!screen) return false; // something being dragged
        auto [known, isNew] = canBePressed_.emplace(&*screen, false);
        // Searched once per screen; the false inserted above is a placeholder until then. Inactive
        // buttons don't count.
        if (isNew) known->second = bool(screen->First([](SceneObject& o) { return o.Active() && IsButton(o); }));
        return known->second;
    }

    UIWalk walk_;
    std::map<const SceneObject*, size_t> order_; // their positions in the tree
    std::map<const SceneObject*, bool> canBePressed_;
};
}

std::vector<std::string> TouchFaults() { return TappedScreens().Faults(); }
