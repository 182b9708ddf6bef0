/*
 * Adds its own exchange of three pieces for one prize and checks that it's carried out only while
 * enough pieces are there.
 */
#include "foundation/text/format.h"
#include "protocol/artifact.h"
#include "protocol/shop.h"
#include "records.h"
#include "services/rule_test.h"
#include "services/rules/player.h"

namespace Rules {
TEST_F(RuleTest, PiecesAreExchangedWhenThereAreEnough) {
    constexpr int piece = 991, prize = 992;
    AddRow<Blueprint::Artifact>(piece);
    AddRow<Blueprint::Artifact>(prize);
    AddRow<Blueprint::ThemeShopExchange>(
        901, Format("'Type':'Artifact','ItemID':{0},'ItemQty':3,'RewardItemID':{1}", piece, prize));
    // Four pieces pay for one exchange and leave one, which is too few for a second.
    AtHome([&] { Gain(Stock::Artifact, piece, 4); });
    EXPECT_EQ(ResultOf(Make<ThemeShopExchangeReq>(901)), "Success");
    EXPECT_EQ(ResultOf(Make<ThemeShopExchangeReq>(901)), "UnderflowItem");
    EXPECT_EQ(ResultOf(Make<ThemeShopExchangeReq>(902)), "BadExchangeRef");
    AtHome([&] {
        // One piece and one prize: the refused requests have taken nothing and given nothing.
        EXPECT_EQ(std::pair(OwnedCount(Stock::Artifact, piece), OwnedCount(Stock::Artifact, prize)), std::pair(1, 1));
    });
}
}
