#include "ui/states/working/pick_states.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "core/jobs/job_helper.h"
#include "jobs/changes/asset_jobs.h"
#include "jobs/production/pickup_jobs.h"
#include "net/net_message_context.h"
#include "platform/eventlog/production_events.h"
#include "protocol/farm.h"
#include "requests/production/pickup_requests.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/working/work_steps.h"
#include "world/pickups/flower_manager.h"
#include "world/pickups/shellfish_manager.h"

void PickState::TryToNextTarget(TargetSelection target) {
    constexpr float Reach = 1, HeightOfGains = 2;
    Vec3 place = target.gameObject->WorldPosition();
    auto player = StateSteps::PlayersCharacter();
    auto onCollected = [=, self = Ptr(this)](Ref<AssetArgs> gains) {
        JobHelper::Run(Jobs::AcquireAssetsInField(place, HeightOfGains, gains, /*isRareEffect=*/true));
        if (self && !self->Invalid)
            self->FinishTarget(target.controller);
        else if (player && player->IsInState({E_CHARACTER_STATE::PICK_UP})) // not if they hold another tool by now
            WorkSteps::PutToolAway();
    };
    auto setOut = WhileCurrent([=, self = Ptr(this)] {
        player->MoveTo(place, Reach, nullptr, nullptr);
        self->SendCollect(int32_t(target.controller->ID().No), onCollected);
    });
    // A sitting player gets up before the request is sent. If the response arrived earlier, the player couldn't be sent
    // to dig yet, and the object would disappear at once.
    if (!player->ReleasePropAndDoAction(place, setOut, ReleasePropOptions::MandatoryRelease))
        StartWalking(); // the player is already getting up; tries again in the next frame
}

// Returns the gained items. The player already owns them, but they are shown only after the digging. If the server
// refused, ends the state and returns null.
template<class Ack> static Ref<AssetArgs> GainsOrEnd(const Ack& ack, Action<> end) {
    if (ack.Result == decltype(ack.Result)::Success) {
        auto gains = AssetArgs::New(ack.LevelChangeList, ack.SiloChangeList, ack.BarnChangeList);
        Jobs::ApplyWithoutHUD(gains);
        return gains;
    }
    end();
    if (auto player = StateSteps::PlayersCharacter())
        CharacterHelper::ExpressEmotion(player, "Frustrate", /*lookAtCamera=*/false);
    return nullptr;
}

// ---- shellfish

Ref<ObjectController> UIStateShellfishPick::FindController(Ptr<SceneObject> thing) const {
    return ShellfishManager::Instance().Find(IdOfThing(thing));
}

void UIStateShellfishPick::SendCollect(int32_t no, OnCollected onCollected) {
    auto apply = [onCollected, end = End(), moveID = StateSteps::PlayersCharacter()->LatestMoveID()](auto ack) {
        if (auto gains = GainsOrEnd(*ack, end))
            JobHelper::Run(
                Jobs::ApplyShellfishChangeWithAction(ack->ShellfishChangeList, moveID, [=] { onCollected(gains); }));
    };
    Action<Ref<Orvo::ShellfishCollectAck>> onResponse = WithTimeout(EndIfLastTarget(), apply);
    NetworkHelper::SendShellfishCollect({no})->Then(onResponse);
}

// ---- flowers

Ref<ObjectController> UIStateFlowerPick::FindController(Ptr<SceneObject> thing) const {
    return FlowerManager::Instance().Ctrls.GetOrNull(IdOfThing(thing));
}

bool UIStateFlowerPick::OnCheckTarget(Ptr<SceneObject>) const {
    return Targets().empty() || !UIManager::Instance().IsTutorialMode();
}

void UIStateFlowerPick::SendCollect(int32_t no, OnCollected onCollected) {
    auto apply = [onCollected, end = End(), moveID = StateSteps::PlayersCharacter()->LatestMoveID()](auto ack) {
        auto gains = GainsOrEnd(*ack, end);
        if (!gains) return;
        Analytics::OnFlowerSlotCollect(gains);
        JobHelper::Run(Jobs::ApplyFlowerCollectAction(ack->FlowerChangeList, moveID, [=] { onCollected(gains); }));
    };
    Action<Ref<Orvo::FlowerSlotCollectAck>> onResponse = WithTimeout(EndIfLastTarget(), apply);
    NetworkHelper::SendFlowerSlotCollect({int16_t(no)})->Then(onResponse);
}
