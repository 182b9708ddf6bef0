/*
 * Checks the slots, rows, prices and buttons that present items, mostly through the texts and
 * sprites that end up on screen. Tests place a template, hand it items or a price and read the
 * result. The player's possessions are shared state set through SetOwnedCount, and the views pick
 * up a change there by themselves in the next frame.
 */
#include "protocol/avatar.h"
#include "records.h"
#include "ui/block_test.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/items/need_view.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/items/t_item_view.h"

namespace {
struct ItemsTest : BlockTest {
    static TItem Eggs(int count) { return SampleThings::GoodsOf(SampleThings::Egg, count); }
};

TEST_F(ItemsTest, ASlotShowsNothingOfItsPreviousItem) {
    AddRow<Blueprint::Equipment>(77, "'Name':'Hat','Grade':'S'");
    auto slot = Place("Slot +NamedSlot")->Get<TItemView>();
    // One slot goes through the cases in this order, and each case lacks something that the one
    // before it showed: the texts, then the grade, then the icon. A count of 1 is not written out.
    const std::tuple<TItem, Texts, bool, bool> cases[] = {
        {Eggs(1500), {"1,500", "Egg"}, /*icon*/ true, /*grade*/ false},
        {{TItemType::Equipment, 77, 1}, {}, true, true},
        {TItem::Coins(1), {"Coins"}, true, false},
        {{TItemType::Stuff, /*no such row*/ 7, 2}, {"2"}, false, false},
    };
    for (auto& [item, texts, hasIcon, hasGrade] : cases) {
        slot->SetItem(item);
        EXPECT_EQ(TextsOn(slot->object), texts);
        EXPECT_EQ(bool(slot->uiTexture->texture), hasIcon);
        EXPECT_EQ(slot->uiGrade->object->Active(), hasGrade);
    }
}

TEST_F(ItemsTest, ASlotShowsTheFirstOfSeveralRewards) {
    auto slot = Place("Slot +ItemSlot")->Get<TItemView>();
    auto eggs = MakeRecord<Orvo::RewardItem>("'ItemRef':20112,'Count':3");
    // The hearts come before the record of eggs, so they are the reward that is shown.
    slot->SetItem(0, 0, /*Heart=*/5, eggs, {}, {}, {}, {}, {}, {});
    EXPECT_EQ(slot->Item(), TItem::Hearts(5));
    slot->SetItem(0, 0, 0, eggs, {}, {}, {}, /*Ticket=*/eggs, {}, {});
    // A call without rewards leaves the slot as it was, so the eggs of the previous call remain.
    slot->SetItem(0, 0, 0, {}, {}, {}, {}, {}, {}, {});
    EXPECT_EQ(slot->Item(), Eggs(3));
}

TEST_F(ItemsTest, ARowFitsItsItemsIntoItsWidthAndReusesItsSlots) {
    auto row = Place("Row +RewardRow w=360")->Get<TItemGrid>();
    row->SetItems({Eggs(2), Eggs(3), Eggs(4), Eggs(5), Eggs(6), Eggs(7)});
    EXPECT_EQ(TextsOn(row->object), (Texts{"2", "3", "4", "5", "6", "7"}));
    // Six slots share 360 units, 60 each, so the last is centred at 180 - 30 = 150.
    EXPECT_EQ(PointOf(row->Views().back()->object).x, 150);
    // Coins with a count of 0 and an empty reward list take no slot, which leaves the eggs alone
    // in the middle.
    row->SetItems(TItems().Add(TItem::Coins(0)).Add(TItemType::Stuff, List<Ref<Orvo::RewardItem>>()).Add(Eggs(8)));
    EXPECT_EQ(TextsOn(row->object), Texts{"8"});
    EXPECT_EQ(PointOf(row->Views().back()->object).x, 0);
    row->SetItems({Eggs(2), Eggs(3)});
    EXPECT_EQ(TextsOn(row->object), (Texts{"2", "3"}));
    // The six slots of the first call are still there: shorter lists hide slots instead of
    // deleting them, and longer ones take them back.
    EXPECT_EQ(row->object->Children().size(), 6u);

    auto inABox = Place("Box +RewardRow w=360 h=240")->Get<TItemGrid>();
    inABox->SetItems(TItems(8, Eggs(2)));
    // Four slots of 90 fill the width, so the last column is centred at 180 - 45 = 135. The two
    // rows meet in the middle of the box, hence -45.
    EXPECT_EQ(PointOf(inABox->Views().back()->object), (Vec2{135, -45})) << "two rows of four, made smaller";
}

TEST_F(ItemsTest, ACostIsRedUntilThePlayerHasEnough) {
    auto costs = Place("Costs +CostRow");
    SampleThings::SetOwnedCount(Eggs(3));
    costs->Get<TItemGrid>()->SetItems({Eggs(4)});
    RunFrames(1);
    EXPECT_EQ(TextsOn(costs), Texts{"[E0341F]3[-]/4"});
    EXPECT_FALSE(costs->Find("0/Enough")->Active());
    SampleThings::SetOwnedCount(Eggs(4));
    RunFrames(1);
    EXPECT_EQ(TextsOn(costs), Texts{"4/4"});
    EXPECT_TRUE(costs->Find("0/Enough")->Active());
}

TEST_F(ItemsTest, APriceIsRedWhileThePlayerLacksItsCurrency) {
    auto price = Place("Price +Price")->Get<PriceView>();
    // Plenty of coins must not make a price in crystals look affordable.
    SampleThings::SetOwnedCount(TItem::Coins(5000));
    price->Set(TItem::Crystals(1200));
    EXPECT_EQ(TextsOn(price->object), Texts{"[E0341F]1,200[-]"});
    EXPECT_EQ(price->Find("Icon")->Get<SpriteView>()->spriteName, "Crystal");
    SampleThings::SetOwnedCount(TItem::Crystals(1200));
    RunFrames(1);
    EXPECT_EQ(TextsOn(price->object), Texts{"1,200"});
    price->Set(TItem::Coins(0));
    EXPECT_EQ(TextsOn(price->object), Texts{"Free"});
    EXPECT_FALSE(price->Find("Icon")->Active());
}

TEST_F(ItemsTest, OnlyAButtonThatSpendsCrystalsIsBlue) {
    auto button = Place("Button +PriceButton");
    // The same button takes all the prices in turn, so it also has to change back. A price of 0
    // crystals spends none and stays green.
    for (auto [price, sprite] : {std::pair(TItem::Crystals(3), "BtBlue"), {TItem::Coins(3), "BtGreen"},
             {TItem::Crystals(3), "BtBlue"}, {TItem::Crystals(0), "BtGreen"}}) {
        button->Get<PriceView>()->Set(price);
        EXPECT_EQ(button->Get<SpriteView>()->spriteName, sprite);
    }
}

TEST_F(ItemsTest, RepeatedTapsPayOnlyOnceAndCrystalsNeedASecondTap) {
    SampleThings::SetOwnedCount(TItem::Crystals(10));
    auto coins = Place("Coins -200,0 +PriceButton"), crystals = Place("Crystals 200,0 +CrystalButton");
    crystals->Get<PriceView>()->Set(TItem::Crystals(3));
    int coinsPaid = 0, crystalsPaid = 0;
    coins->Get<PushButton>()->onClick = [&] { ++coinsPaid; };
    crystals->Get<PushButton>()->onClick = [&] { ++crystalsPaid; };
    TDoubleClickButton::CheckUpdate(crystals);
    auto tapThrice = [&](Ptr<SceneObject> button) {
        for (int taps = 0; taps < 3; ++taps) {
            Tap(button);
            Run(0.1f);
        }
    };
    tapThrice(coins);
    EXPECT_EQ(coinsPaid, 1);
    // A pause of half a second makes the button accept taps again.
    Run(0.5f);
    Tap(coins);
    EXPECT_EQ(coinsPaid, 2);
    for (int paid : {1, 2}) {
        // Three quick taps count as one. The first burst brings up the question and the second one
        // pays.
        tapThrice(crystals);
        Run(0.5f);
        tapThrice(crystals);
        EXPECT_EQ(crystalsPaid, paid) << "even if the player keeps tapping";
        Run(0.5f);
    }
    TDoubleClickButton::ForceDisable(crystals);
    crystals->Get<TDoubleClickButton>()->SetEnabled(false); // the player has disabled the question
    auto tapOn = [&] {
        for (int taps = 0; taps < 4; ++taps) {
            Tap(crystals);
            Run(0.3f);
        }
    };
    // The taps are 0.3 s apart, and just the first one pays. An ignored tap must therefore prolong
    // the lock, or the tap at 0.6 s would pay as well.
    tapOn();
    EXPECT_EQ(crystalsPaid, 3);
    Run(0.5f);
    crystals->Get<PriceView>()->Set(TItem::Crystals(0)); // as in a tutorial, for one cow after the other
    // For a free price, ignored taps do not prolong the lock: the taps at 0 and 0.6 s count, those
    // at 0.3 and 0.9 s do not.
    tapOn();
    EXPECT_EQ(crystalsPaid, 5);
}
}
