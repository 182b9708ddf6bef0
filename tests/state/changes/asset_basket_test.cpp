/*
 * Checks how asset changes are bundled for the code that shows them, and how changes shown in
 * advance are taken off the server's response. AssetArgs and NonAssetArgs gather lists of changes
 * and know whether they got any. The basket adds up what has already been shown, and its Eliminate
 * methods return what is still left to show, in new lists.
 */
#include "game_test.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/storage.h"
#include "records.h"
#include "state/changes/asset_args.h"
#include "state/changes/asset_basket_data.h"

namespace asset_basket_test {
using namespace Orvo;

struct AssetBasketTest : GameTest {
    Ref<AssetBasketData> basket = New<AssetBasketData>();
};

TEST_F(AssetBasketTest, AssetArgsAreEmptyUntilTheyGetAChange) {
    auto none = MakeRecords<AvatarMoneyChangeBase>({});
    auto assets = AssetArgs::New(basket, none, List<Ref<SiloChangeBase>>());
    EXPECT_TRUE(assets->IsEmpty());
    // The first list has a record and the second has none. Money ends up as the empty second list,
    // yet the arguments are no longer empty, so IsEmpty remembers what was passed instead of
    // looking at the final lists.
    EXPECT_FALSE(assets->With(MakeRecords<AvatarMoneyChangeBase>({""}), none)->IsEmpty());
    EXPECT_EQ(assets->Money, none) << "the last list wins, and it isn't copied";

    auto others = NonAssetArgs::New()->SetCallByDialog();
    // The pair sets where the mail effect starts. It is not a change, so the arguments stay empty
    // with it.
    others->Set({3, 4}, MakeRecords<MailChangeBase>({}));
    EXPECT_TRUE(others->IsEmpty());
    EXPECT_FALSE(others->With(MakeRecords<MailChangeBase>({""}))->IsEmpty());
    EXPECT_TRUE(others->CallByDialog && others->MailFxStartAt);
}

TEST_F(AssetBasketTest, ShownChangesAreSubtractedFromTheResponse) {
    struct Case {
        int shown;
        std::vector<int> response, rest;
    };
    // The shown amount is used up from the front, and only by changes of the same sign. Of 2
    // shown, the response 1, 4, 2 loses its first entry, the 4 becomes 3 and the last 2 stays.
    // With -2 shown, the gain of 5 is passed over and the -2 disappears. An entry reduced to zero
    // is left out, but one that came as zero is kept.
    for (auto [shown, response, rest] : {Case{5, {3}, {}}, {5, {8}, {3}}, {2, {1, 4, 2}, {3, 2}}, {-2, {-5}, {-3}},
             {-2, {5, -2}, {5}}, {2, {-1, 0}, {-1, 0}}}) {
        basket->Clear();
        basket->AddBarnItem(9, shown);
        // Another barn item and a silo item with the same ID are in the basket too. Neither may
        // reduce the response for barn item 9.
        basket->AddBarnItem(8, 100);
        basket->AddSiloItem(9, 100);
        // The first change concerns only the capacity and has no item count. It must be dropped
        // from the result, as the loop below reads the count of each change. It is also why the
        // first delta is found at index 1 later.
        auto changes = MakeRecords<BarnChangeBase>({"'BarnChangeCapacity':{}"});
        for (int delta : response)
            changes.push_back(MakeRecord<BarnChangeBase>(
                "'BarnItemChangeCount':{'BarnItemRef':9,'DeltaItemCount':" + std::to_string(delta) + "}"));
        std::vector<int> left;
        for (auto& change : basket->EliminateBarnItemsFrom(changes)) {
            EXPECT_EQ(change->BarnItemChangeCount->BarnItemRef, 9);
            left.push_back(change->BarnItemChangeCount->DeltaItemCount);
        }
        EXPECT_EQ(left, rest) << shown;
        EXPECT_EQ(changes[1]->BarnItemChangeCount->DeltaItemCount, response[0]) << "the response stays as it is";
        EXPECT_EQ(basket->GetItemCount(9), shown + 100) << "and so does the basket";
    }
}

TEST_F(AssetBasketTest, SeedsAndTicketsHaveTheirOwnCounts) {
    // Both use the ID 9. Mixed up counts would give 2 and 50001 instead of 3 and 50000. The large
    // ticket count also exceeds a signed 16-bit number.
    basket->AddSiloItem(9, 1);
    basket->AddTicket(9, 2);
    auto seeds = MakeRecords<SiloChangeBase>({"'SiloItemChangeCount':{'SiloItemRef':9,'DeltaItemCount':4}"});
    auto tickets = MakeRecords<TicketChangeBase>({"'TicketItemChangeCount':{'TicketRef':9,'DeltaCount':50002}"});
    EXPECT_EQ(basket->EliminateSiloItemsFrom(seeds)[0]->SiloItemChangeCount->DeltaItemCount, 3);
    EXPECT_EQ(basket->EliminateTicketsFrom(tickets)[0]->TicketItemChangeCount->DeltaCount, 50000);
    EXPECT_TRUE(basket->EliminateTicketsFrom(nullptr).empty());
}

TEST_F(AssetBasketTest, ExperienceIsRoundedUpForEachItemAndClearingLeavesTheMoney) {
    AddRow<Blueprint::Stuff>(7, "'Exp':10");
    // The bonus is in thousandths: 10 * 1.25 = 12.5 is rounded up to 13 for each item, which makes
    // 26 for two, while rounding the sum would make 25. The bonus of 100 gives exactly 11.
    EXPECT_EQ(basket->AddExp(7, 2, 250), 26);
    EXPECT_EQ(basket->AddExp(7, 1, 100), 11);
    EXPECT_EQ(basket->AddExp(7, -1, 0), 0) << "seeds that are sown";
    EXPECT_EQ(basket->AddSkillExp(7, 3), 30);
    // This is 26 + 11. The 30 of the skill are kept apart, and the negative amount took nothing
    // away.
    EXPECT_EQ(basket->GetExp(), 37);
    basket->AddCrystal(-30);
    basket->AddTicket(9, 1);
    basket->Clear();
    EXPECT_EQ(basket->GetExp() + basket->GetSkillExp() + basket->GetTicketCount(9), 0);
    EXPECT_EQ(basket->GetCrystalDelta(), -30);
}
}
