/*
 * Builds the model of the fame statue and controls the bird on the statue of the world event.
 * UpdateStatue replaces the whole model each time, whether Refresh calls it without the effect or
 * other code asks for the effect. The event statue doesn't override Watch: its Update marks the
 * view as dirty about once a second, and Refresh then compares the event's deadline with the
 * server's clock.
 */
#include "world/landmarks/event_statues.h"
#include "core/game/server_clock.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/time/time.h"
#include "protocol/achievement.h"
#include "protocol/goal_event.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "world/landmarks/field_props.h"

COMPONENT(FameStatue, WatchfulProp)
COMPONENT(GlobalEventStatue, WatchfulProp)

// ---- fame

void FameStatue::Start() {
    WatchfulProp::Start();
    SetFixedPropIdentity(*object, IdentifierType::FameStatue);
}

void FameStatue::UpdateStatue(bool playEffect) {
    // The exchange clears statueObj as the old model is handed over for destruction, so the member
    // doesn't keep pointing to it.
    ResourceHelper::DestroyFieldDeco(0, std::exchange(statueObj, nullptr));
    auto fame = Row<Blueprint::Fame>(DataManager::Instance().Resident->FameRef);
    // The default statue below is used if the fame has no table row, if the row names no statue,
    // or if the town is an NPC's. It appears without the effect.
    if (fame && !fame->Statue.empty() && !DataManager::Instance().Town->IsNpcTown()) {
        statueObj = ResourceHelper::CreateFieldDeco(fame->Bundle, fame->Statue, object);
        if (playEffect && On()) StartRoutine(PlayPlaceEffect());
    } else {
        constexpr int Bundle = 10;
        statueObj = ResourceHelper::CreateFieldDeco(Bundle, "HonorStatueA08", object);
    }
}

Routine FameStatue::PlayPlaceEffect() {
    auto effect = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_Place", nullptr);
    // The effect is positioned once and doesn't follow the statue. The routine holds on to it for
    // one second and then destroys it.
    effect->SetWorldPosition(object->WorldPosition());
    YIELD(WaitForSeconds(1));
    Destroy(effect);
}

// ---- the world event

void GlobalEventStatue::Start() {
    WatchfulProp::Start();
    SetFixedPropIdentity(*object, IdentifierType::GlobalEventStatue);
}

void GlobalEventStatue::Update() {
    WatchfulProp::Update();
    constexpr double Interval = 1;
    // For example, after a check at 10.0 a frame at 10.5 returns here, and one at 11.0 marks the
    // view as dirty. The deadline can pass without any change to the data, so it has to be polled.
    if (Time::unscaled - lastCheckAt < Interval) return;
    lastCheckAt = Time::unscaled;
    ViewIsDirty = true;
}

void GlobalEventStatue::Refresh() {
    auto& me = *DataManager::Instance().MyAvatar;
    // The comparison is strict, so the bird is already gone at the exact moment of RewardExpireAt.
    bool isDue = DataManager::Instance().IsInMyTown() && (me.IsGlobalEventCollectMode() || me.IsReward()) &&
                 ServerClock->Now() < me.WorldActionEvent->RewardExpireAt; // later the rewards come by mail
    SetTipAndBirdVisible(Blueprint::TipIconType::GlobalEvent, isDue && me.IsEnableNotiGloablEventResult());
}
