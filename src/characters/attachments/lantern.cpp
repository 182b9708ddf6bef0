/*
 * Eases the object towards a point beside the player, and picks another point when the usual one
 * would hide somebody from the camera. MoveAsideFor supplies the people, TargetPosition tests the
 * possible places against them, and Update then clears the list, so it must be supplied again for
 * the next frame. ResetPosition looks up the player and jumps there without easing. Update does
 * nothing while there is no player.
 */
#include "characters/attachments/lantern.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "engine/animation/smoothing.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "world/effects/vfx_light.h"
#include <algorithm>

COMPONENT(Lantern, Component, (offset))

void Lantern::ResetPosition() {
    // Without this, SmoothDamp would carry on with the speed from before the jump.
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

// Returns true if a lantern at this position hides one of the people from the camera. Ignores the height, because the
// lantern floats at head height.
static bool HidesOneOf(const std::vector<Ptr<SceneObject>>& people, Vec3 lantern) {
    constexpr float headAndBalloon = 0.5f; // half the width of a head and the lantern together
    const auto camera = Camera::Main()->object;
    const Vec3 right = camera->Right(), ahead = camera->Forward();
    return std::ranges::any_of(people, [&](auto& somebody) {
        if (!somebody) return false;
        Vec3 away = lantern - somebody->WorldPosition();
        // The person is hidden if the lantern is nearly in line with them and nearer to the
        // camera. If the camera looks along z, a lantern 0.3 to the right of a person and 1 in
        // front gives 0.3 < 0.5 and -1 < 0, so it hides them.
        return std::abs(Dot(away, right)) < headAndBalloon && away.x * ahead.x + away.z * ahead.z < 0;
    });
}

Vec3 Lantern::TargetPosition() const {
    constexpr float Further = 0.3f;
    const Vec3 usual = character->object->ToWorld(offset);
    if (!HidesOneOf(peopleToBeSeen, usual)) return usual;
    // With the default offset, these are (-0.6, 0.7, 0.5) and then (-0.9, 0.7, 0). If both hide
    // somebody too, the usual place wins.
    for (Vec3 other : {Vec3{-offset.x, offset.y, offset.z}, Vec3{-offset.x - Further, offset.y, 0}})
        if (Vec3 place = character->object->ToWorld(other); !HidesOneOf(peopleToBeSeen, place)) return place;
    return usual;
}

void Lantern::Update() {
    if (!GameManager->IsTownActive() || !character) return;
    Vec3 place = object->WorldPosition(), wanted = TargetPosition();
    peopleToBeSeen.clear();
    for (auto axis : {&Vec3::x, &Vec3::y, &Vec3::z})
        place.*axis = SmoothDamp(place.*axis, wanted.*axis, currentVelocity.*axis, PositionSmoothTime, Time::delta);
    object->SetWorldPosition(place);

    // Takes the short way round: from 350 to 10 degrees, the difference of -340 becomes 20, so the
    // target is 370.
    float yaw = object->WorldAngles().y, wantedYaw = yaw + WrapAngle(character->object->WorldAngles().y - yaw);
    object->SetWorldAngles({0, SmoothDamp(yaw, wantedYaw, currentAngleVelocity, AngleSmoothTime, Time::delta), 0});
}
