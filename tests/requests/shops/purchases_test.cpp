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

    Ref<GOAction<>> Say(std::string word) {
        return GOAction<>::New()->OnAlways([this, word] { heard += word; });
    }
    // The purchase is answered with a new ticket, or else refused.
    template<class Req, class Ack>
    void Expect(Action<> buy, std::string request, std::string event, std::string ofRefusal) {
        for (bool succeeds : {true, false}) {
            SCOPED_TRACE(request);
            int tickets = me->Ticket->GetCount(gachaTicket), coins = me->Money->Coin();
            Sample::Answer<Req>([=](auto&) {
                auto ack = New<Ack>();
                ack->Result = decltype(ack->Result)(succeeds ? 0 : 1);
                if constexpr (requires { ack->MoneyChangeList; }) ack->MoneyChangeList = Coins(coins + 1, 1);
                if constexpr (requires { ack->TicketChangeList; })
                    ack->TicketChangeList = ListOf<Orvo::TicketChangeBase>(
                        {"'TicketItemChangeCount':{" +
                            Format("'TicketRef':{0},'NewCount':{1},'DeltaCount':1", gachaTicket, tickets + 1) + "}"});
                return ack;
            });
            LoggedEvents events;
            buy();
            Play(0.3f);
            EXPECT_EQ(std::exchange(sent, {}), Texts{request});
            EXPECT_EQ(std::exchange(heard, ""), succeeds ? "next" : ofRefusal);
            EXPECT_EQ(
                me->Money->Coin() - coins, succeeds && requires(Ack ack) { ack.MoneyChangeList; });
            EXPECT_EQ(
                me->Ticket->GetCount(gachaTicket) - tickets, succeeds && requires(Ack ack) { ack.TicketChangeList; });
            if (!succeeds) TakeErrors(); // the warning
            auto namesEvent = [&](auto& line) { return line.find("SourceRef:" + event) != line.npos; };
            EXPECT_EQ(std::ranges::any_of(events.Take(), namesEvent), succeeds && !event.empty());
        }
    }
};

TEST_F(PurchasesTest, EachSendsItsRequestAppliesItsAnswerAndTellsItsCaller) {
    using namespace Orvo;
    using namespace NetworkHelper;
    Expect<TicketShopItemBuyReq, TicketShopItemBuyAck>([&] { SendTicketShopItemBuy(4, Say("next")); },
        "Orvo.TicketShopItemBuyReq {ItemRef: 4}", "TicketShopItemBuy", "next");
    Expect<SeasonShopEventBuyReq, SeasonShopEventBuyAck>(
        [&] { SendSeasonShopItemBuy({}, 4, {}, Say("next")->ToAction()); },
        "Orvo.SeasonShopEventBuyReq {SeasonShopEventSlotRef: 4}", "SeasonShopEventBuy", "next");
    Expect<ThemeShopEventBuyReq, ThemeShopEventBuyAck>(
        [&] { SendThemeShopEventBuy(1, 2, 3, Say("next"), Say("failed")); },
        "Orvo.ThemeShopEventBuyReq {ThemeShopEventRef: 2, ThemeShopPickRef: 1}", "ThemeShopBuy", "failed");
    Expect<ThemeShopTutorialBuyReq, ThemeShopTutorialBuyAck>(
        [&] { SendThemeShopTutorialBuy(1, 3, Say("next"), Say("failed")); },
        "Orvo.ThemeShopTutorialBuyReq {ThemeShopRef: 3, ThemeShopPickRef: 1}", "ThemeShopBuy", "failed");
    Expect<ThemeShopExchangeReq, ThemeShopExchangeAck>(
        [&] { SendThemeShopExchange(4, {}, Say("next"), Say("failed")); },
        "Orvo.ThemeShopExchangeReq {ThemeShopExchangeRef: 4}", "", "failed");
    Expect<ThemeCoinTicketBuyReq, ThemeCoinTicketBuyAck>([&] { SendThemeCoinTicketBuy(4, 2, Say("next")); },
        "Orvo.ThemeCoinTicketBuyReq {ArtifactRef: 4, ItemCount: 2}", "", "next");
    Expect<HeartBuyReq, HeartBuyAck>(
        [&] { SendHeartBuy(4, Say("next")); }, "Orvo.HeartBuyReq {HeartShopRef: 4}", "HeartBuy", "next");
    Expect<RoseTicketBuyReq, RoseTicketBuyAck>([&] { SendRoseTicketBuy(4, Say("next")); },
        "Orvo.RoseTicketBuyReq {RoseTicketShopRef: 4}", "RoseTicketBuy", "next");
    Expect<RoseTicketSellReq, RoseTicketSellAck>(
        [&] { SendRoseTicketSell(4, 2, /*slot=*/nullptr)->Then(Say("next")->ToAction()); },
        "Orvo.RoseTicketSellReq {TicketRef: 4, TicketCount: 2}", "RoseTicketSell", "next");
    Expect<SkillTicketBuyReq, SkillTicketBuyAck>([&] { SendSkillTicketBuy(4, 2)->Then(Say("next")->ToAction()); },
        "Orvo.SkillTicketBuyReq {ItemRef: 4, ItemCount: 2}", "SkillTicketBuy", "next");
}

TEST_F(PurchasesTest, ASeasonalPurchaseThatDoesNotFitLeadsToTheFullStore) {
    Sample::Answer<Orvo::SeasonShopEventBuyReq>([](auto&) {
        auto ack = New<Orvo::SeasonShopEventBuyAck>();
        ack->Result = Orvo::SeasonShopEventResult::OverflowStuff;
        return ack;
    });
    NetworkHelper::SendSeasonShopItemBuy({}, 4, Blueprint::StuffType::Silo, Say("next")->ToAction());
    Play(0.3f);
    EXPECT_EQ(WidgetManager::Instance().Get<StorageFullWidget>()->storageType, Blueprint::StuffType::Silo);
    EXPECT_EQ(heard + WidgetManager::Instance().lastWarningMessage, "next");
}
}
