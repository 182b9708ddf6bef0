#include "ui/states/games/pond_cast.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/math/quat.h"
#include "foundation/math/math_functions.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/games/ui_state_pond_fishing.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/fish/waters.h"
#include "world/grid/grid_system.h"
#include "world/landmarks/field_props.h"
#include "world/objects/go_helper.h"
#include "world/scene/ground.h"
#include <algorithm>
#include <optional>

static Ptr<SceneObject> PondOfTown() { return GameManager->Scene->GetGround()->pond; }

static Vec3 BankBetween(Vec3 spot, Vec3 player) {
    constexpr float step = 0.5f;
    Vec3 bank = spot;
    while (HabitatAt(bank) && Length(player - bank) > step) bank = MoveTowards(bank, player, step);
    return bank;
}

constexpr float fromWater = 1;

static Vec3 SpotBehind(Vec3 bank, Vec3 spot) { return bank + Normalized(bank - spot) * fromWater; }

// Returns true if another player is standing there, or is on the way there. If two players are heading for the same
// free place, the one with the lower ID gets it.
static bool IsTakenByAnother(Vec3 place, float room) {
    const Vec2 there = MathFunctions::GetLogicPosByPhysicPos(/*isOutdoor=*/true, place);
    return std::ranges::any_of(AvatarManager::Instance().Avatars, [=](auto& entry) {
        auto angler = entry.second->Character;
        if (IsMe(entry.first) || !GOHelper::IsActive(angler)) return false;
        if (angler->IsOnItsWay() && entry.first > DataManager::Instance().MyAvatarID) return false;
        return Length(angler->GetPathTargetPosition() - there) < room;
    });
}

static std::optional<Vec3> FreeBankBetween(Vec3 spot, Vec3 player) {
    constexpr float room = 1.2f;
    for (float turn : {0.f, 14.f, -14.f, 28.f, -28.f, 42.f, -42.f}) {
        Vec3 bank = BankBetween(spot, spot + Turned(player - spot, turn)), place = SpotBehind(bank, spot);
        auto [x, y] = MathFunctions::GetGridPosByPhysicPos(/*isOutdoor=*/true, place);
        if (GridSystem::Instance().IsWalkable(/*outdoor=*/true, x, y) && !IsTakenByAnother(place, room)) return bank;
    }
    return std::nullopt;
}

// Makes the player step aside if another player is standing too close, because the walk may have ended beside the free
// place, or the other player may have been faster. Does so only once, and then lets the player fish.
static void StepAside(Vec3 spot, Action<> onReached, Action<> onCanceled) {
    constexpr float leastRoom = 1;
    auto player = StateSteps::PlayersCharacter();
    Vec3 here = player->object->WorldPosition();
    auto bank = IsTakenByAnother(here, leastRoom) ? FreeBankBetween(spot, here) : std::nullopt;
    if (!bank) return Call(onReached);
    player->MoveTo(SpotBehind(*bank, spot), /*stopDistance=*/0, onReached, onCanceled);
}

void PondCast::WalkToShore(Vec3 spot, Action<> onReached, Action<> onCanceled) {
    constexpr float reach = 2;
    auto player = StateSteps::PlayersCharacter();
    Vec3 here = player->object->WorldPosition(), bank = BankBetween(spot, here);
    if (Length(bank - here) < reach) return StepAside(spot, onReached, onCanceled);
    player->MoveTo(
        FreeBankBetween(spot, here).value_or(bank), fromWater, [=] { StepAside(spot, onReached, onCanceled); },
        onCanceled);
}

// Returns the nearest spot with enough water around it. At the water's edge, the fish would splash on the sand.
static Vec3 AwayFromBank(Vec3 spot) {
    constexpr float room = 1, step = 0.25f;
    const Vec3 middle = PondOfTown()->Find("WaterCollider")->WorldPosition();
    while (spot != middle && !HabitatAt(spot + Normalized(spot - middle) * room))
        spot = MoveTowards(spot, middle, step);
    return spot;
}

Ptr<SceneObject> PondCast::MarkSpot(Vec3 spot) {
    auto mark = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, 0, "FX_FishingSpot", nullptr);
    mark->SetWorldPosition(AwayFromBank(spot));
    return mark;
}

void PondCast::Begin(Ptr<SceneObject> fishingSpotFX, bool isGuideMode, bool isAutoMode) {
    Vec3 fishSpawnPoint = PondOfTown()->Get<Pond>()->pondFishSpawnPoint->WorldPosition();
    UIManager::Instance().ChangeState(New<UIStatePondFishing>(fishingSpotFX, fishSpawnPoint, isGuideMode, isAutoMode));
}
