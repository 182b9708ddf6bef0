/*
 * Drives SceneHelper's scene changes without a real town and checks which transition starts, who
 * may be visited, and what happens on the way back to the menu. The current UI state decides
 * whether a request is accepted, so the tests set it with Be before each group of calls.
 * TakeCurtain then reads the mode of the started transition and clears it away for the next step.
 */
#include "app/scenes/download_scene_main.h"
#include "core/audio/sound_manager.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/game/world_scene_data.h"
#include "core/jobs/job_helper.h"
#include "core/jobs/job_manager.h"
#include "empty_frontend.h"
#include "game_test.h"
#include "jobs/session/scene_helper.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/framework/overlays/ui_scene_transition.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/ui_state_transition.h"

namespace {
struct SceneHelperTest : GameTest {
    // The managers are started by hand here, and an empty TownData stands in the DataManager
    // because the tests read and change Town directly.
    SceneHelperTest() {
        JobManager::Instance().Awake();
        SoundManager::Instance().Awake();
        WidgetManager::Instance().Start();
        DataManager::Instance().Town = New<TownData>();
    }

    // Returns the mode of the scene transition that has started, if any, and removes it. Also drops the jobs behind it,
    // because there is no town for them to change.
    static std::string TakeCurtain() {
        JobHelper::Clear();
        auto curtain = SceneHelper::FindSceneTransition();
        if (!curtain) return "";
        std::string mode = Name(curtain->Mode());
        // The transition must be gone at once, or the next TakeCurtain would find this one again
        // and report its mode.
        DestroyNow(curtain->object);
        return mode;
    }

    static void Be(UIState state) { UIManager::Instance().ChangeState(New<UIStateBase>(state)); }
};

// Requests are made in turn from states that accept or refuse them. An empty result from
// TakeCurtain covers all refused calls since the previous one, so a single check is enough for
// several.
TEST_F(SceneHelperTest, OnlyOneSceneChangeRunsAtATime) {
    InstanceID shop{IdentifierType::Shop, 7}, tree{IdentifierType::Tree, 1};
    SceneHelper::VisitBuilding(shop, nullptr);
    EXPECT_EQ(TakeCurtain(), "Wait_EnterBuilding");
    Be(UIState::Normal);
    // A tree is refused even in the Normal state, in which the shop, the exit and the town switch
    // each start a transition.
    SceneHelper::VisitBuilding(tree, nullptr);
    Be(UIState::GUIView);
    SceneHelper::VisitHouse(nullptr);
    SceneHelper::SwitchTown(3, nullptr);
    Be(UIState::TransitionPre);
    SceneHelper::VisitBuilding(shop, nullptr);
    SceneHelper::LeaveBuilding(nullptr);
    EXPECT_EQ(TakeCurtain(), "");
    Be(UIState::Normal);
    // LeaveBuilding is now called with an interior set and in the Normal state. The call above was
    // made during TransitionPre and started nothing.
    DataManager::Instance().SceneInfo->InteriorID = {IdentifierType::HouseInterior, 1};
    SceneHelper::LeaveBuilding(nullptr);
    EXPECT_EQ(TakeCurtain(), "Wait_LeaveBuilding");
    Be(UIState::Normal);
    SceneHelper::SwitchTown(3, nullptr);
    EXPECT_EQ(TakeCurtain(), "Wait_VisitTown");
}

TEST_F(SceneHelperTest, BlockedPlayersCannotBeVisited) {
    DataManager::Instance().Town->ID = 6;
    // Only avatar 5 is blocked. The first LeaveTown leaves the UI state at Idle, while the same
    // call for 6 starts a visit.
    DataManager::Instance().BlockedAvatars = {5};
    SceneHelper::LeaveTown(5, true);
    EXPECT_EQ(UIManager::Instance().GetCurrentState(), UIState::Idle);
    SceneHelper::LeaveTown(6, true);
    EXPECT_EQ(TakeCurtain(), "Wait_VisitTown");
}

TEST_F(SceneHelperTest, LeavingTheGameNotifiesListenersBeforeAnythingIsUnloaded) {
    struct Listener final : Obj, EventListener {
        std::vector<int64_t> towns;
        bool OnMessage(Ref<EventBase> msg) override {
            towns.push_back(msg->GetParam<Ref<WorldSceneData>>(0)->TownID);
            return false;
        }
    } listener;
    WorldEventManager::Instance().AddEventListener(&listener);
    DataManager::Instance().SceneInfo->TownID = 4;
    auto transition = SceneHelper::GetSceneTransition();
    // A second request returns the transition that exists already instead of stacking another one
    // on top.
    EXPECT_EQ(SceneHelper::GetSceneTransition(), transition);
    EmptyFrontend frontend;
    SceneHelper::BackToFrontendMenu();
    // The listener reads TownID from the event's WorldSceneData. Receiving 4 shows that the data
    // was still filled in when the event was sent.
    EXPECT_EQ(listener.towns, std::vector<int64_t>{4});
    EXPECT_TRUE(frontend.WasEntered());
    EXPECT_EQ(GameManager->CurrentScene, SceneType::None) << "the game is unloaded";
    // The menu scene becomes the current one only after a frame has run, and the transition object
    // is gone by then.
    RunFrames(1);
    EXPECT_EQ(Scene::Name(), "FrontendMenu");
    EXPECT_FALSE(transition);
    // Unloading has reset CurrentScene to None, so it is set again to give LoadDownloadScene a
    // scene to remember as its origin.
    GameManager->CurrentScene = SceneType::Outdoor;
    SceneHelper::LoadDownloadScene();
    EXPECT_EQ(listener.towns, (std::vector<int64_t>{4, 4}));
    EXPECT_EQ(DownloadSceneMain::ComeFrom(), SceneType::Outdoor);
}
}
