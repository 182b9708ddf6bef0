#include "ui/framework/layout/thing_bubble.h"
#include "engine/object/component_type.h"
#include "engine/object/per_game.h"
#include "engine/ui/element.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/layout/t_follow_object.h"
#include <algorithm>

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
    Vec2 lowerLeft = GUIUtil::UIWorldToUIScreenPoint(corners[0]),
         upperRight = GUIUtil::UIWorldToUIScreenPoint(corners[2]);
    Vec2 point = GUIUtil::ScreenPointToUIScreen(pixel);
    return lowerLeft.x <= point.x && point.x <= upperRight.x && lowerLeft.y <= point.y && point.y <= upperRight.y;
}

Ptr<SceneObject> ThingBubble::ThingAt(Vec2 pixel) {
    auto touched = std::ranges::find_if(OnScreen->all, [=](auto& bubble) { return bubble->Covers(pixel); });
    return touched == OnScreen->all.end() ? nullptr : (*touched)->object->GetInParents<TFollowObject>()->Target;
}
