/*
 * Finds UI points for marks above characters and keeps them off the HUD. PointAboveHead projects a
 * point above the neck to the screen, and PointClearOfHud pulls a point back towards the centre
 * until the mark covers no button. The buttons' areas come from HudTouchAreas, which walks the
 * object tree once per frame and shares the result.
 */
#include "ui/framework/layout/above_head.h"
#include "characters/base/character_base.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "engine/object/per_game.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "world/cached_scene_objects.h"

Vec2 PointAboveHead(Ptr<CharacterBase> character) {
    return PointAboveHead(character->GetNeckTransform()->WorldPosition());
}

Vec2 PointAboveHead(Vec3 neck) {
    constexpr float flattestPitch = 15, pitchRange = 30;
    float pitch = GameManager->Scene->MainCamera()->object->WorldAngles().x;
    // The mark is raised by 1 to 2 units: at a pitch of 30 the steepness is 0.5 and the height
    // 1.25, and from 45 on it stays 2.
    float steepness = std::min(std::abs(pitch - flattestPitch) / pitchRange, 1.f);
    return GUIUtil::TownWorldToUIScreenPoint(neck + Vec3{0, 1 + steepness * steepness, 0});
}

namespace {
struct HudOfThisFrame final : Obj { // the HUD's touch areas, computed once per frame for all marks and bubbles
    int frame = -1;
    std::vector<gfx::Rect> boxes;
};
PerGame<HudOfThisFrame> hud;

// Adds the areas of everything touchable in objects on the HUD's layer, and in their children.
void GatherHudBoxes(Ptr<SceneObject> object, bool isInHud, std::vector<gfx::Rect>& boxes) {
    if (!object->Active()) return;
    // Children inherit the flag, so a button on another layer still counts if an object above it
    // is on the HUD's layer.
    isInHud = isInHud || (LayerDef::maskForHUD >> object->layer & 1);
    if (auto touch = isInHud ? object->Get<TouchBox>() : nullptr; touch && touch->On()) {
        auto box = touch->Box();
        Vec2 low = GUIUtil::UIWorldToUIScreenPoint(object->ToWorld({box.x, box.y, 0}));
        Vec2 high = GUIUtil::UIWorldToUIScreenPoint(object->ToWorld({box.x + box.w, box.y + box.h, 0}));
        boxes.push_back({low.x, low.y, high.x - low.x, high.y - low.y});
    }
    for (auto& child : object->Children()) GatherHudBoxes(child, isInHud, boxes);
}
}

const std::vector<gfx::Rect>& HudTouchAreas() {
    // Stores the current frame while testing the previous one. The list is refilled in a later
    // frame, so callers shouldn't hold on to the reference.
    if (std::exchange(hud->frame, Time::frame) != Time::frame) {
        hud->boxes.clear();
        GatherHudBoxes(WidgetManager::Instance().GetUIRoot()->object, /*isInHud=*/false, hud->boxes);
    }
    return hud->boxes;
}

Vec2 PointClearOfHud(Vec2 place, Vec2 size) {
    constexpr float step = 8, gap = 8;
    const Vec2 margin = size / 2 + Vec2{gap, gap}, direction = Normalized(place);
    // Returns true if the range from `low` to `low` + `length` doesn't touch the range from 0 to `end`.
    auto isApart = [](float low, float length, float end) {
        return low > std::max(end, 0.f) || low + length < std::min(end, 0.f);
    };
    Vec2 clear = place;
    float farthest = Length(place);
    for (auto& box : HudTouchAreas()) {
        // With the box grown by half the mark's size plus the gap, testing the mark's centre is
        // enough.
        const gfx::Rect taken{box.x - margin.x, box.y - margin.y, box.w + 2 * margin.x, box.h + 2 * margin.y};
        if (isApart(taken.x, taken.w, place.x) || isApart(taken.y, taken.h, place.y)) continue;
        for (float distance = step; distance < farthest; distance += step)
            if (Vec2 at = direction * distance; taken.Has(at.x, at.y)) {
                // Goes back one step from the first point inside the box: a hit at 40 gives 32.
                // Lowering `farthest` ends this loop and shortens the search for the remaining
                // boxes.
                clear = direction * (distance - step);
                farthest = distance;
            }
    }
    return clear;
}
