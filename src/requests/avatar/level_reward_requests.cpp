/*
 * Collects level rewards one level at a time, and saves the progress of tutorials.
 * SendLevelRewardCollect starts a walk or extends the one under way. CollectLevel then requests
 * one level, queues its rewards and its screen, and hands over to ContinueAfterLevel, which calls
 * CollectLevel again or starts the next tutorial. The shared state is `levelWalks`, which tells a
 * new call whether a walk is running.
 */
#include "requests/avatar/level_reward_requests.h"
#include "engine/object/per_game.h"
#include "features/tutorials/cutscene_manager.h"
#include "foundation/log/log_channels.h"
#include "jobs/avatar/level_jobs.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/quest_events.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "requests/request_helper.h"
#include "state/changes/acquired_items.h"
#include "state/changes/change_deltas.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace NetworkHelper {
using namespace Orvo;

namespace {
// Collects the rewards of several levels, one after another. Only the request or job for the next level refers to this
// object, so the object is destroyed if that request or job is dropped.
struct LevelWalk final : Obj {
    int lastLevel = 0;
};

// `underWay` doesn't own the walk. It is set to null when the last level is done or the server
// refuses.
struct LevelWalks final : Obj {
    Ptr<LevelWalk> underWay;
};

PerGame<LevelWalks> levelWalks;
}

// The walk goes up by one level per request, so the level before is `level - 1`: a walk from 4 to
// 6 reports 4 to 5, and then 5 to 6.
static void OnLevelRewardCollected(int level) {
    if (WidgetManager::Instance().Find("Board Order Widget")) UIManager::Instance().ChangeToBasicState();
    auto me = DataManager::Instance().MyAvatar;
    me->RewardLevel = level;
    QuillonHubPlugin::UserLog("stat.level", std::to_string(level));
    QuillonHubMain::SetGameNickName(me->Nickname, level);
    ZentroAdapter::TraceLevelUp(level - 1, level);
}

// Works out the amounts from the response's change lists right away, in the response handler. The
// screen itself opens later, when the returned routine runs.
static Routine ShowLevelUpScreen(int level, const LevelRewardCollectAck& ack) {
    using namespace DataHelper;
    auto money = ack.MoneyChangeList;
    return Jobs::LevelUp(level, GetCoinDelta(money), GetCrystalDelta(money), GetHeartDelta(money),
        GetAcquiredItems(ack.SiloChangeList, ack.BarnChangeList, ack.FurnitureChangeList),
        GetAcquiredArtifacts(ack.ArtifactChangeList), GetAcquiredTickets(ack.TicketChangeList));
}

static void CollectLevel(Ref<LevelWalk> walk, int level);

// Continues with the next level, or with the tutorial after the last one. Both wait until the player has closed the
// screen of this level.
static void ContinueAfterLevel(Ref<LevelWalk> walk, int level) {
    if (level < walk->lastLevel) return JobHelper::PushUI(/*viaJob=*/true, [=] { CollectLevel(walk, level + 1); });
    // Cleared before the tutorial is queued, so that a call from now on starts a new walk instead
    // of raising the end of one that sends nothing more.
    levelWalks->underWay = nullptr;
    JobHelper::PushUI(/*viaJob=*/false, [] { CutsceneManager::Instance().StartNextTutorial(); });
}

// The handler's copy of `walk` keeps the walk alive while the request is pending.
static void CollectLevel(Ref<LevelWalk> walk, int level) {
    auto req = New<LevelRewardCollectReq>();
    req->Level = int16_t(level);
    auto onSuccess = [=](auto ack, auto& jobs) {
        Push([level] { OnLevelRewardCollected(level); });
        jobs.ApplyAssets(ack->LevelChangeList, ack->MoneyChangeList, ack->BarnChangeList, ack->SiloChangeList,
            ack->TicketChangeList, ack->FurnitureChangeList, ack->ArtifactChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->SideQuestChangeList, ack->TermQuestChangeList);
        // Must run after the jobs above, because they may close the open screen.
        JobHelper::PushUI(/*viaJob=*/true, ShowLevelUpScreen(level, *ack));
        jobs.ApplyChanges(ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->LevelChanceShopChangeList,
            ack->FactoryChangeList, ack->FarmChangeList, ack->LivestockChangeList, ack->TreeChangeList);
        jobs.Log(Analytics::OnLevelChanged, level);
        // Queued instead of called directly, so that `lastLevel` is read after the jobs above. If
        // it has been raised by then, the walk goes on.
        Push([=] { ContinueAfterLevel(walk, level); });
    };
    // Without this reset, a later call could find the refused walk and only raise its end, and no
    // request would follow.
    Send<LevelRewardCollectAck>(req, onSuccess).Otherwise([](auto, auto&) { levelWalks->underWay = nullptr; });
}

void SendLevelRewardCollect(int oldLevel, int newLevel) {
    if (oldLevel >= newLevel) return;
    // Here `oldLevel` doesn't matter, because the walk gets there by itself. If a walk to 6 is
    // under way and a call asks for 6 to 8, `lastLevel` becomes 8, and 7 and 8 follow. The maximum
    // keeps a call with a lower level from shortening the walk.
    if (auto walk = levelWalks->underWay) {
        walk->lastLevel = std::max(walk->lastLevel, newLevel);
        return;
    }
    auto walk = New<LevelWalk>();
    walk->lastLevel = newLevel;
    levelWalks->underWay = walk.get();
    // The reward of `oldLevel` itself isn't requested: for 4 to 6, the requests are 5 and 6.
    CollectLevel(walk, oldLevel + 1);
}

Ref<NetMessageContext> SendTutorialSave(int tutorialRef, TutorialState state) {
    constexpr int FirstTutorialInTown = 3011;
    auto current = DataManager::Instance().MyAvatar->Tutorial;
    // Replaced before the handlers capture it, so that the request, the cutscene manager and the
    // log get the same number. Without a current tutorial, 0 is sent as it is.
    if (tutorialRef == 0 && current) tutorialRef = current->TutorialRef;

    auto req = New<TutorialSaveReq>();
    req->TutorialRef = tutorialRef;
    req->State = state;
    auto onSuccess = [=](auto ack, auto& jobs) {
        if (tutorialRef == FirstTutorialInTown && state == TutorialState::Add)
            jobs.Log(ZentroAdapter::TraceFirstEnterTown);
        jobs.ApplyAssets(ack->MoneyChangeList, ack->BarnChangeList, ack->SiloChangeList, ack->FurnitureChangeList,
            ack->ArtifactChangeList, ack->TicketChangeList, ack->ClothBagChangeList);
        jobs.ApplyNonAssets(ack->MailChangeList);
        // Comes after the jobs for the assets and the mail, so that the cutscene manager hears
        // about the change once these have been applied.
        Push([=] { CutsceneManager::Instance().OnTutorialChanged(tutorialRef, state); });
        if (state == TutorialState::Closed) jobs.Log(ZentroAdapter::TraceNewStages, tutorialRef);
        jobs.Log(Analytics::OnTutorialSave, tutorialRef, state);
    };
    auto onFailure = [](auto ack, auto&) {
        DCon::LogError("{0}", ResultName(*ack));
        Push([] { CutsceneManager::Instance().OnTutorialRefused(); });
    };
    return Send<TutorialSaveAck>(req, onSuccess).Otherwise(onFailure);
}
}
