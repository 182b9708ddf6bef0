#include "features/rewards/reward_test.h"
#include "features/storage/storage_full_widget.h"
#include "logged_events.h"
#include "net/net_message_context.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "requests/shops/skill_purchases.h"
#include "requests/shops/theme_shop_requests.h"
#include "requests/shops/ticket_purchases.h"

namespace {
struct PurchasesTest : RewardTest {
    std::string heard;

    // Tests the purchase with a response that brings a coin and a ticket, if it can, and with a rejection.
    template<class Req, class Ack>
    void Expect(Fn<Ref<NetMessageContext>()> buy, std::string request, std::string event) {
        for (bool succeeds : {true, false}) {
            SCOPED_TRACE(request);
            int tickets = me->Ticket->GetCount(gachaTicket), coins = me->Money->Coin();
            Sample::RespondTo<Req>([=](auto&) {
                auto ack = New<Ack>();
                ack->Result = decltype(ack->Result)(succeeds ? 0 : 1);
                if constexpr (requires { ack->MoneyChangeList; }) ack->MoneyChangeList = Coins(coins + 1, 1);
                if constexpr (requires { ack->TicketChangeList; })
                    ack->TicketChangeList = MakeRecords<Orvo::TicketChangeBase>(
                        {"'TicketItemChangeCount':{" +
                            Format("'TicketRef':{0},'NewCount':{1},'DeltaCount':1", gachaTicket, tickets + 1) + "}"});
                return ack;
            });
            LoggedEvents events;
            buy()->OnSuccess([&] { heard += "bought"; })->OnFailure([&] { heard += "refused"; });
            Play(0.3f);
            EXPECT_EQ(std::exchange(sent, {}), Texts{request});
            EXPECT_EQ(std::exchange(heard, ""), succeeds ? "bought" : "refused");
            EXPECT_EQ(me->Money->Coin() - coins, succeeds && requires(Ack ack) { ack.MoneyChangeList; });
            EXPECT_EQ(
                me->Ticket->GetCount(gachaTicket) - tickets, succeeds && requires(Ack ack) { ack.TicketChangeList; });
            if (!succeeds) TakeErrors(); // the warning
            auto namesEvent = [&](auto& line) { return line.find("SourceRef:" + event) != line.npos; };
            EXPECT_EQ(std::ranges::any_of(events.Take(), namesEvent), succeeds && !event.empty());
        }
    }
};

TEST_F(PurchasesTest, EachPurchaseAppliesTheResponseAndNotifiesItsCaller) {
    using namespace Orvo;
    using namespace NetworkHelper;
    Expect<TicketShopItemBuyReq, TicketShopItemBuyAck>(
        [] { return SendTicketShopItemBuy(4); }, "Orvo.TicketShopItemBuyReq {ItemRef: 4}", "TicketShopItemBuy");
    Expect<SeasonShopEventBuyReq, SeasonShopEventBuyAck>([] { return SendSeasonShopItemBuy({}, 4, {}); },
        "Orvo.SeasonShopEventBuyReq {SeasonShopEventSlotRef: 4}", "SeasonShopEventBuy");
    Expect<ThemeShopEventBuyReq, ThemeShopEventBuyAck>([] { return SendThemeShopEventBuy(1, 2, 3); },
        "Orvo.ThemeShopEventBuyReq {ThemeShopEventRef: 2, ThemeShopPickRef: 1}", "ThemeShopBuy");
    Expect<ThemeShopTutorialBuyReq, ThemeShopTutorialBuyAck>([] { return SendThemeShopTutorialBuy(1, 3); },
        "Orvo.ThemeShopTutorialBuyReq {ThemeShopRef: 3, ThemeShopPickRef: 1}", "ThemeShopBuy");
    Expect<ThemeShopExchangeReq, ThemeShopExchangeAck>(
        [] { return SendThemeShopExchange(4, {}); }, "Orvo.ThemeShopExchangeReq {ThemeShopExchangeRef: 4}", "");
    Expect<ThemeCoinTicketBuyReq, ThemeCoinTicketBuyAck>(
        [] { return SendThemeCoinTicketBuy(4, 2); }, "Orvo.ThemeCoinTicketBuyReq {ArtifactRef: 4, ItemCount: 2}", "");
    Expect<HeartBuyReq, HeartBuyAck>([] { return SendHeartBuy(4); }, "Orvo.HeartBuyReq {HeartShopRef: 4}", "HeartBuy");
    Expect<RoseTicketBuyReq, RoseTicketBuyAck>(
        [] { return SendRoseTicketBuy(4); }, "Orvo.RoseTicketBuyReq {RoseTicketShopRef: 4}", "RoseTicketBuy");
    Expect<RoseTicketSellReq, RoseTicketSellAck>([] { return SendRoseTicketSell(4, 2, /*slot=*/nullptr); },
        "Orvo.RoseTicketSellReq {TicketRef: 4, TicketCount: 2}", "RoseTicketSell");
    Expect<SkillTicketBuyReq, SkillTicketBuyAck>(
        [] { return SendSkillTicketBuy(4, 2); }, "Orvo.SkillTicketBuyReq {ItemRef: 4, ItemCount: 2}", "SkillTicketBuy");
}

TEST_F(PurchasesTest, ASeasonalPurchaseThatDoesNotFitLeadsToTheFullStore) {
    Sample::RespondTo<Orvo::SeasonShopEventBuyReq>([](auto&) {
        auto ack = New<Orvo::SeasonShopEventBuyAck>();
        ack->Result = Orvo::SeasonShopEventResult::OverflowStuff;
        return ack;
    });
    NetworkHelper::SendSeasonShopItemBuy({}, 4, Blueprint::StuffType::Silo)->Then([&] { heard = "response"; });
    Play(0.3f);
    EXPECT_EQ(WidgetManager::Instance().Get<StorageFullWidget>()->storageType, Blueprint::StuffType::Silo);
    EXPECT_EQ(heard + WidgetManager::Instance().lastWarningMessage, "response");
}
}
