#include "characters/attachments/lantern.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "engine/animation/smoothing.h"
#include "engine/object/component_type.h"
#include "world/effects/vfx_light.h"

COMPONENT(Lantern, Component, (offset))

void Lantern::ResetPosition() {
    currentVelocity = {};
    currentAngleVelocity = 0;
    character = AvatarManager::Instance().GetPlayerCharacter();
    if (!character) return;
    object->SetWorldPosition(character->object->ToWorld(offset));
    object->SetWorldRotation(character->object->WorldRotation());
}

void Lantern::ApplyLuminance(float, float glowValue) {
    for (auto& glow : object->GetAll<VFXGlow>()) glow->UpdateRatio(glowValue);
    SetActive(glowValue != 0);
}

void Lantern::Update() {
    if (!GameManager->IsTownActive() || !character) return;
    Vec3 place = object->WorldPosition(), wanted = character->object->ToWorld(offset);
    for (auto axis : {&Vec3::x, &Vec3::y, &Vec3::z})
        place.*axis = SmoothDamp(place.*axis, wanted.*axis, currentVelocity.*axis, PositionSmoothTime, Time::delta);
    object->SetWorldPosition(place);

    float yaw = object->WorldAngles().y, wantedYaw = yaw + WrapAngle(character->object->WorldAngles().y - yaw);
    object->SetWorldAngles({0, SmoothDamp(yaw, wantedYaw, currentAngleVelocity, AngleSmoothTime, Time::delta), 0});
}
