#include "ui/states/games/pond_cast.h"
#include "characters/base/character_base.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "ui/states/games/ui_state_pond_fishing.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/fish/waters.h"
#include "world/landmarks/field_props.h"
#include "world/scene/ground.h"

static Ptr<SceneObject> PondOfTown() { return GameManager->Scene->GetGround()->pond; }

static Vec3 BankBetween(Vec3 spot, Vec3 player) {
    constexpr float step = 0.5f;
    Vec3 bank = spot;
    while (HabitatAt(bank) && Length(player - bank) > step) bank = MoveTowards(bank, player, step);
    return bank;
}

void PondCast::GoToBank(Vec3 spot, Action<> onReached, Action<> onCanceled) {
    constexpr float stopDistance = 1, reach = 2;
    auto player = StateSteps::PlayersCharacter();
    Vec3 place = player->object->WorldPosition(), bank = BankBetween(spot, place);
    if (Length(bank - place) < reach) return Call(onReached);
    player->MoveTo(bank, stopDistance, onReached, onCanceled);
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
