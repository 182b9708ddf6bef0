/*
 * Checks the values that a player's device keeps between sessions: that they survive a restart,
 * fall back to defaults when they can't be read, and are partly erased for another player. There
 * are two stores. Values set by key are written by Save, while SetLocal writes a text of its own
 * without it. Tests end the game to drop what is in memory and then ask the DataManager again,
 * which makes the next read come from the files. The last test kills a child process during a
 * write to show that the old contents remain.
 */
#include "core/config/game_config.h"
#include "engine/app/preferences.h"
#include "game_test.h"
#include "protocol/table.h"
#include "protocol/text.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include <sys/resource.h>
#include <sys/wait.h>

namespace {
using Key = PlayerLocalData::Key;

struct PlayerLocalDataTest : GameTest {
    // Asks the DataManager each time, because a Ref kept from before EndGame would still lead to
    // the old object and its values in memory.
    static Ref<PlayerLocalData> Local() { return DataManager::Instance().Local; }

    static void Restart() {
        Local()->Save();
        EndGame();
    }
};
}

TEST_F(PlayerLocalDataTest, EveryKindOfValueOutlastsTheGame) {
    // The key needs more than 32 bits, and the odd tick count is too large for a double to hold
    // exactly, so a detour through either type would be noticed.
    std::map<int64_t, DateTime> notices{{1LL << 40, {637000000000000001}}, {-2, {}}};
    auto write = [&](Ref<PlayerLocalData> local) {
        local->Set(Key::Setting_AllPush, false);
        local->Set(Key::AvatarLoc_TownRef, 7);
        local->Set(Key::AvatarLoc_BuildingID, int64_t(1) << 40);
        local->Set(Key::AvatarLoc_Angle, 0.1f);
        // A text with six decimals would turn 1e-7 into 0, and the comparison after the restart is
        // exact.
        local->Set(Key::AvatarLoc_Position, Vec2{-1234.567f, 1e-7f});
        local->Set(Key::AvatarLoc_BuildingType, "House");
        local->Set(Key::Timestamp_LevelUp, DateTime{637000000000000001});
        local->SetList(Key::List_NewBodyCloth, List<int32_t>{3, -1});
        local->SetList(Key::List_NewHeadAcc, New<List<int32_t>>());
        local->SetDictionary(Key::Notice_Mail_Data, notices);
        local->SetLocal("VisitList_5", "1,2");
    };
    write(Local());
    Restart();
    auto local = Local();
    // Here and below, the default passed to Get differs from the stored value, so a lost value
    // can't go unnoticed.
    EXPECT_FALSE(local->Get(Key::Setting_AllPush, true));
    EXPECT_EQ(local->Get(Key::AvatarLoc_TownRef, 1), 7);
    EXPECT_EQ(local->Get(Key::AvatarLoc_BuildingID, int64_t(0)), int64_t(1) << 40);
    EXPECT_EQ(local->Get(Key::AvatarLoc_Angle, 0.0f), 0.1f);
    EXPECT_EQ(local->Get(Key::AvatarLoc_Position, Vec2()), (Vec2{-1234.567f, 1e-7f}));
    EXPECT_EQ(local->Get(Key::AvatarLoc_BuildingType, ""), "House");
    EXPECT_EQ(local->GetTime(Key::Timestamp_LevelUp), DateTime{637000000000000001});
    auto list = local->GetList<int32_t>(Key::List_NewBodyCloth);
    EXPECT_EQ(std::vector(list.begin(), list.end()), (std::vector{3, -1}));
    // The list was stored empty and must come back as an empty list.
    EXPECT_TRUE(local->GetList<int32_t>(Key::List_NewHeadAcc).empty());
    EXPECT_EQ((local->GetDictionary<int64_t, DateTime>(Key::Notice_Mail_Data)), notices);
    EXPECT_EQ(local->GetLocal("VisitList_5"), "1,2");
}

TEST_F(PlayerLocalDataTest, MissingOrUnreadableValuesGiveTheDefault) {
    auto local = Local();
    EXPECT_FALSE(local->GetList<int32_t>(Key::List_Played_TriggerTutorial)) << "missing, not empty";
    for (const char* text : {"", "no number", "W10", "eyJhIjoxfQ=="}) { // the last is a JSON object
        // The same text is put under keys of different types, and each typed read must reject it
        // on its own.
        local->Set(Key::AvatarLoc_BuildingID, text);
        local->Set(Key::AvatarLoc_Position, text);
        local->Set(Key::Timestamp_Tree, text);
        local->Set(Key::Notice_Mail_Data, text);
        EXPECT_EQ(local->Get(Key::AvatarLoc_BuildingID, int64_t(5)), 5) << text;
        EXPECT_EQ(local->Get(Key::AvatarLoc_Position, Vec2{1, 2}), (Vec2{1, 2})) << text;
        EXPECT_EQ(local->GetTime(Key::Timestamp_Tree), DateTime()) << text;
        EXPECT_TRUE((local->GetDictionary<int64_t, DateTime>(Key::Notice_Mail_Data).empty())) << text;
        if (!*text) continue;
        // The failed read as a time must leave no entry behind, so this check has to come after
        // GetTime.
        EXPECT_FALSE(local->Contains(Key::Timestamp_Tree)) << text;
        local->Set(Key::List_Played_TriggerTutorial, text);
        EXPECT_TRUE(local->GetList<int32_t>(Key::List_Played_TriggerTutorial).empty()) << text;
    }
    // A single number is taken as x, and y becomes 0 instead of the 2 from the default.
    local->Set(Key::AvatarLoc_Position, "3");
    EXPECT_EQ(local->Get(Key::AvatarLoc_Position, Vec2{1, 2}), (Vec2{3, 0}));
}

TEST_F(PlayerLocalDataTest, AnotherPlayerOnTheSameDeviceStartsWithDefaults) {
    auto push = New<Blueprint::LocalPush>();
    // The setting of a push message is stored under its name from this table, not under a Key.
    push->Name = "HarvestPush";
    Table<Blueprint::LocalPush>().insert_or_assign(1, push);
    auto local = Local();
    DateTime time{637000000000000001};
    auto& music = GameConfig::CurrentSetting->BackgroundMusic;
    music.Choose(false);
    local->Set("HarvestPush", false);
    local->Set(Key::Timestamp_LevelUp, time);
    local->SetEventConfirmTime("E1", time);
    // The second time for the same event replaces the first and must not touch E2.
    local->SetEventConfirmTime("E1", time + Minutes(1));
    local->SetEventConfirmTime("E2", time);
    EXPECT_EQ(local->GetEventConfirmTime("E1"), time + Minutes(1));

    // From here on the values belong to the device rather than to a player, so DeleteUserData must
    // keep them.
    local->Set(Key::Setting_Locale, "en");
    local->SetAssetBundleHash("ui", "a");
    local->SetAssetBundleHashLocal("ui", "b");
    local->SetBlueprintsMD5("ui", "c");
    local->SetShopUpdateTime("12", time);
    local->SetLocal("VisitList_5", "1,2");

    local->DeleteUserData();
    EXPECT_TRUE(music);
    // The setting was already true in memory. Loading it again shows that the stored false is gone
    // as well.
    music.Load();
    EXPECT_TRUE(music);
    EXPECT_TRUE(local->Get("HarvestPush", true));
    EXPECT_EQ(local->GetTime(Key::Timestamp_LevelUp), DateTime());
    for (auto id : {"E1", "E2"}) EXPECT_EQ(local->GetEventConfirmTime(id), DateTime()) << id;
    EXPECT_EQ(local->Get(Key::Setting_Locale, ""), "en");
    // The three hashes share the name "ui", so the joined text also shows that none of them
    // overwrites another.
    EXPECT_EQ(
        local->GetAssetBundleHash("ui") + local->GetAssetBundleHashLocal("ui") + local->GetBlueprintsMD5("ui"), "abc");
    EXPECT_EQ(local->GetShopUpdateTime("12"), time);
    EXPECT_EQ(local->GetLocal("VisitList_5"), "1,2");
}

TEST_F(PlayerLocalDataTest, NewThingsAreCountedUntilTheyAreLookedAt) {
    auto local = Local();
    local->Set(Key::Timestamp_FieldDeco, DateTime{50});
    local->Set(Key::Timestamp_LevelUp, DateTime{100});
    // The player last looked at tick 50, before the level-up at tick 100, so the three new things
    // count. Looking at tick 101 makes the count 0.
    local->SetNewProp({{Key::Timestamp_FieldDeco, 3}});
    EXPECT_EQ(local->GetNewPropCount(Key::Timestamp_FieldDeco), 3);
    local->Set(Key::Timestamp_FieldDeco, DateTime{101});
    EXPECT_EQ(local->GetNewPropCount(Key::Timestamp_FieldDeco), 0);
}

// The system kills the child process in the middle of a save, when a file grows beyond a limit.
TEST_F(PlayerLocalDataTest, BeingKilledDuringASaveLosesNothing) {
    // The text is longer than the largest limit below, 5000 bytes, so no write of it can finish.
    std::string old(10000, 'a');
    Local()->Set(Key::Setting_Locale, old);
    Local()->SetLocal("a", old);
    Local()->Save();
    // Each pass interrupts one of the two stores: the preferences in Save, or the local text in
    // SetLocal, which needs no Save.
    for (bool preferences : {true, false})
        for (rlim_t bytes : {0, 1, 5000}) {
            // The child has its own copy of the memory, so its new values can reach the parent
            // only through the files.
            pid_t child = fork();
            if (!child) {
                rlimit none{0, 0}, limit{bytes, bytes};
                // Writing beyond RLIMIT_FSIZE raises SIGXFSZ, which ends the process by default.
                // The core limit of 0 keeps it from leaving a dump.
                if (setrlimit(RLIMIT_CORE, &none) || setrlimit(RLIMIT_FSIZE, &limit)) _exit(1);
                Local()->Set(Key::Setting_Locale, std::string(10000, 'b'));
                if (preferences)
                    Local()->Save();
                else
                    Local()->SetLocal("a", std::string(10000, 'b'));
                // Reached only if no write hit the limit, which the parent then reports. _exit
                // skips the exit handlers and the cleanup inherited from the parent.
                _exit(0);
            }
            int end = 0;
            waitpid(child, &end, 0);
            EXPECT_TRUE(WIFSIGNALED(end)) << end;
            EndGame(); // so that the values below are read from the files
            // Both stores are checked in each pass, so damage to the one that wasn't being written
            // would show too.
            EXPECT_EQ(Local()->Get(Key::Setting_Locale, ""), old) << bytes;
            EXPECT_EQ(Local()->GetLocal("a"), old) << bytes;
        }
}
