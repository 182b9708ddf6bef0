/*
 * Checks the life of a game in GameManager: finding the scene's type, running the registered
 * managers, configuring a town, losing and regaining focus, unloading and quitting. Begin loads a
 * scene and starts the manager as the engine would; other tests set the scene and phase directly.
 * Servers are replaced by functions that record requests or leave them unanswered, and the local
 * clock is set by hand where time matters.
 */
#include "app/game_main.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/game/manager_base.h"
#include "empty_frontend.h"
#include "engine/assets/files.h"
#include "engine/object/template.h"
#include "engine/time/local_clock.h"
#include "game_test.h"
#include "jobs/session/login_contexts.h"
#include "net/network_manager.h"
#include "platform/eventlog/event_log_manager.h"
#include "platform/in_game_tools.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/town/town_data.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"

namespace {
// Shared by all Noting managers, so that it shows the order in which they ran. Take empties it,
// which keeps one check from seeing the calls of the one before.
Texts calls;

Texts Take() { return std::exchange(calls, {}); }

// Accepts a request and answers nothing, which is enough to make a client count as connected.
Ref<Record> NoResponse(const Record&) { return nullptr; }

struct Noting final : Manager, IUpdatable {
    explicit Noting(std::string name) : name(name) {}

    const std::string name;
    bool fails = false;

    // Notes the name before throwing, so a failing manager still appears in the list of calls.
    void Note() {
        calls.push_back(name);
        if (fails) throw std::runtime_error("broken");
    }

    void Update() override { Note(); }

    void UnloadIndoor() override { Note(); }
};

struct GameManagerTest : GameTest {
    // The template is just the quoted name of the scene. Awake and Start must come after the load,
    // because the scene's type is taken from the loaded scene's name.
    void Begin(const std::string& scene) {
        Scene::Load(ParseTemplate("\"" + scene + "\""));
        RunFrames(1);
        GameManager->Awake(nullptr);
        GameManager->Start();
    }
};
}

TEST_F(GameManagerTest, TheNameOfASceneDeterminesItsType) {
    std::pair<const char*, SceneType> scenes[] = {{"FrontendMenu", SceneType::FrontendMenu},
        {"AvatarScene", SceneType::Avatar}, {"TownScene", SceneType::TownIdle}, {"Elsewhere", SceneType::None}};
    for (auto [name, type] : scenes) {
        Begin(name);
        EXPECT_EQ(GameManager->CurrentScene, type) << name;
    }
}

TEST_F(GameManagerTest, ManagersRunInTheirScenesAndAFailingOneDoesNotBlockOthers) {
    Noting everywhere("all"), town("town"), outdoor("outdoor"), bad("bad");
    bad.fails = true;
    GameManager->RegisterManager(SceneType::All, everywhere);
    GameManager->RegisterManager(SceneType::Town, town);
    GameManager->RegisterManager(SceneType::Town, bad);
    GameManager->RegisterManager(SceneType::Outdoor, outdoor);
    // Indoor and Outdoor both count as Town, but managers of a town run only once the phase is
    // Loaded; during Prepare just "all" is updated. The order is that of registration, with "bad"
    // before "outdoor".
    struct {
        SceneType scene;
        TownScenePhase phase;
        Texts updated;
    } cases[] = {{SceneType::FrontendMenu, TownScenePhase::None, {"all"}},
        {SceneType::Indoor, TownScenePhase::Prepare, {"all"}},
        {SceneType::Indoor, TownScenePhase::Loaded, {"all", "town", "bad"}},
        {SceneType::Outdoor, TownScenePhase::Loaded, {"all", "town", "bad", "outdoor"}}};
    for (auto& c : cases) {
        GameManager->CurrentScene = c.scene;
        GameManager->SetCurrentTownScenePhase(c.phase);
        GameManager->Update();
        EXPECT_EQ(Take(), c.updated) << Name(c.scene) << Name(c.phase);
    }
    GameManager->CurrentScene = SceneType::Indoor;
    GameManager->UnloadIndoor();
    EXPECT_EQ(Take(), (Texts{"outdoor", "bad", "town", "all"})) << "in reverse order, even for other town scenes";
    GameManager->CurrentScene = SceneType::Avatar;
    // An avatar scene is no town scene, so here the unloading reaches only the manager registered
    // for all scenes.
    GameManager->UnloadIndoor();
    EXPECT_EQ(Take(), Texts{"all"});
    // One error for each call of "bad": two updates in the Loaded cases and one UnloadIndoor.
    EXPECT_EQ(TakeErrors().size(), 3u);
}

TEST_F(GameManagerTest, TheFirstSceneCreatesTheObjectsThatOutlastAllScenes) {
    Begin("FrontendMenu");
    // Copied before the second scene is loaded, so that a newly created object would show up as a
    // different one.
    auto main = GameManager->GameMain;
    auto tools = GameManager->Tools;
    ASSERT_TRUE(main && tools);
    Begin("TownScene");
    EXPECT_TRUE(main && main == GameManager->GameMain && tools == GameManager->Tools);
    EXPECT_EQ(GameManager->CurrentScene, SceneType::TownIdle);
}

TEST_F(GameManagerTest, AConfiguredTownIsAnnouncedAndDueRewardsAreCollected) {
    Begin("TownScene");
    bool told = false;
    WorldEventManager::Instance().OnTownConfiguredAsObservable().Subscribe(nullptr, [&](auto) { told = true; });
    auto& data = DataManager::Instance();
    data.Town = New<TownData>();
    data.MyAvatar = New<MyAvatarData>();
    data.MyAvatar->Level = 5;
    // Rewards are collected up to level 3 and the player is at level 5, so the next to ask for is
    // 3 + 1 = 4. The request for 5 is not sent along with it; the one for 4 stays unanswered here.
    data.MyAvatar->RewardLevel = 3;
    Texts sent;
    NetworkManager::Instance().Client(TSocketType::TS).UseFakeServer([&](const Record& request) -> Ref<Record> {
        // Keeps the type and the fields of the request as one text, so the final comparison also
        // proves that nothing else was sent.
        sent.push_back(std::string(request.type().ShortName()) + Text(request));
        return nullptr;
    });
    GameManager->SetTownConfigured();
    EXPECT_TRUE(told && GameManager->IsTownActive());
    EXPECT_EQ(sent, Texts{"LevelRewardCollectReq{Level: 4}"});
}

TEST_F(GameManagerTest, UnloadingTheGameUnloadsItsTownFirst) {
    Begin("TownScene");
    GameManager->InitWorldScene();
    // The interior given as the second place makes this an indoor scene, and the camera is
    // switched to match.
    GameManager->SetCurrentScene(1, 1, {IdentifierType::Shop, 3}, 1, {IdentifierType::ShopInterior, 4}, 1, 1);
    EXPECT_EQ(GameManager->CurrentScene, SceneType::Indoor);
    EXPECT_FALSE(GameManager->Scene->CameraController->isOutdoor);
    GameManager->UnloadGame();
    // The entry names TownIdle although the player was indoors, which shows that the town had
    // already been left when the unloading of the game was logged.
    EXPECT_EQ(EventLogManager::Instance().GetSceneData(EventKeys::SceneEvent), "UnloadGame @TownIdle");
    EXPECT_EQ(GameManager->CurrentScene, SceneType::None);
    EXPECT_EQ(GameManager->TownScenePhase, TownScenePhase::Unactivated);
}

TEST_F(GameManagerTest, ReturningLateOrWithoutAConnectionRestartsTheGame) {
    // The limit is 30 minutes: exactly 1800 seconds away is still accepted, 1800.5 is not. A lost
    // connection restarts the game even after one second, unless a login or a connection attempt
    // is under way or the scene needs no town server.
    struct {
        double away; // seconds
        const char* scene;
        ConnectionState server;
        bool loggingIn, restarts;
    } cases[] = {{1800, "TownScene", ConnectionState::Connected, false, false},
        {1800.5, "TownScene", ConnectionState::Connected, false, true},
        {1, "TownScene", ConnectionState::Disconnected, false, true},
        {1, "TownScene", ConnectionState::Disconnected, true, false},
        {1, "TownScene", ConnectionState::Connecting, false, false},
        {1, "AvatarScene", ConnectionState::Disconnected, false, false}};
    for (auto& c : cases) {
        Begin(c.scene);
        auto& network = NetworkManager::Instance();
        auto& townServer = network.Client(TSocketType::TS);
        // The network manager is shared by the cases, so the connection of the previous case must
        // be closed before the new state is set up.
        townServer.Close();
        if (c.server == ConnectionState::Connected) townServer.UseFakeServer(NoResponse);
        if (c.server == ConnectionState::Connecting) townServer.Open("127.0.0.1", 9);
        network.Client(TSocketType::DS).UseFakeServer(NoResponse);
        // An open authentication session is what counts as logging in; it prevents the restart
        // that the lost connection would cause.
        if (c.loggingIn) network.BeginDSAuthSession(New<AuthCtxStart>(Orvo::ConnectionMode::GameStart));
        // Leaving and returning both happen at set times, so the time away is exact and the limit
        // can be tested to half a second.
        LocalClock::Set(DateTime() + Minutes(100));
        GameManager->OnApplicationFocus(false);
        LocalClock::Set(DateTime() + Minutes(100) + Seconds(c.away));
        GameManager->OnApplicationFocus(true);
        // The restart loads the frontend scene, which is in place only after a frame.
        RunFrames(1);
        EXPECT_EQ(Scene::Name(), c.restarts ? "FrontendMenu" : c.scene) << c.away;
    }
}

TEST_F(GameManagerTest, TheRewardOfANotificationIsKeptForTheNextLogin) {
    auto local = DataManager::Instance().Local;
    using enum PlayerLocalData::Key;
    local->Set(PushReward_Last_ID, std::string("old"));
    // A key equal to the last one used is ignored, so a reward is not claimed twice, and so is an
    // empty key.
    for (auto key : {"old", ""}) GameManager->SetPushReward(key);
    EXPECT_EQ(local->Get(PushReward_ID, ""), "");
    DataManager::Instance().Town = New<TownData>();
    DataManager::Instance().MyAvatar = New<MyAvatarData>();
    EmptyFrontend frontend;
    // A new key is stored first and then leads back to the frontend, because the reward is handed
    // over at login.
    GameManager->SetPushReward("new");
    EXPECT_EQ(local->Get(PushReward_ID, ""), "new");
    EXPECT_TRUE(frontend.WasEntered());
    // The same key again changes nothing. WasEntered forgets its answer once asked, so the next
    // check covers this call alone.
    GameManager->SetPushReward("new");
    EXPECT_FALSE(frontend.WasEntered());
}

TEST_F(GameManagerTest, QuittingFlushesTheLogAndUnloadsTheGame) {
    Begin("TownScene");
    GameMain::WriteLog("the last line");
    GameManager->OnApplicationQuit();
    // The line must be on disk when OnApplicationQuit returns, and nothing from the unloading may
    // be logged behind it.
    EXPECT_TRUE(ReadFile(Application::DataFolder() + "/Log/console.log")->ends_with("the last line\n"));
    EXPECT_EQ(GameManager->CurrentScene, SceneType::None);
}
