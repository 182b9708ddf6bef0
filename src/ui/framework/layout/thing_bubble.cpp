/*
 * Finds the thing under a pixel among the bubbles that are enabled now. The bubbles add and remove
 * themselves in a shared list, and ThingAt picks from it those that have a thing and cover the
 * pixel. If there are several, the order of the UI layers and widgets decides.
 */
#include "ui/framework/layout/thing_bubble.h"
#include "engine/object/component_type.h"
#include "engine/object/per_game.h"
#include "engine/ui/element.h"
#include "engine/ui/ui_walk.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/layout/t_follow_object.h"
#include <algorithm>
#include <ranges>

COMPONENT(ThingBubble, Component)

namespace {
struct BubblesOnScreen final : Obj {
    std::vector<Ptr<ThingBubble>> all;
};
}
static PerGame<BubblesOnScreen> OnScreen;

void ThingBubble::OnEnable() {
    Component::OnEnable();
    OnScreen->all.push_back(this);
}

void ThingBubble::OnDisable() {
    Component::OnDisable();
    std::erase(OnScreen->all, this);
}

bool ThingBubble::Covers(Vec2 pixel) const {
    auto corners = Get<Element>()->WorldCorners();
    // Two opposite corners describe the widget only while it isn't rotated. The corners and the
    // pixel are converted to the same coordinates before they are compared.
    Vec2 lowerLeft = GUIUtil::UIWorldToUIScreenPoint(corners[0]),
         upperRight = GUIUtil::UIWorldToUIScreenPoint(corners[2]);
    Vec2 point = GUIUtil::ScreenPointToUIScreen(pixel);
    return lowerLeft.x <= point.x && point.x <= upperRight.x && lowerLeft.y <= point.y && point.y <= upperRight.y;
}

Ptr<SceneObject> ThingBubble::Thing() const {
    if (thing) return thing;
    auto follower = object->GetInParents<TFollowObject>();
    return follower ? follower->Target : nullptr;
}

// Walks the layers and their widgets from last to first and returns the first bubble that is in
// the list. `bubbles` must not be empty, because its first entry is the answer if the walk finds
// none.
static Ptr<ThingBubble> Topmost(const std::vector<Ptr<ThingBubble>>& bubbles) {
    UIWalk walk;
    for (auto& layer : walk.layers | std::views::reverse)
        for (auto& widget : layer.widgets | std::views::reverse)
            if (auto bubble = widget.element->Get<ThingBubble>(); bubble && std::ranges::count(bubbles, bubble))
                return bubble;
    return bubbles.front();
}

Ptr<SceneObject> ThingBubble::ThingAt(Vec2 pixel) {
    std::vector<Ptr<ThingBubble>> touched;
    // A bubble without a thing is left out, so it doesn't block one behind it.
    std::ranges::copy_if(OnScreen->all, std::back_inserter(touched),
        [=](auto& bubble) { return bubble->Thing() && bubble->Covers(pixel); });
    if (touched.empty()) return nullptr;
    return (touched.size() == 1 ? touched.front() : Topmost(touched))->Thing();
}
