/*
 * Decides whether the trees on screen ask for water and passes the answer to their controllers.
 * The answer is worked out again after planting, after a level-up and when the next token is due.
 * In the player's own town it is no, and the tokens aren't even looked at.
 */
#include "world/production/trees/tree_manager.h"
#include "core/events/timer_manager.h"
#include "core/events/world_event_manager.h"
#include "core/game/server_clock.h"
#include "protocol/avatar.h"
#include "protocol/money.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/tree_data.h"
#include "state/production/watering.h"
#include "state/tables/blueprint_storage.h"

TreeManager::TreeManager() {
    WorldEventManager::Instance().OnLevelUpAsObservable().Subscribe(this, [this](int32_t) { InitAllTreeState(); });
}

TreeManager::~TreeManager() = default;

void TreeManager::Plant(Ref<TreeData> data) {
    if (auto ctrl = Show(data)) ctrl->SpawnSprout();
    InitAllTreeState();
}

bool TreeManager::IsTreeFertilize() {
    bool mayWater = Watering::TreesLeft() > 0;
    // Repeated calls share one timer: a new one is set if there was none or the last is disposed.
    if (!mayWater && (!tokenTimer || tokenTimer->IsDisposed())) SetTreeFertilizeTimer();
    return mayWater;
}

void TreeManager::SetTreeFertilizeTimer() {
    auto row = BlueprintStorage::GetTokenByType(Blueprint::TokenType::TreeWater);
    auto token = At(DataManager::Instance().MyAvatar->TokenList, Blueprint::TokenType::TreeWater);
    if (!row || !token) return;
    // With a last update at 10:00 and a CoolTime of 30, the token is due at 10:30.
    DateTime due = token->TokenLastUpdateAt + Minutes(row->CoolTime);
    if (ServerClock->Now() <= due)
        tokenTimer = TimerManager::Instance().RunAt(due, [] { Instance().InitAllTreeState(); });
}

void TreeManager::InitAllTreeState() {
    bool mayHelp = DataManager::Instance().IsInAnotherPlayersTown() && IsTreeFertilize();
    for (auto& [no, ctrl] : Ctrls) ctrl->SetHelpVisiable(mayHelp);
}
