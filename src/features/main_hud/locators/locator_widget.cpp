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
    constexpr Vec3 headHeight{0, 1.3f, 0};
    return GUIUtil::TownWorldToUIScreenPoint(character->object->WorldPosition() + headHeight);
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

// Returns the rectangles of the sprites of all widgets except the markers.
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

// Returns a place near `start` where a marker covers nothing. Moves it towards the middle of the screen past the HUD's
// buttons, but past other markers by the shortest way, otherwise several markers would form a row across the town. If
// many players are off the screen, some markers cover others.
static Vec2 FreePlaceFrom(Vec2 start, const gfx::Rect& edge, float size) {
    constexpr float step = 10;
    constexpr int directions = 16;
    Vec2 clear = start;
    while (TouchesPicture(clear, size)) {
        if (Length(clear) <= step) return start;
        clear -= Normalized(clear) * step;
    }
    for (float aside = 0; aside < 2 * size; aside += step)
        for (int i = 0; i < directions; ++i) {
            float angle = float(i) * 2 * std::numbers::pi_v<float> / directions;
            Vec2 tried = Within(edge, clear + Vec2{std::cos(angle), std::sin(angle)} * aside);
            if (!TouchesPicture(tried, size) && !TouchesMarker(tried, size)) return tried;
        }
    return clear;
}

bool LocatorWidget::IsWithinScreen(Vec2 point, float size) {
    return WidgetManager::Instance().GetSafeRect({size, size}).Has(point.x, point.y);
}

void LocatorWidget::PlaceAtEdge(Ptr<SpriteView> mark, Vec2 point) {
    constexpr float glidesPerSecond = 10;
    if (std::exchange(edgeMarkers->frame, Time::frame) != Time::frame) {
        edgeMarkers->places.clear();
        edgeMarkers->pictures = SpriteRectsOnScreen();
    }
    const float size = mark->size.x;
    const auto edge = WidgetManager::Instance().GetSafeRect({size, size});
    const Vec2 head = HeadPoint();
    const Vec2 nearest = Within(edge, point);
    // While neither the character nor the view moves, the marker stays in its place, otherwise it would hop to and fro
    // beside a throbbing button. Only a marker that is far away moves back, for example once the chat has been closed.
    constexpr float farAway = 80, roundingError = 0.01f; // of the view, even if it doesn't move
    bool hasMoved = Length(object->position - Vec3{nearest.x, nearest.y, 0}) > roundingError;
    const Vec2 free = FreePlaceFrom(nearest, edge, size);
    bool isFar = Length(place - nearest) > Length(free - nearest) + farAway;
    if (hasMoved || isFar || TouchesPicture(place, size) || TouchesMarker(place, size)) place = free;
    edgeMarkers->places.push_back(place);
    const Vec3 shown = viewTransform->position, aside{place.x - nearest.x, place.y - nearest.y, 0};
    PlaceExactlyAt(nearest);
    viewTransform->position = Lerp(shown, aside, std::min(glidesPerSecond * Time::delta, 1.f));
    mark->object->SetAngles(
        {0, 0, MathFunctions::GetTargetAngle2D({place.x, place.y, 0}, {head.x, head.y, 0}, {0, -1})});
}

void LocatorWidget::PlaceExactlyAt(Vec2 point) {
    object->position = {point.x, point.y, 0};
    viewTransform->position = {};
}
