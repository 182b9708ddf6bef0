// The phone's reminders, from the player's town to the hub.
#include "app/sample_data.h"
#include "core/locale/locale.h"
#include "jobs/town/town_bag_jobs.h"
#include "platform/device/local_push_helper.h"
#include "platform/native/device_answers.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/gacha.h"
#include "protocol/ranch.h"
#include "protocol/text.h"
#include "state/events/bingo_data.h"
#include "state/games/lemur_game_data.h"
#include "state/session/player_local_data.h"
#include "state/town_test.h"
#include "time_zone.h"
#include <regex>

namespace {
// Lets a player arrive in a town that is described by a bag and leave it again, and returns the
// reminders that the phone was given. The clocks stand at noon, so a reminder for AT is due at
// 14:00.
class RemindersTest : public TownTest {
protected:
    const TimeZone greenwich{0}; // reminders use the player's local time
    const Ref<LocalPushHelper> helper = New<LocalPushHelper>();
    Texts heard;

    RemindersTest() {
        LocalClock::Set(noon); // as on the server
        ServerClock->Set(noon);
        Locale::Current() = New<Locale>(Language::en, "");
        LoadSampleTables();
        // Keeps what follows the first space, so a reminder reads "14:00 1 text": the time, the
        // category and the text.
        DeviceAnswers->onCall = [this](std::string call, std::string said) {
            if (call == "SetAndroidLocalPush") heard.push_back(said.substr(said.find(' ') + 1)); // without the date
        };
    }
    // In the bag, AT stands for a time in two hours, and HERE for a position.
    void Arrive(std::string bag) {
        // The search is case-sensitive, so AT does not touch names such as GrowAt.
        for (auto [mark, text] : {std::pair("AT", "'2026-01-02 14:00:00'"), std::pair("HERE", "'TownRef':1,'Pos':{}")})
            bag = std::regex_replace(bag, std::regex(mark), text);
        // The old town has to go first, so that nothing from an earlier bag causes a reminder in
        // the new town.
        data.UnloadTown(/*switchTown=*/false);
        auto record = MakeRecord<Orvo::TownBag>(bag);
        data.NewTown(myID, 1, *record);
        Jobs::SetDataFromTownBag(*record);
    }
    // Cancelling first empties the helper's list, so the result has only the reminders of this
    // departure. SetAllPush fills the list from the current state, and SendLocalPush hands it to
    // the phone.
    Texts Leave() {
        heard.clear();
        helper->CancelAllLocalPush();
        helper->SetAllPush();
        helper->SendLocalPush();
        return heard;
    }
    void Switch(const std::string& kind, bool on) { data.Local->Set(kind, on); }
};
}

TEST_F(RemindersTest, EachKindHasItsOwnReminderUnlessItIsDisabled) {
    struct Case {
        // The kind is also the key of the player's setting that switches this reminder off.
        const char *kind, *bag;
        int category;
        const char* text; // a part of the reminder's text, or of each of its variants
    };
    // The same moment as AT, for the kinds whose state is set directly instead of through the bag.
    const DateTime later = noon + Hours(2);
    for (auto& [kind, bag, category, text] : std::vector<Case>{
             {"CropComplete", "'FarmList':[{'FarmNo':1,'FarmRef':1009,HERE,'CropRef':20101,'GrowAt':AT}]", 1, "crops"},
             {"FactoryProduct",
                 "'FactoryList':[{'FactoryNo':1,'FactoryRef':1011,HERE,'Capacity':3,'ProductList':[{'FinishAt':AT}]}]",
                 1, ""},
             {"LiveStock",
                 "'RanchList':[{'RanchNo':1,'RanchRef':1006,HERE,'State':'Normal','LivestockList':[{'LivestockNo':3,"
                 "'LivestockRef':5954,'RanchNo':1,'ProduceAt':AT}]}]",
                 1, ""},
             {"SpecialtyComplete",
                 "'SpecialtyMakerList':[{'SpecialtyMakerNo':1,'SpecialtyRef':90101,HERE,'FinishAt':AT}]", 4, ""},
             {"ClothRefresh", "'ShopList':[{'ShopNo':1,'ShopRef':501,HERE,'ItemExpireAt':AT}]", 3, ""},
             {"FurnitureRefresh", "'ShopList':[{'ShopNo':1,'ShopRef':601,HERE,'ItemExpireAt':AT}]", 3, ""},
             {"TreeFruit", "'TreeList':[{'TreeNo':1,'TreeRef':3001,HERE,'FruitAt':AT}]", 2, ""},
             {"WildCollect", "'ShellfishList':[{'ShellfishNo':1,'CreatedAt':AT}]", 1, ""},
             {"Flower", "'FlowerInfo':{'FlowerSlotRef':1},'FlowerSlotList':[{'SlotNo':1,'GrowAt':AT}]", 2, ""},
             {"BuildingComplete",
                 "'FactoryList':[{'FactoryNo':1,'FactoryRef':1011,HERE,'BuildAt':AT,'State':'WaitForBuild'}]", 2,
                 "Feed Mixer "},
             {"ArtifactMixer", "'ArtifactMixerList':[{'ArtifactMixerNo':1,'FinishAt':AT}]", 2, "mixer"},
             {"DwellerOrderComplete", "'DwellerOrderList':[{'RewardAt':AT}]", 4, ""},
             {"RaftComplete", "'Raft':{'RaftState':'Playing','WillCloseAt':AT}", 3, ""}, {"NewBingo", "", 3, ""},
             {"RandomBoxComplete", "", 3, "box"}, {"Lemur", "", 3, "lemurs"}}) {
        SCOPED_TRACE(kind);
        Arrive(bag);
        // The kind is a char pointer, so it is made a string to compare the characters and not the
        // addresses.
        bool isBox = kind == std::string("RandomBoxComplete"), isGame = kind == std::string("Lemur");
        me->Bingo = kind == std::string("NewBingo") ? New<BingoData>(New<Orvo::Bingo>()) : nullptr;
        if (me->Bingo) me->Bingo->ExpireAt = later;
        // Only the last box gives the reminder: the first is closed, the second expired at 11:00,
        // and the third expires at 15:00, later than the one at 14:00. Four boxes thus lead to one
        // reminder.
        me->RandomBoxList = MakeRecords<Orvo::RandomBox>({"'State':'Closed','ExpireAt':'2026-01-02 13:00:00'",
            "'State':'Opened','ExpireAt':'2026-01-02 11:00:00'", "'State':'Opened','ExpireAt':'2026-01-02 15:00:00'",
            "'State':'Opened','ExpireAt':'2026-01-02 14:00:00'"});
        if (!isBox) me->RandomBoxList = nullptr;
        data.Town->LemurGame = New<LemurGameData>();
        // Only an idle game announces its start, so Ready keeps the game silent while other kinds
        // are tested.
        data.Town->LemurGame->State = isGame ? LemurGameState::Idle : LemurGameState::Ready;
        data.Town->LemurGame->JoinStartAt = later;

        Texts told = Leave();
        // Exactly one: the kind under test speaks, and the rest of the town adds nothing.
        ASSERT_EQ(told.size(), 1u);
        EXPECT_TRUE(told[0].starts_with(Format("14:00 {0} ", category))) << told[0];
        EXPECT_NE(told[0].find(text), std::string::npos) << told[0];
        // The time and the category take 8 characters, so at least 5 are left for the text. This
        // matters where the expected part is empty and would be found in anything.
        EXPECT_GT(told[0].size(), 12u) << "it contains a text";
        Switch(kind, false);
        EXPECT_EQ(Leave(), Texts());
        Switch(kind, true);
    }
}

TEST_F(RemindersTest, EveryKindOfAnimalHasItsFiveTexts) {
    for (auto [id, kind] : Table<Blueprint::Livestock>()) {
        SCOPED_TRACE(kind->Name);
        // Doubled braces stand for single ones in the format; only {0} is replaced, with the
        // animal's ID.
        Arrive(Format("'RanchList':[{{'RanchNo':1,'RanchRef':1006,HERE,'State':'Normal','LivestockList':[{{"
                      "'LivestockNo':3,'LivestockRef':{0},'RanchNo':1,'ProduceAt':AT}}]}}]",
            id));
        std::set<std::string> texts;
        // The text is drawn at random for each departure. If all five are equally likely, 50 draws
        // miss one of them in about 1 of 14,000 runs. The time and category stay the same, so the
        // set grows only with new texts.
        for (int drawn = 0; drawn < 50; ++drawn)
            for (auto& told : Leave()) texts.insert(told);
        EXPECT_EQ(texts.size(), 5u);
    }
}

TEST_F(RemindersTest, RemindersAreHandedOverOnceAndClearedOnReturn) {
    Arrive("'FarmList':[{'FarmNo':1,'FarmRef':1009,HERE,'CropRef':20101,'GrowAt':AT}]");
    EXPECT_EQ(Leave().size(), 1u);
    // The list was not cancelled in between, so filling and sending it again must not repeat a
    // reminder.
    helper->SetAllPush(); // the loss of focus comes after the pause
    helper->SendLocalPush();
    EXPECT_EQ(heard.size(), 1u);
    helper->CancelAllLocalPush();
    helper->SendLocalPush();
    EXPECT_EQ(heard.size(), 1u) << "the list is empty";
}

TEST_F(RemindersTest, ThereAreNoRemindersOfWhatHappensSoon) {
    Arrive("'FarmList':[{'FarmNo':1,'FarmRef':1009,HERE,'CropRef':20101,'GrowAt':AT}]," // no reminder within 5 minutes
           "'DwellerOrderList':[{'RewardAt':AT}]");                                     // no reminder within 5 seconds
    // Sets the clock to the given time before 14:00, when both the crop and the order are due.
    auto toldAt = [this](TimeSpan before) {
        ServerClock->Set(noon + Hours(2) - before);
        return Leave().size();
    };
    EXPECT_EQ(toldAt(Minutes(6)), 2u);
    // The crop is now within its 5 minutes and drops out, while the order stays until its last 5
    // seconds.
    EXPECT_EQ(toldAt(Minutes(4)), 1u);
    EXPECT_EQ(toldAt(Seconds(4)), 0u);
}

TEST_F(RemindersTest, ThereAreNoRemindersIfThePlayerOrThePhoneForbidsThem) {
    Arrive("");
    // An avatar made at noon gives two reminders of category 5, after 30 minutes and after 3
    // hours. The bag is empty, so there are no others.
    data.Local->Set(PlayerLocalData::Key::Timestamp_AvatarMake, noon);
    Texts told = Leave();
    ASSERT_EQ(told.size(), 2u);
    EXPECT_TRUE(told[0].starts_with("12:30 5 ") && told[1].starts_with("15:00 5 "));
    data.Local->Set(PlayerLocalData::Key::Setting_AllPush, false);
    EXPECT_EQ(Leave(), Texts());
    data.Local->Set(PlayerLocalData::Key::Setting_AllPush, true);
    // The player's setting is on again, so only the phone's missing permission can stop the
    // reminders now.
    DeviceAnswers->Set("permissions", "notifications", "0");
    EXPECT_EQ(Leave(), Texts());
}
