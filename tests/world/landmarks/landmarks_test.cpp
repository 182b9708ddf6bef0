// The train and the fixed props, on the real map.
#include "characters/meadow.h"
#include "characters/states/character_state_travel.h"
#include "core/events/world_event_manager.h"
#include "core/game/server_clock.h"
#include "engine/object/parse.h"
#include "engine/render/flat/text_mesh.h"
#include "engine/render/light.h"
#include "engine/render/particle_system.h"
#include "features/rewards/asset_changeset_manager.h"
#include "protocol/achievement.h"
#include "protocol/boat.h"
#include "protocol/fish.h"
#include "protocol/gacha.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "protocol/road_shop.h"
#include "records.h"
#include "services/rules/avatar/collections.h"
#include "state/orders/boat_data.h"
#include "state/orders/raft_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "town_map_test.h"
#include "ui/states/manager/ui_manager.h"
#include "world/creatures/creature_manager.h"
#include "world/effects/cue_bird_nest.h"
#include "world/effects/level_lock.h"
#include "world/effects/tip_icon_manager.h"
#include "world/landmarks/town_name_sign.h"
#include "world/landmarks/train.h"
#include "world/objects/identity.h"
#include "world/scene/ground.h"

namespace {
struct TrainTest : TownMapTest {
    using enum Train::E_TRAIN_STATE;
    Ptr<Stroller> mira;
    Ptr<Train> train;

    // The train must know its passenger before its arrival starts, and the passenger's state needs
    // the train, so the character is made first and gets its state last.
    void Arrive() {
        GameManager->CurrentScene = SceneType::Outdoor;
        mira = NewCharacter();
        train = Instantiate(LoadTemplate("Train_MyTown"), scene.GetGround()->trainSocket)->Get<Train>();
        train->SetCharacter(mira);
        train->ChangeState(ARRIVAL);
        mira->ChangeState(New<CharacterStateTrainRun>(train), /*reset=*/true);
    }
    // Gives up after 600 frames of 1/30 s, which is 20 seconds of game time. The condition is
    // asked once more at the end, so a timeout returns false; it must therefore bear being called
    // repeatedly.
    template<class F> static bool RunUntil(F done) {
        for (int frame = 0; frame < 600 && !done(); ++frame) RunFrames(1, 1 / 30.f);
        return done();
    }
};

TEST_F(TrainTest, BringsItsPassengerFromTheTunnelToThePlatformAndLeavesEmpty) {
    for (int map : {MainMap, 2}) {
        ShowSampleMap(map, Newcomer);
        // x is the end of the tunnel where the train comes in, y the one where it leaves.
        Vec2 tunnels = scene.GetGround()->clipXRangeForTrain;
        Arrive();
        // One short frame places the train and its passenger while they are still inside the
        // tunnel.
        RunFrames(1, 0.02f);
        EXPECT_EQ(scene.Train, train);
        EXPECT_LT(mira->object->WorldPosition().x, tunnels.x);
        EXPECT_GT(mira->object->WorldPosition().x, tunnels.x - 10) << "the camera would wait in the woods";
        auto lamp = train->object->GetInChildren<Light>();
        // All three have to be off here, as a single true value would fail the check.
        EXPECT_FALSE(train->smokeEmitter->emits || mira->RootBone()->Active() || lamp->On());
        // This is two units before the middle of the platform at -16, so the train has left the
        // tunnel but not yet stopped.
        ASSERT_TRUE(RunUntil([&] { return mira->object->WorldPosition().x > -18; }));
        EXPECT_TRUE(train->smokeEmitter->emits && mira->RootBone()->Active() && lamp->On());

        ASSERT_TRUE(RunUntil([&] { return train->trainState == STOP; }));
        EXPECT_FALSE(train->smokeEmitter->emits);
        ASSERT_TRUE(RunUntil([&] { return train->trainState == DEPARTURE; }));
        // The passenger may stand anywhere on the platform: x from -17.11 to -14.89 and y from
        // -26.01 to -22.99.
        EXPECT_NEAR(mira->currentPosition.x, -16, 1.11f);
        EXPECT_NEAR(mira->currentPosition.y, -24.5f, 1.51f);
        float lastX = 0;
        // The comma expression notes the position in each frame and then yields false, so the loop
        // ends only when the train is gone, and lastX keeps the last place where it was seen.
        ASSERT_TRUE(RunUntil([&] { return !train || (lastX = train->GetPassengerLogicPos().x, false); }));
        // The end of the train is reckoned 7 units behind the passenger's place. Removed any
        // earlier, it would vanish in plain sight.
        EXPECT_GT(lastX - 7, tunnels.y) << "its last coach is in the tunnel";
        EXPECT_NEAR(mira->currentHeight, 0, 0.05f);
        // The character outlives the train, so it is removed before the next map is shown.
        DestroyNow(mira->object);
    }
}

TEST_F(TrainTest, ItsPassengerGetsOffAtThePlatformEvenAfterALongFrame) {
    Arrive();
    Run(1);
    // One frame of a whole minute is longer than the ride and the stop together. The train must
    // still let its passenger off at the platform instead of carrying it along.
    RunFrames(1, 60);
    ASSERT_TRUE(RunUntil([&] { return train->trainState == DEPARTURE; }));
    EXPECT_NEAR(mira->currentPosition.x, -16, 1.11f);
    EXPECT_NEAR(mira->currentPosition.y, -24.5f, 1.51f);
}

TEST_F(TrainTest, ALongFrameCanMoveItPastTheEndOfEitherTunnel) {
    const Vec2 tunnels = scene.GetGround()->clipXRangeForTrain;
    // Long enough to jump over the whole stretch around a tunnel's end, so the switching can't
    // depend on a frame that falls within it.
    constexpr float longFrame = 0.6f;
    Arrive();
    auto lamp = train->object->GetInChildren<Light>();
    RunFrames(1, 0.02f);
    EXPECT_FALSE(train->smokeEmitter->emits || mira->RootBone()->Active() || lamp->On());
    RunFrames(1, longFrame);
    // Makes sure that the frame really jumped at least 4 units past the end; otherwise the next
    // check would prove nothing.
    ASSERT_GT(mira->object->WorldPosition().x, tunnels.x + 4);
    EXPECT_TRUE(train->smokeEmitter->emits && mira->RootBone()->Active() && lamp->On());
    scene.SetIndoorMode(true);
    scene.SetIndoorMode(false); // the train arrives again
    RunFrames(1, 0.02f);
    EXPECT_FALSE(train->smokeEmitter->emits || mira->RootBone()->Active() || lamp->On());
    // The second arrival has to switch everything on again, so nothing may be remembered from the
    // first one.
    RunFrames(1, longFrame);
    EXPECT_TRUE(train->smokeEmitter->emits && mira->RootBone()->Active() && lamp->On());
    // Stops less than 4 units before the far tunnel, so that the next long frame leaps over its
    // entrance.
    ASSERT_TRUE(RunUntil([&] { return train->GetPassengerLogicPos().x > tunnels.y - 4; }));
    RunFrames(1, longFrame);
    // The passenger isn't checked here, since it got off at the platform.
    EXPECT_FALSE(train->smokeEmitter->emits || lamp->On());
}

TEST_F(TrainTest, DoesNotWaitForAMissingPassengerOrReturnAfterTheTownWasHidden) {
    Arrive();
    // The train still points to the character, which disappears before it could get off. The stop
    // must end without it.
    DestroyNow(mira->object);
    EXPECT_TRUE(RunUntil([&] { return train->trainState == DEPARTURE; }));
    // Hiding the town restarts an arriving train, but one that is already departing has done its
    // work and is removed.
    scene.SetIndoorMode(true);
    scene.SetIndoorMode(false);
    RunFrames(1);
    EXPECT_FALSE(train);
}

TEST_F(TrainTest, APassengerOnBoardIsNotDeletedWithIt) {
    Arrive();
    Run(3);
    // The train leaves with the passenger still on board. The character must survive its removal
    // and learn of it through its state.
    train->VisitTown(nullptr);
    ASSERT_TRUE(RunUntil([&] { return !train; }));
    ASSERT_TRUE(mira);
    EXPECT_EQ(mira->GetCurrentCharacterState(), E_CHARACTER_STATE::TRAIN_DESTROYED);
}

struct LandmarksTest : TownMapTest {
    using Tip = Blueprint::TipIconType;
    DataManager& data = DataManager::Instance();

    // The event manager is woken before the map is shown, because LevelUpTo relies on its events
    // reaching the landmarks.
    LandmarksTest() {
        WorldEventManager::Instance().Awake();
        Enter(/*own=*/true);
    }
    // Whether the player is at home follows from comparing town IDs, so a home ID one higher makes
    // the player a guest. It is set before the map is shown, and props are looked up anew after
    // each call.
    void Enter(bool own) {
        me->HomeTownID = data.Town->ID + (own ? 0 : 1);
        GameManager->SetCurrentTownScenePhase(TownScenePhase::Prepare);
        ShowSampleMap(MainMap, Newcomer);
    }
    // The ground is searched first and its decoration second. The result is null if neither has
    // the prop.
    Ptr<SceneObject> Prop(const char* path) const {
        return scene.Ground->Find(path) ? scene.Ground->Find(path) : scene.GroundDeco->Find(path);
    }
    // Changes only the resident's level; tests that also need the player's own level assign it
    // within the argument. The event is flushed at once, and two frames give the landmarks time to
    // react.
    void LevelUpTo(int level) {
        data.Resident->Level = level;
        WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::PLAYER_LEVEL_UP, {int16_t(level)});
        WorldEventManager::Instance().FlushEvents();
        RunFrames(2);
    }
    static bool HasTip(Tip tip) { return TipIconManager::Instance().Tips.at(tip).Active; }
    // Counts all creatures, so the numbers hold only while nothing but birds is about.
    static size_t Birds() { return CreatureManager::Instance().Ctrls.size(); }
    // Takes the first row that the table yields and reads it unchecked, so the table must not be
    // empty.
    template<class Set> static List<int32_t> PiecesOfFirst() {
        auto pieces = New<List<int32_t>>();
        for (int32_t piece : Rules::PiecesOf(*FindRow<Set>([](auto&) { return true; }))) pieces.push_back(piece);
        return pieces;
    }
};

TEST_F(LandmarksTest, EachLockDisappearsAtItsLevelAndGuestsSeeOnlyTheGuildsLock) {
    using enum Blueprint::PermitActionType;
    struct Case {
        const char* path;
        IdentifierType kind;
        Blueprint::PermitActionType permit;
        float height;
    };
    // Each prop is paired with the permit whose level opens it and with the height at which its
    // lock floats above it.
    for (auto [path, kind, permit, height] : {Case{"TalkTree", IdentifierType::Talktree, Flower, 5},
             {"ContestBooth", IdentifierType::PondFishing, PondFishing, 3},
             {"Bridges/MainBroken", IdentifierType::BrokenBridge, Bridge, 2},
             {"FishGuidebook", IdentifierType::FishGuidebook, Fishing, 5},
             {"PostBox", IdentifierType::PostBox, RoadShopAdvertPaper, 2.5f},
             {"RoadShop", IdentifierType::RoadShop, RoadShopSell, 3.5f},
             {"Gacha", IdentifierType::Gacha, Gacha, 3.5f}}) {
        SCOPED_TRACE(path);
        Enter(/*own=*/false);
        // Guests don't see this lock, whatever the level.
        EXPECT_FALSE(Prop(path)->Get<LevelLock>()->Icon());
        Enter(/*own=*/true);
        auto icon = Prop(path)->Get<LevelLock>()->Icon();
        ASSERT_TRUE(icon);
        EXPECT_EQ(Prop(path)->Get<Identity>()->ID(), (InstanceID{kind, 0}));
        EXPECT_EQ(icon->WorldPosition(), (Prop(path)->WorldPosition() + Vec3{0, height, 0}));
        // The icon is hidden together with the town and comes back with it, without being made
        // anew.
        scene.SetIndoorMode(true);
        EXPECT_FALSE(icon->Active());
        scene.SetIndoorMode(false);
        // One level below the permit the lock has to hold; at the level itself the icon is
        // destroyed, which clears the pointer.
        LevelUpTo(BlueprintStorage::GetActionPermitLevel(permit) - 1);
        EXPECT_TRUE(icon && icon->Active());
        LevelUpTo(BlueprintStorage::GetActionPermitLevel(permit));
        EXPECT_FALSE(icon);
    }
    Enter(/*own=*/false);
    LevelUpTo(BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::Guild) - 1);
    EXPECT_TRUE(Prop("GuildHouse")->Get<LevelLock>()->Icon()) << "everybody sees that the ruin is locked";
    LevelUpTo(BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::Guild));
    EXPECT_FALSE(Prop("GuildHouse")->Get<LevelLock>()->Icon());
}

TEST_F(LandmarksTest, TheCapsuleMachineInvitesOnlyPlayersWhoCanUseIt) {
    me->Gacha = New<Orvo::Gacha>(); // a free ticket is available
    const int level = BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::Gacha);
    // The assignment happens before the call, so the player's and the resident's level are the
    // same when the event arrives.
    LevelUpTo(me->Level = level - 1);
    EXPECT_FALSE(HasTip(Tip::LuckyWheel));
    LevelUpTo(me->Level = level);
    EXPECT_TRUE(HasTip(Tip::LuckyWheel));
}

TEST_F(LandmarksTest, GuestsAreInvitedToHelpOrBuyOnlyWhereTheyCan) {
    using enum Blueprint::PermitActionType;
    // Boat, raft and road shop are filled before the map is shown, so that the tips can be judged
    // from the start.
    data.Boats[1] = New<BoatData>(MakeRecord<Orvo::Boat>("'BoxList':[{'BoxNo':1,'HelpState':'NeedHelp'}]"));
    data.NewRaft(MakeRecord<Orvo::Raft>("'RaftState':'Playing','BoxList':[{'BoxNo':11,'HelpState':'NeedHelp'}]"));
    // The raft must not leave during the loop below. Six level changes of two frames each make
    // only twelve frames, and the four seconds afterwards go past the end.
    data.Raft.Get()->WillCloseAt = ServerClock->Now() + Seconds(3);
    data.Town->RoadShop = MakeRecord<Orvo::RoadShop>("'RoadShopItemList':[{'SlotNo':1,'StuffRef':20112}]");
    Enter(/*own=*/false);
    for (auto [tip, level] : {std::pair{Tip::RoadShop, BlueprintStorage::GetActionPermitLevel(RoadShopBuy)},
             {Tip::SlotBuilding, RaftData::RequiredLevel()}, {Tip::BoatOrder, BoatData::RequiredLevel()}}) {
        LevelUpTo(me->Level = level - 1);
        EXPECT_FALSE(HasTip(tip)) << level;
        LevelUpTo(me->Level = level);
        EXPECT_TRUE(HasTip(tip)) << level;
    }
    Run(4);
    EXPECT_FALSE(HasTip(Tip::SlotBuilding)) << "the raft has gone";
    // The box now has a helper. That is no longer an invitation for guests, but the owner gets the
    // tip.
    data.Boats[1]->BoxList[0]->HelperId = 43;
    Enter(/*own=*/true);
    EXPECT_TRUE(HasTip(Tip::BoatOrder)) << "help must be accepted";
}

TEST_F(LandmarksTest, ABirdSitsOnTheStatueAtHomeWhileARewardWaits) {
    // The list is replaced first and the change announced second, because the landmark looks again
    // when it is notified.
    auto setState = [&](const char* state) {
        me->Achievements = MakeRecords<Orvo::Achievement>({std::string("'State':'") + state + "'"});
        me->AchievementUpdatedAt.SetAndNotify({});
        RunFrames(2);
    };
    // It is the state Closed that brings the bird, while Complete means that nothing is waiting.
    setState("Complete");
    EXPECT_EQ(Birds(), 0u);
    setState("Closed");
    // The same state announced again must not bring a second bird.
    setState("Closed");
    EXPECT_TRUE(Birds() == 1 && HasTip(Tip::AchievementStatue));
    EXPECT_TRUE(Prop("AchievementStatue/NestSocket/Gonzales"));
    EXPECT_TRUE(Prop("AchievementStatue/NestSocket/FX_Gonzales01_Appear")) << "the bird's effect is shown, too";

    setState("Complete");
    EXPECT_FALSE(HasTip(Tip::AchievementStatue) || Prop("AchievementStatue")->Get<CueBirdNest>()->HasBird());
    setState("Closed");
    // The first bird is still counted while it flies away, and the nest must not wait for it.
    // After 2.5 seconds only the new one is left.
    EXPECT_EQ(Birds(), 2u) << "one lands while the other flies off";
    Run(2.5f);
    EXPECT_EQ(Birds(), 1u);

    Enter(/*own=*/false);
    EXPECT_FALSE(HasTip(Tip::AchievementStatue));
    // Destroying the statue has to take its bird along at once, without a frame in between.
    DestroyNow(Prop("AchievementStatue"));
    EXPECT_EQ(Birds(), 0u);
}

TEST_F(LandmarksTest, TheBirdAppearsWithTheLastPieceOfASet) {
    auto& rewards = AssetChangesetManager::Instance();
    auto change = New<Orvo::FurnitureChangeBase>();
    change->FurnitureChangeRecordAdd = New<Orvo::FurnitureChangeRecordAdd>();
    // The change contains every piece of one set, so it completes the set in a single step.
    change->FurnitureChangeRecordAdd->AddFurnitureList = PiecesOfFirst<Blueprint::FurnitureCollection>();
    EXPECT_FALSE(HasTip(Tip::AchievementStatue));
    rewards.ApplyFurniture({change});
    RunFrames(2);
    EXPECT_FALSE(HasTip(Tip::AchievementStatue)) << "sets aren't available yet";
    // The pieces were recorded while the level was too low. Reaching the level has to be enough,
    // without another change.
    LevelUpTo(me->Level = BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::FurnitureCollection));
    EXPECT_TRUE(HasTip(Tip::AchievementStatue));

    // The record is emptied and the change announced, so that the tip below can come only from the
    // clothes.
    me->FurnitureRecord = nullptr;
    me->FurnitureCollectionUpdatedAt.SetAndNotify({});
    RunFrames(2);
    EXPECT_FALSE(HasTip(Tip::AchievementStatue));
    auto clothes = New<Orvo::ClothBagChangeBase>();
    clothes->ClothBagChangeRecordAdd = New<Orvo::ClothBagChangeRecordAdd>();
    clothes->ClothBagChangeRecordAdd->AddClothList = PiecesOfFirst<Blueprint::ClothCollection>();
    rewards.ApplyClothBag({clothes});
    RunFrames(2);
    EXPECT_TRUE(HasTip(Tip::AchievementStatue));
}

TEST_F(LandmarksTest, TheGuidebookAnnouncesAPrizeFishOnlyAfterFishing) {
    // The bird is held back while the player is fishing.
    UIManager::Instance().State = UIState::FishingFloatThrow;
    // Grade 1 has its reward already. Grade 2 has a size but no reward yet, so it is the one to be
    // announced.
    me->FishGuidebook->FishBookItemList =
        MakeRecords<Orvo::FishBookItem>({"'SizeGrade1':4,'RewardGrade1':true,'SizeGrade2':9"});
    me->FishGuidebookUpdatedAt.SetAndNotify({});
    RunFrames(2);
    EXPECT_EQ(Birds(), 0u);
    // No further notification is sent: the return to the normal state has to be enough to bring
    // the bird.
    UIManager::Instance().State = UIState::Normal;
    RunFrames(2);
    EXPECT_TRUE(Birds() == 1 && HasTip(Tip::FishGuidebook));
    Enter(/*own=*/false);
    EXPECT_FALSE(HasTip(Tip::FishGuidebook)) << "the host's guidebook opens only for the host";
}

TEST_F(LandmarksTest, TheSignFitsTheTownsNameByLineBreaksAndSize) {
    struct Case {
        std::string name, lines;
        float size;
    };
    // Names of up to 16 characters stay on one line. The third has 17, so it breaks after the
    // sixteenth and each part ends with a line break. The last has 7 characters but 21 bytes in
    // UTF-8, so characters must be counted and not bytes.
    for (auto& [name, lines, size] :
        {Case{"Sunnyville", "Sunnyville", 0.16f}, {"Sixteen letters!", "Sixteen letters!", 0.1f},
            {"Seventeen letters", "Seventeen letter\ns\n", 0.09f}, {"阳光明媚的小镇", "阳光明媚的小镇", 0.16f}}) {
        EXPECT_EQ(TownNameSign::ApplyLineBreak(name), lines);
        // The size is chosen from the text with its breaks, so the breaking has to come first.
        EXPECT_EQ(TownNameSign::LetterSizeFor(lines), size) << name;
        data.Town->Name = name;
        // The name is changed without a notification; the sign has to notice it by itself within
        // two frames.
        RunFrames(2);
        auto text = Prop("Station/NameSign/TownName")->Get<TextMesh>();
        // The sign leaves out the line break at the end, which would shift the text.
        EXPECT_EQ(text->text, Trimmed(lines));
        EXPECT_LT(text->WorldBounds().Size().x, 3.7f) << name;
    }
    // Without a name the town is called after its resident. That makes 18 characters, which would
    // be broken if it were a chosen name.
    data.Resident->Nickname = "Bartholomew";
    data.Town->Name = "";
    RunFrames(2);
    EXPECT_EQ(Prop("Station/NameSign/TownName")->Get<TextMesh>()->text, "Bartholomew's Town") << "on one line";
}
}
