// The analytics log: its records, their numbers, errors, and what is logged for actions and changes.
#include "core/config/game_config.h"
#include "engine/device/device_info.h"
#include "engine/time/local_clock.h"
#include "features/quests/quest_manager.h"
#include "foundation/time/time_util.h"
#include "logged_events.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/order_events.h"
#include "platform/eventlog/production_events.h"
#include "platform/eventlog/reward_events.h"
#include "platform/eventlog/town_events.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/native/crash_reporter.h"
#include "platform/platform_test.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/fish.h"
#include "protocol/guild.h"
#include "protocol/interior.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "protocol/outfit.h"
#include "protocol/quest.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "recording_server.h"
#include "records.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include <nlohmann/json.hpp>

namespace analytics {
using namespace Analytics;
using namespace Orvo;

// The tests call the On... functions of the analytics log with change records, and compare the
// records that come out. MakeRecords builds the changes from JSON with single quotes and without
// the outer braces, while events collects what the log reports, as text from Take or as records
// from TakeRecords. Many logged totals and states come from the player's model and not from the
// change, so a test fills the model before it calls the action. The model, the clock and the
// logging switches are shared objects, and a switch takes effect from the next call on.
class EventLogTest : public PlatformTest {
protected:
    EventLogManager& log = EventLogManager::Instance();
    LoggedEvents events;
    Ref<MyAvatarData> me = DataManager::Instance().NewMyAvatar(42);

    // Builds a list with a single coin change: Coins(-30) holds one AvatarMoneyChangeCoin with a
    // DeltaCoin of -30.
    static MoneyChanges Coins(int delta) {
        return MakeRecords<AvatarMoneyChangeBase>(
            {"'AvatarMoneyChangeCoin':{'DeltaCoin':" + std::to_string(delta) + "}"});
    }
};

TEST_F(EventLogTest, ARecordIsOneLineOfJson) {
    // This is the largest 32-bit unsigned number; treated as signed it would be written as -1. A
    // record without sets has no Items at all.
    EXPECT_EQ(EventLog(4294967295, Source::FarmRemove).ToJson(), R"({"Seq":4294967295,"Source":"FarmRemove"})");
    EventLog record(7, Source::BarnChanged);
    record.AddData(1, Key::Count, 1); // ignored, because set 1 doesn't exist
    // The ignored call still leaves its mark: Items is now there, as an empty list.
    EXPECT_EQ(record.ToJson(), R"({"Seq":7,"Source":"BarnChanged","Items":[]})");
    // Sets are addressed from 0, so the Delta lands beside StuffRef 1001, and the second set stays
    // as it was.
    record.AddSet({{Key::StuffRef, 1001}}).AddSet({{Key::StuffRef, 1002}}).AddData(0, Key::Delta, -2);
    // A Source is written by its name. AddFrom takes over the pairs of another record, here a text
    // with a slash, quotes, a line break and a control character, each of which needs its escape.
    record.AddData(Key::SourceRef, Source::MailRead).AddFrom(EventLog::WithData(Key::Msg, "a/\"b\"\n\x01"));
    // Adding a key again doesn't replace the earlier value, so all four weights stay, in their
    // order. The values cover a plain fraction, rounding to seven digits, and a large and a small
    // number written with an exponent.
    for (float weight : {0.5f, 1 / 3.f, 1e7f, 2.5e-6f}) record.AddData(Key::Weight, weight);
    // Items comes last, although its sets were added before SourceRef, Msg and the weights.
    EXPECT_EQ(record.ToJson(), R"({"Seq":7,"Source":"BarnChanged","SourceRef":"MailRead","Msg":"a\/\"b\"\n\u0001",)"
                               R"("Weight":0.5,"Weight":0.3333333,"Weight":1E+07,"Weight":2.5E-06,)"
                               R"("Items":[{"StuffRef":1001,"Delta":-2},{"StuffRef":1002}]})");
}

TEST_F(EventLogTest, AnActionAndItsChangesShareOneNumber) {
    // The clock is set before Awake, because the numbering starts from the time. The upper half of
    // the ticks is 3 and the lower 32 bits are all ones, and the first number is still 3. Taking
    // off the UTC offset keeps the result the same in each time zone.
    LocalClock::Set({(int64_t(3) << 32) + 0xFFFFFFFF - LocalClock::UtcOffset().ticks});
    log.Awake();
    OnFactoryAdd(5, Coins(-30));
    OnMailRead(nullptr); // logs nothing, but uses a number
    OnFarmRemove();
    std::vector<uint32_t> numbers;
    for (auto& record : events.TakeRecords()) numbers.push_back(record.seqID);
    // The added factory and its coin change share 3, the empty mail call uses up 4, and the
    // removed farm gets 5.
    EXPECT_EQ(numbers, (std::vector<uint32_t>{3, 3, 5}));
}

TEST_F(EventLogTest, RecordsAreSentToTheHubAsSoonAsItsAddressIsKnown) {
    RecordingServer hub;
    // With no listener to take them, the records go the way to the hub.
    log.listener = nullptr;
    OnFarmRemove();
    // The hub's address is unknown during these frames, so the first record has to be kept and not
    // dropped.
    RunFrames(2);
    QuillonHubPlugin::SetHubStatUrl(hub.Url());
    OnFactoryRemove(5);
    Texts requests;
    ASSERT_TRUE(RunFramesUntil([&] { return !(requests = hub.TakeRequests()).empty(); }));
    auto logs = nlohmann::json::parse(RecordingServer::BodyOf(requests[0])).at("logs");
    // The first request must already carry both records, the one that waited and the new one.
    ASSERT_EQ(logs.size(), 2u);
    EXPECT_EQ(logs[1]["event_target"], "All");
    EXPECT_EQ(logs[1]["event_method"], "FactoryRemove");
    // The record travels as a string inside the request's JSON. Its Seq is 2, as the farm's
    // removal took 1.
    EXPECT_EQ(logs[1]["event_value"], R"({"Seq":2,"Source":"FactoryRemove","FactoryRef":5})");
}

TEST_F(EventLogTest, ErrorsContainTheGamesStateButNoSecret) {
    // The system and model are fixed because they are part of the error texts and would otherwise
    // differ between machines.
    ThisDevice->operatingSystem = "Linux";
    ThisDevice->model = "X1";
    log.OnDotNetException(std::runtime_error("bad"), "OnLogin", "access_token=abc");
    log.OnServerException("broken", "FarmAddReq");
    GameConfig::Logging->UserLogToHub = false;
    // With the switch off this action leaves no record, so the expected list has just the three
    // errors.
    OnFarmRemove();
    GameConfig::Logging->UserLogToHub = true;
    log.SetSceneData(Key::WidgetID, "Shop");
    log.SetSceneData(Key::Level, "3");
    Time::unscaled = 12.5;
    // Setting a key again replaces its value but keeps its place: WidgetID stays before Level. The
    // number in brackets is the unscaled time at which the value was set, 12.5 for Mail and 0 for
    // Level.
    log.SetSceneData(Key::WidgetID, "Mail");
    // Here the secret follows a colon and not an equals sign, and it has to be masked as well.
    log.OnPacketWarning("BadTownId", "{SessionKey: 77}");
    EXPECT_EQ(events.Take(),
        (Texts{"DotNetException Origin:OnLogin,Msg:bad,Ver:1.6.121,OS:Linux,Model:X1,Data:access_token=***",
            "ServerException Origin:FarmAddReq,Msg:broken,Ver:1.6.121,OS:Linux,Model:X1",
            "PacketWarning Msg:BadTownId,Origin:{SessionKey: "
            "***},Ver:1.6.121,LastSeqNo:2,WidgetID:Mail(12.5),Level:3(0)"}));
    // The crash reporter gets the same scene data, but with the time in front.
    EXPECT_EQ(CrashReporter->sceneData["WidgetID"], "[12.5] Mail");
}

TEST_F(EventLogTest, EveryKindOfAssetIsLoggedInItsOrderWithTheTags) {
    // These amounts are the expected totals. The log reads them from the model and doesn't compute
    // them from the deltas.
    me->Stat->SetExp(900);
    me->Money->SetCoin(130);
    me->Money->SetCrystal(7);
    me->Money->SetHeart(2);
    // Equipment is counted across bags and cabinet. The change in the bag leaves 4 of item 5 and
    // the cabinet has 20, which gives 24; the change in the cabinet leaves 4 of item 6 and the
    // second bag has 10, which gives 14. The first bag is empty, so the search must go past it.
    me->ClothBagList = MakeRecords<ClothBag>({"", "'ItemList':[{'EquipmentRef':6,'ItemCount':10}]"});
    me->ClothCabinetItemList = MakeRecords<ClothCabinetItem>({"'EquipmentRef':5,'ItemCount':20"});
    std::string counts = ",'DeltaItemCount':1,'NewItemCount':4}";
    // The heart change stands before the coins to show that the output follows the order of kinds
    // and not of input. Exp adds up to 5 + 6 = 11. Coin gains are summed to 30 + 20 = 50, while
    // the loss of 20 gets its own line. The changes of capacity and artifacts give no line, and
    // neither does the skill's exp change that comes together with a new level.
    auto assets = AssetArgs::New(MakeRecords<AvatarLevelChangeBase>({"'AvatarLevelChangeExp':{'DeltaExp':5}",
                                     "'AvatarLevelChangeLevel':{'DeltaExp':6}"}),
        MakeRecords<AvatarMoneyChangeBase>({"'AvatarMoneyChangeHeart':{'DeltaHeart':1}",
            "'AvatarMoneyChangeCoin':{'DeltaCoin':-20}", "'AvatarMoneyChangeCoin':{'DeltaCoin':30}",
            "'AvatarMoneyChangeCoin':{'DeltaCoin':20}", "'AvatarMoneyChangeCrystal':{'DeltaCrystal':-3}"}),
        MakeRecords<BarnChangeBase>({"'BarnItemChangeCount':{'BarnItemRef':1" + counts, "'BarnChangeCapacity':{}",
            "'BarnItemChangeCount':{'BarnItemRef':2" + counts}),
        MakeRecords<SiloChangeBase>({"'SiloItemChangeCount':{'SiloItemRef':3" + counts}),
        MakeRecords<ClothBagChangeBase>({"'ClothBagChangeItemCount':{'EquipmentRef':5" + counts}),
        MakeRecords<ClothCabinetChangeBase>({"'ClothCabinetChangeItemCount':{'EquipmentRef':6" + counts}),
        MakeRecords<FurnitureChangeBase>({"'FurnitureItemChangeCount':{'FurnitureRef':7" + counts}),
        MakeRecords<ArtifactChangeBase>({"'ArtifactChangeRecordAdd':{}"}),
        MakeRecords<SpecialtyChangeBase>({"'SpecialtyItemChangeCount':{'SpecialtyRef':8" + counts}),
        MakeRecords<TicketChangeBase>({"'TicketItemChangeCount':{'TicketRef':9,'DeltaCount':-1,'NewCount':0}"}),
        MakeRecords<SkillChangeBase>({"'SkillChangeLevel':{'NewLevel':2,'NewExp':50},'SkillChangeExp':{}",
            "'SkillChangeExp':{'DeltaExp':5,'NewExp':55}"}),
        MakeRecords<GuildChangeBase>({"'GuildChangeExp':{'DeltaExp':1,'NewExp':9}",
            "'GuildChangeLevel':{'DeltaExp':2,'NewExp':11,'NewLevel':3}"}));
    OnBoatAdd(3, assets);
    // Builds one expected line. All of them carry SourceRef and BoatRef, the tags of the action;
    // the items, if there are any, come after them.
    auto line = [](std::string change, std::string pairs, std::string items = "") {
        return change + "Changed SourceRef:BoatAdd," + pairs + "BoatRef:3" +
               (items.empty() ? "" : ",Items:[" + items + "]");
    };
    std::string skill = "Type:" + Name(Blueprint::SkillType()) + ",";
    EXPECT_EQ(events.Take(),
        (Texts{line("Exp", "Delta:11,Total:900,"), line("Coin", "Delta:50,Total:130,"),
            line("Coin", "Delta:-20,Total:130,"), line("Dia", "Delta:-3,Total:7,"), line("Heart", "Delta:1,Total:2,"),
            line("Barn", "", "{StuffRef:1,Delta:1,Total:4},{StuffRef:2,Delta:1,Total:4}"),
            line("Silo", "", "{StuffRef:3,Delta:1,Total:4}"),
            line("Equipment", "", "{EquipmentRef:5,Delta:1,Total:24}"),
            line("Equipment", "", "{EquipmentRef:6,Delta:1,Total:14}"),
            line("Furniture", "", "{FurnitureRef:7,Delta:1,Total:4}"),
            line("Specialty", "", "{SpecialtyRef:8,Delta:1,Total:4}"),
            line("Ticket", "", "{TicketRef:9,Delta:-1,Total:0}"), line("SkillLevel", skill + "Exp:50,Level:2,"),
            line("SkillExp", skill + "Delta:5,Total:55,"), line("GuildExp", "Delta:1,Total:9,"),
            line("GuildLevel", "Exp:11,Level:3,Delta:2,")}));

    // A coin change of 0 gives no line, but an empty list of level changes still gives one, with a
    // Delta of 0.
    OnBarnItemBuyNow(AssetArgs::New(Coins(0), MakeRecords<AvatarLevelChangeBase>({})));
    EXPECT_EQ(events.Take(), Texts{"ExpChanged SourceRef:BarnItemBuyNow,Delta:0,Total:900"});
}

TEST_F(EventLogTest, MailIsLoggedWithItsRewards) {
    // The ticket is given before the stuff, yet the log lists the stuff first. The removal with an
    // empty list must give no record.
    auto mail =
        MakeRecords<MailChangeBase>({"'MailChangeAdd':{'NewMail':{'MailNo':1,'MailRef':2,'Message':'Hi','Crystal':5,"
                                     "'Ticket':[{'ItemRef':9,'Count':1}],'Stuff':[{'ItemRef':8,'Count':2}]}}",
            "'MailChangeRemove':{'RemovedMailNoList':[]}", "'MailChangeRemove':{'RemovedMailNoList':[3,4]}"});
    mail[0]->MailChangeAdd->NewMail->ExpireAt = Calendar{2026, 12, 18, 9, 30, 58, 0, 0}.ToDateTime();
    OnCouponRewardCollect("X1", NonAssetArgs::New(mail));
    // The code of the coupon is added to each record, and the two removed mails become two sets of
    // one record.
    EXPECT_EQ(events.Take(),
        (Texts{"MailAdded SourceRef:CouponRewardCollect,MailNo:1,MailRef:2,Message:Hi,"
               "ExpireAt:2026-12-18 09:30:58,Dia:5,Code:X1,Items:[{StuffRef:8,Delta:2},{TicketRef:9,Delta:1}]",
            "MailRemoved SourceRef:CouponRewardCollect,Code:X1,Items:[{MailNo:3},{MailNo:4}]"}));
}

TEST_F(EventLogTest, ChangedQuestsAreLoggedWithTheModelsValues) {
    // Makes one change for nearly each kind of quest, all with the given number. Two don't depend
    // on it: the added event quest is always number 1, and the change of the attraction carries no
    // number.
    auto changesOf = [](std::string ref) {
        return EventLogArgs::New(nullptr,
            NonAssetArgs::New(MakeRecords<MainQuestChangeBase>({"'MainQuestChangeState':{'MainQuestRef':" + ref + "}"}),
                MakeRecords<EventQuestChangeBase>({"'EventQuestChangeAdd':{'EventQuestRef':1}",
                    "'EventQuestChangeAccept':{'EventQuestRef':" + ref + "}"}),
                MakeRecords<SideQuestChangeBase>({"'SideQuestChangeAdd':{'SideQuestRef':" + ref + "}"}),
                MakeRecords<TimeOrderChangeBase>(
                    {"'TimeOrderChangeAdd':{'NewTimeOrder':{'TimeOrderRef':" + ref + "}}"}),
                MakeRecords<WillowOrderChangeBase>({"'WillowOrderChangeBoxState':{'WillowOrderRef':" + ref + "}"}),
                MakeRecords<TermQuestChangeBase>({"'TermQuestChangeExtend':{'TermQuestRef':" + ref + "}"}),
                MakeRecords<FacilityAttractionChangeBase>({"'FacilityAttractionChangeState':{'State':'Closed'}"})));
    };
    OnEventQuestClose(9, changesOf("1"));
    EXPECT_EQ(events.Take(), Texts()) << "the player has none";

    auto& quests = QuestManager::Instance();
    (quests.MainQuestData = New<MainQuestData>())->refId = 1;
    // The change itself has no conditions, so the expected Cond3:4 proves that they are read from
    // the model.
    quests.MainQuestData->value3 = 4;
    (quests.SideQuestData = New<SideQuestData>())->refId = 1;
    quests.EventQuestDataList.emplace_back(New<EventQuestData>())->refId = 1;
    quests.TimeOrderData =
        New<TimeOrderData>(MakeRecord<TimeOrder>("'TimeOrderRef':1,'TimeOrderState':'Accepted'"), nullptr);
    quests.WillowOrderData =
        New<WillowOrderData>(MakeRecord<WillowOrder>("'WillowOrderRef':1,'WillowOrderState':'Closed'"), nullptr);
    quests.TermQuestData = New<TermQuestData>(MakeRecord<TermQuest>("'TermQuestRef':1"), nullptr);
    // The added event quest does match the player's quest 1 here, and still nothing is logged: for
    // event quests the expected record comes from the accepted one.
    OnEventQuestClose(9, changesOf("2"));
    EXPECT_EQ(events.Take(), Texts()) << "the changes are about other quests";

    // The attraction is set this late because its change has no number that could differ from the
    // player's. Set earlier, it would have been logged in the step before.
    quests.FacilityAttractionData = New<FacilityAttractionData>(MakeRecord<FacilityAttraction>("'FacilityNo':6"));
    OnEventQuestClose(9, changesOf("1"));
    std::string changed = "Changed SourceRef:EventQuestClose,";
    // The time order's and willow order's states come from the model, as their changes contain
    // none. The attraction is the other way round: its number 6 is the model's and Closed is from
    // the change.
    EXPECT_EQ(events.Take(), (Texts{"MainQuest" + changed + "QuestRef:1,State:Add,Cond1:0,Cond2:0,Cond3:4",
                                 "EventQuest" + changed + "QuestRef:1,State:Add,Cond1:0,Cond2:0",
                                 "SideQuest" + changed + "QuestRef:1,State:Add,Cond1:0",
                                 "TimeOrder" + changed + "TimeOrderRef:1,State:Accepted",
                                 "WillowOrder" + changed + "WillowOrderRef:1,State:Closed",
                                 "TermQuest" + changed + "TermQuestRef:1,State:Add",
                                 "FacilityAttraction" + changed + "FacilityNo:6,State:Closed"}));
}

TEST_F(EventLogTest, ActionsLogValuesOfTheResponseAndTheModel) {
    auto cost = AssetArgs::New(Coins(-500));
    // Of the three changes, the one to WaitForBuild supplies the logged AquariumRef 2; the new
    // aquarium 1 and the removed fish are passed over.
    OnAquariumConstruct(
        MakeRecords<AquariumChangeBase>({"'AquariumChangeAdd':{'NewAquarium':{'AquariumRef':1}}",
            "'AquariumChangeState':{'AquariumRef':2,'State':'WaitForBuild'}", "'AquariumChangeFishRemove':{}"}),
        cost);
    // Without changes and cost the action is not logged at all, and the missing lists must not
    // crash it.
    OnAquariumConstruct(nullptr, nullptr);
    OnFarmCropAdd(EventLogArgs::New(cost, nullptr)); // the assets are left out
    OnFarmCropAdd(nullptr);
    auto facility = New<FacilityData>();
    facility->FacilityRef = MakeRecord<Blueprint::Facility>("'ID':8");
    // Each material slot has its own set, even with a count of 0, so the second slot shows as the
    // middle one of 0, 3, 0.
    facility->Material2Qty = 3;
    OnFacilityMaterialAddAndComplete(facility, nullptr);
    OnEventQuestRemoved(Source::EventQuestRemove, 4);
    EXPECT_EQ(events.Take(),
        (Texts{"AquariumConstruct AquariumRef:2", "CoinChanged SourceRef:AquariumConstruct,Delta:-500,Total:0",
            "FacilityMaterialAddAndComplete FacilityRef:8,Items:[{Count:0},{Count:3},{Count:0}]",
            "EventQuestRemoved SourceRef:EventQuestRemove,QuestRef:4"}));
}

TEST_F(EventLogTest, ThePublisherGetsImportantEventsEvenIfTheLogIsDisabled) {
    Install();
    GameConfig::Logging->UserLogToHub = false;
    // Both entries are needed to tell them apart: stuff 2 is marked rare and stuff 1 isn't.
    // insert_or_assign also replaces entries that the table may have already.
    Table<Blueprint::Stuff>().insert_or_assign(1, MakeRecord<Blueprint::Stuff>("'ID':1"));
    Table<Blueprint::Stuff>().insert_or_assign(2, MakeRecord<Blueprint::Stuff>("'ID':2,'Rare':'ExpandRare'"));
    auto assets = AssetArgs::New(MakeRecords<AvatarMoneyChangeBase>({"'AvatarMoneyChangeCrystal':{'DeltaCrystal':-3}"}),
        MakeRecords<BarnChangeBase>(
            {"'BarnItemChangeCount':{'BarnItemRef':1}", "'BarnItemChangeCount':{'BarnItemRef':2}"}));
    // The lists are all null here, which the action has to withstand.
    OnBoatBoxSupply(1, 1, nullptr, nullptr, nullptr);
    OnBoatBoxSupply(1, 2, nullptr, MakeRecords<MaterialItem>({""}), EventLogArgs::New(assets, nullptr));
    ASSERT_EQ(heard.size(), 3u);
    // The loss of 3 crystals is reported to the publisher as a positive quantity, and the item
    // event is about the rare stuff 2.
    EXPECT_NE(heard.at(0).find(R"("quantity":3)"), std::string::npos);
    EXPECT_NE(heard.at(1).find(R"("itemid":"2")"), std::string::npos);
    EXPECT_NE(heard.at(2).find("waterdragon"), std::string::npos);
    // The same calls leave nothing in the log itself, since the switch is off.
    EXPECT_EQ(events.Take(), Texts());
}
}
