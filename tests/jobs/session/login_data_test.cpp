/*
 * Applies bags of player data through Jobs::ApplyMyData and checks what reaches the models. Bags
 * and table rows are generated from the descriptions of their record types, so a new field takes
 * part without a change here. Generated numbers are 1, which lets the references in a bag find the
 * rows with the key 1 and lets products of copied values be compared with 1. Watch keeps pointers
 * that don't own the bag's records: once the bag is released, the records still alive are those
 * that the models hold. A second login in the same test meets the models left by the first.
 */
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/quests/quest_manager.h"
#include "features/rewards/asset_changeset_manager.h"
#include "jobs/session/login_jobs.h"
#include "protocol/achievement.h"
#include "protocol/attendance.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/farm.h"
#include "protocol/field_value.h"
#include "protocol/fish.h"
#include "protocol/guild.h"
#include "protocol/login.h"
#include "protocol/mail.h"
#include "protocol/specialty.h"
#include "records.h"
#include "screen_test.h"
#include "state/avatar/storage_data.h"
#include "state/events/avatar_event_data.h"
#include "state/events/bingo_data.h"
#include "state/events/multi_collect_data.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_data.h"
#include "state/guild/guild_race_data.h"
#include "state/lock_storage.h"
#include "state/orders/board_order_data.h"
#include "state/session/account_info.h"
#include "state/session/app_statistics.h"
#include "state/session/player_local_data.h"
#include "step_until.h"
#include "ui/framework/script/script_manager.h"
#include <set>

namespace login_data_test {
using Names = std::set<std::string>;
using Key = PlayerLocalData::Key;

// Declared early because Something and Filled call each other. They end only if no record type
// contains itself, directly or through a list.
static Ref<Record> Filled(const RecordType& type);

// Returns a value for the field. Every number is 1, and every time is far in the future.
static FieldValue Something(Kind kind, const Field& field) {
    switch (kind) {
    case Kind::Boolean: return true;
    // Texts are the names of their fields, so the generated nickname is "Nickname" and the
    // greeting is "Greeting". Tests compare with these.
    case Kind::String: return std::string(field.name);
    case Kind::Float:
    case Kind::Double: return 1.0;
    case Kind::DateTime: return (DateTime() + Days(1000)).ticks;
    case Kind::Record: return Filled(*field.record);
    // A list gets exactly one element. The field describes the elements too, so it is passed on
    // with the kind of the item in place of the kind of the list.
    case Kind::List: {
        AnyList list(field);
        list.Add(Something(field.item, field));
        return list;
    }
    default: return int64_t(1);
    }
}

// Fills a new record field by field, including the records nested in it, so that nothing is left
// at its default.
static Ref<Record> Filled(const RecordType& type) {
    auto record = type.New();
    for (auto& field : type.Fields()) SetField(*record, field, Something(field.kind, field));
    return record;
}

class LoginDataTest : public ScreenTest {
protected:
    static constexpr int64_t homeTownID = 77;

    LoginDataTest() {
        // With the hub in use, a login would also send it the player's name. The test of that
        // turns it on again.
        GameConfig::Build->UseQuillonHub = false;
        GameManager->Account->SetUserID(5);
        LocalClock::Set(LocalClock::Now() + Days(1)); // a day on which the player hasn't been greeted yet
        // Types with a use function are tables. Each is given a single row, so a lookup of 1
        // succeeds and one of 9 or 99 finds nothing.
        for (auto* type : AllRecords())
            if (type->use) type->use(*TableOfOneRow(*type));
    }
    // Builds the table around its map field Records. The key is generated from the key's kind,
    // which gives 1 for a number, and the row from the record type of the field.
    static Ref<Record> TableOfOneRow(const RecordType& type) {
        auto table = type.New();
        auto& field = FieldOf(*table, "Records");
        AnyMap rows(field);
        rows.Set(Something(field.key, field), Filled(*field.record));
        SetField(*table, field, rows);
        return table;
    }
    static Ref<Orvo::AvatarBag> FullBag() {
        auto bag = As<Orvo::AvatarBag>(Filled(New<Orvo::AvatarBag>()->type()));
        bag->BannerEventList[0]->BannerEventAction = Blueprint::BannerEventAction::Open;
        // This type isn't in the tables.
        bag->AvatarPreferenceList.push_back(MakeRecord<Orvo::AvatarPreference>("'Type':'ShopItemBuy'"));
        // The generated member has the ID 1. With the account's own ID the player is found among
        // the members of the guild.
        bag->Guild->MemberList[0]->MemberId = GameManager->Account->AvatarID();
        return bag;
    }
    // The bag is taken by value so that a caller can move it in. It is then released when the
    // login is done; a reference kept by the caller would keep its records alive and make Those
    // useless.
    void LogIn(Ref<Orvo::AvatarBag> bag) {
        JobHelper::Run(Jobs::ApplyMyData(bag, homeTownID));
        me = DataManager::Instance().MyAvatar;
    }

    // Returns the first record of each field in the bag that has any.
    using Watched = std::map<std::string, Ptr<Record>>;
    static Watched Watch(const Record& bag) {
        Watched records;
        for (auto& field : bag.type().Fields()) {
            FieldValue value = GetField(bag, field);
            // The first element stands for the whole list. It is read without a check of the size,
            // so Watch needs a bag whose lists aren't empty, such as the full one.
            if (auto list = std::get_if<AnyList>(&value)) value = (*list)[0];
            if (auto record = std::get_if<Ref<Record>>(&value)) records[field.name] = *record;
        }
        return records;
    }
    // Two frames pass before the pointers are checked, which gives references that outlast the job
    // itself time to be dropped. Callers must have given up their own reference to the bag by
    // then.
    static Names Those(const Watched& records, bool alive) {
        RunFrames(2);
        Names names;
        for (auto& [name, record] : records)
            if (bool(record) == alive) names.insert(name);
        return names;
    }

    // Returns values copied out of a bag, so that Watch can't find them. After the full bag, each
    // of them is 1.
    std::map<std::string, int64_t> Copies() const {
        auto& quests = QuestManager::Instance();
        // A product is 1 after the full bag only if each factor has arrived. After an empty bag a
        // 0 shows that at least one factor was reset. Sizes catch duplicates as well: an entry
        // added twice gives 2. Comparisons count as 1 or 0.
        return {{"fame", me->FamePoint * me->FameRefID}, {"penalty", me->PenaltyPoint},
            {"silo", me->Seed->FindItemByRefID(1) * me->Seed->Capacity() * me->Seed->FxTotalCount},
            {"barn", me->Stuff->FindItemByRefID(1) * me->Stuff->Capacity() * me->Stuff->FxTotalCount},
            {"furniture", me->Furniture->GetCount(1)}, {"artifacts", me->Artifact->GetCount(1)},
            {"tickets", me->Ticket->GetCount(1)}, {"specialties", me->Specialty->GetCount(1)},
            {"mail", me->MailBox->Items.size()}, {"gifts", me->SocialMailBox->Items.size()},
            {"bingo", me->Bingo->Boxes.size()}, {"board", me->BoardOrder->Orders.size()},
            {"preferences", me->AvatarPreferences.size()}, {"factory skills", me->FactorySkills.size()},
            {"booster", me->MultiCollects->Get(Blueprint::MultiCollectType::FarmCrop) != DateTime()},
            {"race tasks", me->AvatarGuildRaceOrder->TaskList.size()},
            {"race rewards", int(me->AvatarGuildRaceOrder->State.Get())}, {"guild", me->Guild->HasGuild()},
            {"wait for a guild", me->Guild->GuildCanJoinAt != DateTime()}, {"heads", me->AvatarHeadList.size()},
            {"beauty", me->OutfitBeautyBoughtList.size() * me->OutfitOriginReplaced},
            {"friends", me->GameFriendCount * me->FacebookFriendListChecksum * me->FacebookFriendRewardRef},
            {"bot", int(me->FacebookMessengerBotState)}, {"greeting", me->Greeting == "Greeting"},
            {"account", int(me->LoginFreq) * me->NicknameChangeCount * me->FirstPurchase()},
            {"parents", me->IsParentControlMode() && me->ParentControlPassward == "ParentControlPassword"},
            {"box slots", me->RandomBoxSlotCount}, {"world goal", me->WorldActionEventGoalAchieved},
            {"chances", me->AvatarEventData->ChanceShopBuyCount},
            {"chat channel", DataManager::Instance().Local->Get(Key::ChatChannel, 0)},
            {"main quest", bool(quests.MainQuestData)}, {"side quest", bool(quests.SideQuestData)},
            {"event quests", quests.EventQuestDataList.size()}, {"sync", quests.canEventQuestSyncAt != DateTime()}};
    }
};

TEST_F(LoginDataTest, EverythingInTheBagReachesTheModels) {
    auto bag = FullBag();
    auto records = Watch(*bag);
    LogIn(std::move(bag));
    // These records are expected to die with the bag, because the models take over their values
    // and not the records. Copies checks most of those values instead. A model that starts or
    // stops holding a record changes this list.
    Names copied = {"Artifact", "AvatarFame", "AvatarGuildRace", "AvatarLevel", "AvatarMail", "AvatarMoney",
        "AvatarPreferenceList", "AvatarSocialMail", "Barn", "Bingo", "BoardOrderItemList", "EventQuestList",
        "FactorySkillList", "Furniture", "MainQuest", "MultiCollectList", "Outfit", "SideQuest", "Silo",
        "SpecialtyItemList", "TicketList"};
    copied.merge(Names{"FacebookInvitation", "NoticeEvents"}); // not used by this client
    EXPECT_EQ(Those(records, /*alive=*/false), copied) << "the models hold all other records";
    for (auto [what, value] : Copies()) EXPECT_EQ(value, 1) << what;
    EXPECT_EQ(me->HomeTownID, homeTownID);
    EXPECT_EQ(me->Money->FxCoin * me->FXLevel * me->Stat->FxExp, 1) << "the HUD shows them at once";
    EXPECT_EQ(GameManager->AppStats->LastLevel * GameManager->AppStats->LastTutorialRef, 1);
    EXPECT_EQ(me->GachaUpdatedAt.Get(), me->Bingo->UpdatedAt.Get());
    EXPECT_NE(DataManager::Instance().Local->GetTime(Key::EventPopup_Time), DateTime()) << "an event may be shown";

    // Joining the names checks the order of the events along with their number, so a duplicate or
    // a swapped pair fails too.
    std::string kinds;
    for (auto& event : me->AvatarEventData->EventList) kinds += Name(event->EventType) + " ";
    EXPECT_EQ(kinds, "Attendance AttendanceEvent AttendanceComebackEvent AttendanceStarter PaymentFirstEvent "
                     "LuxuryItemEvent MoneyAchieveEvent CafeEvent GoalItemEvent GoalAchieveEvent PeriodItemEvent ");
}

TEST_F(LoginDataTest, ASecondLoginLeavesNothingOfTheFirst) {
    auto bag = FullBag();
    auto records = Watch(*bag);
    LogIn(std::move(bag));
    auto first = me;
    // A lock taken before the second login must not survive it, or its request would stay blocked
    // for the new session.
    LockStorage->Boat->TryLock();
    LogIn(New<Orvo::AvatarBag>());
    // The object of the player is used again, so the login has to reset it in place; a new object
    // would have hidden leftovers.
    EXPECT_EQ(me, first);
    EXPECT_FALSE(LockStorage->Boat->IsLocked());
    EXPECT_EQ(Those(records, /*alive=*/true), Names());
    for (auto [what, value] : Copies()) EXPECT_EQ(value, 0) << what;
    // The empty bag has neither money nor a level, so both stay at the 1 of the first login
    // instead of becoming 0.
    EXPECT_EQ(me->Money->Coin() * me->Level, 1) << "values that are missing in the bag are kept";
}

TEST_F(LoginDataTest, AfterAnEmptyBagThePlayersDataCanStillBeUsed) {
    LogIn(New<Orvo::AvatarBag>());
    // These calls must cope with records that never arrived. In a chain of && each call runs only
    // if those before it returned true, and in the chains of || below only if they returned false,
    // so a passing line has run them all.
    EXPECT_TRUE(me->UpdateLetterPaper() && me->UpdateWaterBucket() && me->UpdateAquariumFeed());
    EXPECT_TRUE(me->UpdatePondFishingToken() && me->UpdateSpecialtyHandCount());
    EXPECT_TRUE(me->IsPaymentEnabled() && me->GuildRace->IsExpiredRace() && me->DailyMission->LineList.empty());
    EXPECT_FALSE(me->CanSkillLevelUp() || me->IsEnableAddClothBag(1, 1) || me->EnableRewardClothCollection());
    EXPECT_FALSE(me->IsSupportedSurvey() || me->FindOpendSeasonEvent() || me->GetHeadImageFrame(1));
    EXPECT_FALSE(me->IsGlobalEventADMode() || me->IsEnableNotiGloablEventResult() || me->IsReward());
    EXPECT_FALSE(me->BoardOrder->GetDeliverableOrder(me) || me->GuildRace->IsEnableRaceReward());
    // The sums are 0 when no count finds anything; a single count that goes wrong is enough to
    // fail.
    EXPECT_EQ(me->GetStuffCount(1) + me->GetEquipmentCountInClothBag(1) + me->GetEquipmentCountInClothCabinet(1), 0);
    EXPECT_EQ(me->GetUncollectedFishingGradeRewardTicketCount() + me->GetWorldEventLevelLimit(), 0);
    // Without any race data the maximum falls back to 100.
    EXPECT_EQ(me->GuildRace->GetMaxValueInRace(), 100);
}

TEST_F(LoginDataTest, TheHubIsNotNotifiedOfANicknameThatItKnows) {
    GameConfig::Build->UseQuillonHub = true;
    // This equals the generated nickname, so the first login has nothing to send and the account's
    // level stays 0. The second login finds another name and passes on the level 1 with it.
    GameManager->Account->Nickname = "Nickname";
    LogIn(FullBag());
    EXPECT_EQ(GameManager->Account->Level, 0) << "it would have been sent with the name";
    GameManager->Account->Nickname = "Another";
    LogIn(FullBag());
    EXPECT_EQ(GameManager->Account->Level, 1);
    // The failed request to the hub is noticed some frames later. Waiting for it here also takes
    // its error, which would otherwise be left over at the end of the test.
    EXPECT_TRUE(RunFramesUntil([&] { return !TakeErrors().empty(); })) << "there is no hub";
}

TEST_F(LoginDataTest, ALevelThatTheTablesLackDoesNotEndTheLogin) {
    // The tables know just level 1. The money is in the same bag to show that the login goes on
    // after the failed lookup.
    LogIn(MakeRecord<Orvo::AvatarBag>("'AvatarLevel':{'Level':99},'AvatarMoney':{'Coin':5,'Heart':6,'Crystal':7}"));
    EXPECT_EQ(TakeErrors(), Texts{"UserLevel is null: 99"});
    // Each amount has a digit of its own, 5 * 100 + 6 * 10 + 7 = 567, so swapped currencies are
    // noticed.
    EXPECT_EQ(me->Money->FxCoin * 100 + me->Money->FxHeart * 10 + me->Money->FxCrystal, 567);
}

TEST_F(LoginDataTest, TheRankingIsMarkedAsNewOnceAnotherDayHasEnded) {
    auto bag = FullBag();
    DateTime seen = bag->RankingDailyTurnCloseAt;
    LogIn(bag);
    // The same closing time again means that no further day has ended, so nothing is new.
    LogIn(bag);
    EXPECT_FALSE(me->IsShowRankingNewIcon);
    // LogIn shares the bag instead of copying it, so this change is what the third login sees.
    bag->RankingDailyTurnCloseAt += Days(1);
    LogIn(bag);
    EXPECT_TRUE(me->IsShowRankingNewIcon);
    // The later closing time turns the icon on but doesn't replace the stored one.
    EXPECT_EQ(DataManager::Instance().Local->GetTime(Key::Timestamp_RankingExpired), seen);
}

TEST_F(LoginDataTest, QuestsContinueWithTheirFirstOpenAction) {
    LogIn(MakeRecord<Orvo::AvatarBag>(
        "'MainQuest':{'MainQuestRef':1,'State':'Opened','Cond1':true,'Cond3':true,'Value2':1},"
        "'SideQuest':{'SideQuestRef':1,'State':'Add','Value1':1},'EventQuestList':["
        "{'EventQuestRef':1,'Value1':5},{'EventQuestRef':9},{'EventQuestRef':1,'State':'Closed'},"
        "{'EventQuestRef':1,'Cond1':true,'Cond2':true}]"));
    auto& quests = QuestManager::Instance();
    // Conditions 1 and 3 are met and 2 is not, so the quest goes on with 2, the first gap, and not
    // after the last condition met.
    EXPECT_EQ(quests.MainQuestData->currentActionId, 2);
    EXPECT_TRUE(quests.MainQuestData->isAction);
    EXPECT_FALSE(quests.SideQuestData->isAction) << "it has not been accepted";
    // Of four event quests two are left: number 9 isn't in the tables and one is closed. The
    // remaining two are in the opposite order to the bag, so the quest at action 3 comes first.
    ASSERT_EQ(quests.EventQuestDataList.size(), 2u);
    EXPECT_EQ(quests.EventQuestDataList[0]->currentActionId, 3);
    EXPECT_EQ(quests.EventQuestDataList[1]->value1, 5);
    EXPECT_EQ(TakeErrors(), Texts{"QuestRef is null: 9"});
}

TEST_F(LoginDataTest, ScriptsAreNotifiedOfTheBagTheFirstPurchaseAndNewPictures) {
    ScriptManager::Initialize();
    TakeErrors(); // this game has no script of its own
    // Hear returns a function that appends its word to Heard, which thus records the calls in
    // their order. SpawnWidget attaches such functions to a widget, and SetChineseData writes down
    // the greeting from the bag.
    ScriptManager::LoadString(R"(Heard = ""
        local function Hear(word) return function() Heard = Heard .. word .. " " end end
        function SetChineseData(bag) Hear(bag.Greeting)() end
        function SpawnWidget(name, widget)
            ScriptUtil.AddComponent(widget, {UpdateRedDot = Hear("dot"), UpdateFirstPurchase = Hear("purchase")})
        end)");
    // The widgets are shown after the script is loaded, because SpawnWidget has to exist when they
    // appear.
    WidgetManager::Instance().Show(MainHUDWidget::Id);
    WidgetManager::Instance().Show("Multi Shop Widget", "Popup Gallery");
    TakeErrors(); // there are no texts for the HUD
    LogIn(FullBag());
    // The login has already reported the purchase, as "purchase" stands before "Greeting" in the
    // result. Setting it again must not add a second one.
    me->SetFirstPurchase(true);
    me->AddNewAvatarHead(New<Orvo::GlobalAchievement>());
    me->AddNewAvatarHead(MakeRecord<Orvo::GlobalAchievement>("'AvatarHeadUnlockChanges':[{'Id':5}]"));
    me->ViewAvatarHead(5);
    me->ViewAvatarHead(5);
    me->AddNewAvatarHeadFrame(
        MakeRecords<Orvo::HeadImageFrameChangeBase>({"'HeadImageFrameChangeCount':{'HeadImageFrameRef':2}"}));
    EXPECT_TRUE(AssetChangesetManager::Instance().IsInProgress(/*fxID=*/1)) << "the frame flies to the HUD";
    // Five calls about pictures lead to three dots, so not each of them may notify the scripts.
    EXPECT_EQ(ScriptManager::GetScript()->Global("Heard").Text(), "purchase Greeting dot dot dot ");
}
}
