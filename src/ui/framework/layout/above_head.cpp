#include "ui/framework/layout/above_head.h"
#include "characters/base/character_base.h"
#include "core/game/game_manager.h"
#include "engine/render/camera.h"
#include "ui/framework/gui_util.h"
#include "world/cached_scene_objects.h"

Vec2 PointAboveHead(Ptr<CharacterBase> character) {
    constexpr float flattestPitch = 15, pitchRange = 30;
    float pitch = GameManager->Scene->MainCamera()->object->WorldAngles().x;
    float steepness = std::min(std::abs(pitch - flattestPitch) / pitchRange, 1.f);
    Vec3 neck = character->GetNeckTransform()->WorldPosition();
    return GUIUtil::TownWorldToUIScreenPoint(neck + Vec3{0, 1 + steepness * steepness, 0});
}
