#include "features/main_hud/locators/locator_widget.h"
#include "characters/base/character_base.h"
#include "engine/object/component_type.h"
#include "engine/time/time.h"
#include "engine/tween/tween.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include "foundation/math/math_functions.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

COMPONENT(LocatorWidget, WidgetBase, (), (AttachTo, OnClick))

void LocatorWidget::Awake() {
    WidgetBase::Awake();
    viewTransform->SetActive(false);
}

void LocatorWidget::AttachTo(Ptr<SceneObject> target) { character = target->Get<CharacterBase>(); }

void LocatorWidget::UpdateVisibility(bool visible) {
    constexpr float timeToGrow = 0.5f, timeToShrink = 0.3f;
    if (std::exchange(isVisible, visible) == visible) return;
    Tween::Cancel(tweenID);
    if (visible) {
        viewTransform->SetActive(true);
        viewTransform->scale = {};
        tweenID = Tween::Scale(viewTransform, {1, 1, 1}, timeToGrow, TweenType::easeOutExpo);
    } else
        tweenID = Tween::Scale(
            viewTransform, {}, timeToShrink, TweenType::easeInExpo, [SELF] { viewTransform->SetActive(false); });
}

void LocatorWidget::OnClick() {
    auto& ui = UIManager::Instance();
    if (character && !ui.IsTutorialMode() && !ui.IsCinematicMode())
        StateSteps::MoveCameraTo(character->object->WorldPosition());
}

Vec2 LocatorWidget::HeadPoint() const {
    return GUIUtil::TownWorldToUIScreenPoint(character->GetNeckTransform()->WorldPosition() + Vec3{0, 0.5f, 0});
}

// ---- the screen's edge

namespace {
struct EdgeMarkers : Obj { // the markers at the screen's edge in the current frame, and what they have to avoid
    int frame = 0;
    std::vector<Vec2> places;
    std::vector<gfx::Rect> pictures; // sprites that the markers mustn't cover
};
PerGame<EdgeMarkers> edgeMarkers;
}

// Returns whether the object's own widget or panel makes everything in it invisible.
static bool HidesContent(const SceneObject& object) {
    auto widget = object.Get<Element>();
    auto panel = object.Get<LayerPanel>();
    return (widget && widget->color.a <= 0) || (panel && (!panel->Enabled() || panel->alpha <= 0));
}

// Adds the rectangles of all visible sprites in the object. Leaves out those wider than half of the screen, because
// markers couldn't avoid them anyway.
static void AddSpriteRects(const SceneObject& object, std::vector<gfx::Rect>& boxes) {
    if (!object.Active() || HidesContent(object)) return;
    for (auto& sprite : object.GetAll<SpriteView>()) {
        if (!sprite->On() || sprite->size.x > GUIUtil::GetUIScreenHalfWidth()) continue;
        auto corners = sprite->WorldCorners();
        Vec2 low = GUIUtil::UIWorldToUIScreenPoint(corners[0]), high = GUIUtil::UIWorldToUIScreenPoint(corners[2]);
        boxes.push_back({low.x, low.y, high.x - low.x, high.y - low.y});
    }
    for (auto& child : object.Children()) AddSpriteRects(*child, boxes);
}

// Returns the rectangles of the sprites of the HUD and all other widgets.
static std::vector<gfx::Rect> SpriteRectsOnScreen() {
    std::vector<gfx::Rect> boxes;
    for (auto& widget : WidgetManager::Instance().ToEnumerable()) {
        if (!widget->Active() || widget->Get<LocatorWidget>()) continue;
        bool isHidden = false;
        for (auto o = widget->Parent(); o; o = o->Parent()) isHidden |= HidesContent(*o);
        if (!isHidden) AddSpriteRects(*widget, boxes);
    }
    return boxes;
}

static bool TouchesMarker(Vec2 place, float size) {
    return std::ranges::any_of(edgeMarkers->places, [&](Vec2 other) { return SqrLength(other - place) < size * size; });
}

static bool TouchesPicture(Vec2 place, float size) {
    return std::ranges::any_of(edgeMarkers->pictures, [&](const gfx::Rect& box) {
        return std::abs(box.x + box.w / 2 - place.x) < (box.w + size) / 2 &&
               std::abs(box.y + box.h / 2 - place.y) < (box.h + size) / 2;
    });
}

static Vec2 Within(const gfx::Rect& edge, Vec2 place) {
    return {std::clamp(place.x, edge.x, edge.x + edge.w), std::clamp(place.y, edge.y, edge.y + edge.h)};
}

// Returns the nearest place that covers nothing. If many players are off the screen, their markers would fill the view
// of the town, so a marker covers others rather than moving past them.
static Vec2 SearchAround(Vec2 place, const gfx::Rect& edge, float size) {
    constexpr float step = 10;
    constexpr int directions = 16;
    std::optional<Vec2> shared; // the nearest place that covers only other markers
    float farthest = 600;
    for (int i = 0; float(i / directions) * step < farthest; ++i) {
        float reach = float(i / directions + 1) * step,
              angle = float(i % directions) * 2 * std::numbers::pi_v<float> / directions;
        Vec2 tried = Within(edge, place + Vec2{std::cos(angle), std::sin(angle)} * reach);
        if (TouchesPicture(tried, size)) continue;
        if (!TouchesMarker(tried, size)) return tried;
        if (shared) continue;
        shared = tried;
        farthest = reach + size;
    }
    return shared.value_or(place);
}

// Returns a free place for a marker, within `edge`. Searching is slow, so a marker that has moved aside stays there for
// a while, even if a nearer place has become free.
static Vec2 FreePlaceNear(Vec2 place, Vec2 lastWayAside, const gfx::Rect& edge, float size) {
    constexpr int framesUntilNewSearch = 32; // the markers take turns, so that they don't all search in the same frame
    if (std::exchange(edgeMarkers->frame, Time::frame) != Time::frame) {
        edgeMarkers->places.clear();
        edgeMarkers->pictures = SpriteRectsOnScreen();
    }
    Vec2 free = place;
    if (TouchesPicture(place, size) || TouchesMarker(place, size)) {
        bool hasItsTurn = (Time::frame + int(edgeMarkers->places.size())) % framesUntilNewSearch == 0;
        bool hasMovedAside = lastWayAside != Vec2{};
        Vec2 asBefore = Within(edge, place + lastWayAside);
        bool canStay = !hasItsTurn && hasMovedAside && !TouchesPicture(asBefore, size);
        free = canStay ? asBefore : SearchAround(place, edge, size);
    }
    edgeMarkers->places.push_back(free);
    return free;
}

bool LocatorWidget::IsWithinScreen(Vec2 point, float size) {
    return WidgetManager::Instance().GetSafeRect({size, size}).Has(point.x, point.y);
}

void LocatorWidget::PlaceWithinScreen(Vec2 point, Ptr<SpriteView> mark) {
    const float size = mark->size.x;
    auto usable = WidgetManager::Instance().GetSafeRect({size, size});
    constexpr float glidesPerSecond = 10;
    const Vec3 shown = viewTransform->position;
    Vec2 place = Within(usable, point);
    Vec2 free = usable.Has(point.x, point.y) ? place : FreePlaceNear(place, offsetAside, usable, size);
    offsetAside = free - place;
    PlaceExactlyAt(place);
    viewTransform->position =
        Lerp(shown, Vec3{offsetAside.x, offsetAside.y, 0}, std::min(glidesPerSecond * Time::delta, 1.f));
    mark->object->SetAngles(
        {0, 0, MathFunctions::GetTargetAngle2D({free.x, free.y, 0}, {point.x, point.y, 0}, {0, -1})});
}

void LocatorWidget::PlaceExactlyAt(Vec2 point) {
    object->position = {point.x, point.y, 0};
    viewTransform->position = {};
}
