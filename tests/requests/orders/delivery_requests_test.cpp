#include "features/rewards/reward_test.h"
#include "logged_events.h"
#include "protocol/boat.h"
#include "protocol/money.h"
#include "requests/orders/boat_requests.h"
#include "requests/orders/raft_requests.h"
#include "state/changes/asset_args.h"
#include "state/orders/boat_data.h"
#include "state/orders/raft_data.h"
#include "state/town/resident_data.h"

namespace {
struct DeliveryRequestsTest : RewardTest {
    DataManager& data = DataManager::Instance();

    DeliveryRequestsTest() {
        data.Resident = New<ResidentData>();
        data.Boats[7] =
            New<BoatData>(MakeRecord<Orvo::Boat>("'BoatRef':7,'BoxList':[{'BoxNo':1},{'BoxNo':2,'HelperId':43}]"));
        data.Raft = New<RaftData>(
            MakeRecord<Orvo::Raft>("'ColumnList':[{'ColumnNo':1}],'BoxList':[{'BoxNo':11},{'BoxNo':21}]"));
    }
    // The response contains a coin and a ticket, if it has fields for them. The request must appear in the analytics
    // log as `event`.
    template<class Req, class Ack>
    void Expect(Action<> send, std::string request, std::string event, int times = 1, Texts alsoSent = {}) {
        SCOPED_TRACE(request);
        const int coins = me->Money->Coin(), tickets = me->Ticket->GetCount(gachaTicket);
        constexpr bool hasMoney = requires(Ack ack) { ack.MoneyChangeList; };
        constexpr bool hasTickets = requires(Ack ack) { ack.TicketChangeList; };
        Sample::RespondTo<Req>([=](auto&) {
            auto ack = New<Ack>();
            if constexpr (hasMoney) ack->MoneyChangeList = Coins(coins + 1, 1);
            if constexpr (hasTickets)
                ack->TicketChangeList = MakeRecords<Orvo::TicketChangeBase>(
                    {"'TicketItemChangeCount':{" +
                        Format("'TicketRef':{0},'NewCount':{1},'DeltaCount':1", gachaTicket, tickets + 1) + "}"});
            if constexpr (requires { ack->RaftChangeList; })
                ack->RaftChangeList =
                    MakeRecords<Orvo::RaftChangeBase>({"'RaftChangeBoxState':{'BoxNo':21,'BoxState':'Closed'}"});
            if constexpr (requires { ack->BoatChangeList; })
                ack->BoatChangeList = MakeRecords<Orvo::BoatChangeBase>(
                    {"'BoatChangeBoxState':{'BoatRef':7,'BoxNo':1,'BoxState':'Closed'}"});
            return ack;
        });
        LoggedEvents events;
        data.Raft.Get()->Boxes[1]->BoxState = {};
        data.Boats.at(7)->BoxList[0]->BoxState = {};
        send();
        Play(0.3f);
        alsoSent.insert(alsoSent.begin(), request);
        EXPECT_EQ(std::exchange(sent, {}), alsoSent);
        EXPECT_EQ(me->Money->Coin() - coins, hasMoney);
        EXPECT_EQ(me->Ticket->GetCount(gachaTicket) - tickets, hasTickets);
        if (requires(Ack ack) { ack.RaftChangeList; })
            EXPECT_EQ(data.Raft.Get()->Boxes[1]->BoxState, Orvo::RaftBoxState::Closed);
        else
            EXPECT_EQ(data.Boats.at(7)->BoxList[0]->BoxState, Orvo::BoatBoxState::Closed);
        auto lines = events.Take();
        auto namesEvent = [&](auto& line) { return line.find(event) != line.npos; };
        EXPECT_TRUE(event.empty() || std::ranges::count_if(lines, namesEvent) == times)
            << testing::PrintToString(lines);
    }
};

TEST_F(DeliveryRequestsTest, BoatRequestsApplyTheirResponsesAndAreLogged) {
    using namespace Orvo;
    using namespace NetworkHelper;
    Expect<BoatAddReq, BoatAddAck>([] { SendBoatAdd(7); }, "Orvo.BoatAddReq {BoatRef: 7}", "SourceRef:BoatAdd");
    Expect<BoatSwitchReq, BoatSwitchAck>(
        [] { SendBoatSwitch(7); }, "Orvo.BoatSwitchReq {BoatRef: 7}", "SourceRef:BoatSwitch");
    Expect<BoatBoxSupplyReq, BoatBoxSupplyAck>([] { SendBoatBoxSupply(7, {1, 2}); },
        "Orvo.BoatBoxSupplyReq {BoatRef: 7, BoxNoList: [1, 2]}", "SourceRef:BoatBoxSupply", /*times=*/2);
    Expect<BoatBoxSupplyHelpReq, BoatBoxSupplyHelpAck>([] { SendBoatBoxSupplyItem(7, 2); },
        "Orvo.BoatBoxSupplyHelpReq {BoatRef: 7, BoxNo: 2}", "CoinChanged SourceRef:BoatBoxSupplyHelp");
    Expect<BoatBoxNeedHelpReq, BoatBoxNeedHelpAck>(
        [] { SendBoatHelp(7, 2); }, "Orvo.BoatBoxNeedHelpReq {BoatRef: 7, BoxNo: 2}", "BoatBoxNeedHelp");
    Expect<BoatBoxHelpCloseReq, BoatBoxHelpCloseAck>([] { SendBoatHelpConfirm(7, 2); },
        "Orvo.BoatBoxHelpCloseReq {BoatRef: 7, BoxNo: 2}", "BoatBoxHelpClose BoatRef:7,BoxNo:2");
    Expect<BoatRewardCollectReq, BoatRewardCollectAck>(
        [] { SendBoatRewardCollectItem(7); }, "Orvo.BoatRewardCollectReq {BoatRef: 7}", "");
    Expect<BoatRewardCoolTimeSkipReq, BoatRewardCoolTimeSkipAck>([] { SendBoatRewardCoolTimeSkip(7, 3); },
        "Orvo.BoatRewardCoolTimeSkipReq {BoatRef: 7, CostCrystal: 3}", "SourceRef:BoatRewardCoolTimeSkip");
}

TEST_F(DeliveryRequestsTest, RaftRequestsApplyTheirResponsesAndAreLogged) {
    using namespace Orvo;
    using namespace NetworkHelper;
    Expect<RaftOpenReq, RaftOpenAck>([] { SendRaftOpen(); }, "Orvo.RaftOpenReq {}", "");
    Expect<RaftOpenNowReq, RaftOpenNowAck>(
        [] { SendRaftOpenNow(3); }, "Orvo.RaftOpenNowReq {CostCrystal: 3}", "SourceRef:RaftOpenNow");
    Expect<RaftBoxSupplyReq, RaftBoxSupplyAck>([] { SendRaftBoxSupply({11, 21}, {}); },
        "Orvo.RaftBoxSupplyReq {BoxNoList: [11, 21]}", "SourceRef:RaftBoxSupply", /*times=*/2);
    Expect<RaftBoxSupplyHelpReq, RaftBoxSupplyHelpAck>([] { SendRaftBoxSupplyHelp(21, {}); },
        "Orvo.RaftBoxSupplyHelpReq {BoxNo: 21}", "CoinChanged SourceRef:RaftBoxSupplyHelp");
    Expect<RaftBoxNeedHelpReq, RaftBoxNeedHelpAck>([] { SendRaftBoxNeedHelp(21, wheat, 4); },
        "Orvo.RaftBoxNeedHelpReq {BoxNo: 21}", "RaftBoxNeedHelp StuffRef:20101,Count:4,BoxNo:21");
    Expect<RaftBoxHelpCloseReq, RaftBoxHelpCloseAck>([] { SendRaftBoxHelpClose(21, 43); },
        "Orvo.RaftBoxHelpCloseReq {BoxNo: 21}", "RaftBoxHelpClose HelperID:43,BoxNo:21");
    Expect<RaftCloseReq, RaftCloseAck>([] { SendRaftClose(5, 6, /*autoClose=*/true); },
        "Orvo.RaftCloseReq {RewardCoin: 5, RewardRaftPoint: 6}", "CoinChanged SourceRef:RaftClose", /*times=*/1,
        /*alsoSent=*/{"Orvo.MailReq {}"}); // its reward may have arrived by mail
}
}
