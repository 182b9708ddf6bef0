#include "ui/framework/layout/above_head.h"
#include "characters/base/character_base.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "engine/render/camera.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "world/cached_scene_objects.h"

Vec2 PointAboveHead(Ptr<CharacterBase> character) {
    constexpr float flattestPitch = 15, pitchRange = 30;
    float pitch = GameManager->Scene->MainCamera()->object->WorldAngles().x;
    float steepness = std::min(std::abs(pitch - flattestPitch) / pitchRange, 1.f);
    Vec3 neck = character->GetNeckTransform()->WorldPosition();
    return GUIUtil::TownWorldToUIScreenPoint(neck + Vec3{0, 1 + steepness * steepness, 0});
}

// All that can be touched at or below an object of the HUD's layer.
static void GatherHudBoxes(Ptr<SceneObject> object, bool isInHud, Vec2 margin, std::vector<gfx::Rect>& boxes) {
    if (!object->Active()) return;
    isInHud = isInHud || (LayerDef::maskForHUD >> object->layer & 1);
    if (auto touch = object->Get<TouchBox>(); touch && touch->On() && isInHud) {
        auto box = touch->Box();
        Vec2 low = GUIUtil::UIWorldToUIScreenPoint(object->ToWorld({box.x, box.y, 0}));
        Vec2 high = GUIUtil::UIWorldToUIScreenPoint(object->ToWorld({box.x + box.w, box.y + box.h, 0}));
        Vec2 size = high - low + margin * 2;
        boxes.push_back({low.x - margin.x, low.y - margin.y, size.x, size.y});
    }
    for (auto& child : object->Children()) GatherHudBoxes(child, isInHud, margin, boxes);
}

std::vector<gfx::Rect> HudBoxes(Vec2 margin) {
    std::vector<gfx::Rect> boxes;
    GatherHudBoxes(WidgetManager::Instance().GetUIRoot()->object, /*isInHud=*/false, margin, boxes);
    return boxes;
}

Vec2 ClearOfHud(Vec2 place, Vec2 size) {
    constexpr float step = 8, gap = 8;
    const auto boxes = HudBoxes(size / 2 + Vec2{gap, gap});
    const Vec2 way = Normalized(place);
    for (float gone = step; gone < Length(place); gone += step)
        for (auto& box : boxes)
            if (box.Has(way.x * gone, way.y * gone)) return way * (gone - step);
    return place;
}
