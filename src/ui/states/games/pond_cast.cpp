#include "ui/states/games/pond_cast.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/math/quat.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/games/ui_state_pond_fishing.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/fish/waters.h"
#include "world/landmarks/field_props.h"
#include "world/objects/go_helper.h"
#include "world/scene/ground.h"
#include <algorithm>

static Ptr<SceneObject> PondOfTown() { return GameManager->Scene->GetGround()->pond; }

static Vec3 BankBetween(Vec3 spot, Vec3 player) {
    constexpr float step = 0.5f;
    Vec3 bank = spot;
    while (HabitatAt(bank) && Length(player - bank) > step) bank = MoveTowards(bank, player, step);
    return bank;
}

constexpr float stopDistance = 1; // from the bank

static bool IsTakenByAnother(Vec3 place) {
    constexpr float room = 1.2f;
    return std::ranges::any_of(AvatarManager::Instance().Avatars, [=](auto& entry) {
        auto angler = entry.second->Character;
        return !IsMe(entry.first) && GOHelper::IsActive(angler) &&
               Length(angler->object->WorldPosition() - place) < room;
    });
}

static Vec3 FreeBankBetween(Vec3 spot, Vec3 player) {
    for (float turn : {0.f, 14.f, -14.f, 28.f, -28.f}) {
        Vec3 from = spot + Turned(player - spot, turn), bank = BankBetween(spot, from);
        if (!IsTakenByAnother(MoveTowards(bank, from, stopDistance))) return bank;
    }
    return BankBetween(spot, player);
}

void PondCast::GoToBank(Vec3 spot, Action<> onReached, Action<> onCanceled) {
    constexpr float reach = 2;
    auto player = StateSteps::PlayersCharacter();
    Vec3 place = player->object->WorldPosition();
    if (Length(BankBetween(spot, place) - place) < reach) return Call(onReached);
    player->MoveTo(FreeBankBetween(spot, place), stopDistance, onReached, onCanceled);
}

Ptr<SceneObject> PondCast::MarkSpot(Vec3 spot) {
    auto mark = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, 0, "FX_FishingSpot", nullptr);
    mark->SetWorldPosition(spot);
    return mark;
}

void PondCast::Begin(Ptr<SceneObject> fishingSpotFX, bool isGuideMode, bool isAutoMode) {
    Vec3 fishSpawnPoint = PondOfTown()->Get<Pond>()->pondFishSpawnPoint->WorldPosition();
    UIManager::Instance().ChangeState(New<UIStatePondFishing>(fishingSpotFX, fishSpawnPoint, isGuideMode, isAutoMode));
}
