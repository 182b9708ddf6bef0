/*
 * Tests the storage screen with its upgrade, exchange and parcel functions, and the gauge that
 * shows stores filling up. Tests set the player's goods first, open a tab and then read the grid
 * cells or tap them. Purchases are answered by sample responses, and Play lets these arrive while
 * the animations run. OpenUpgrade and Slot work on the screen that Open or the test itself has
 * stored.
 */
#include "features/rewards/reward_test.h"
#include "features/rewards/storage_info_widget.h"
#include "features/storage/storage_upgrade_widget.h"
#include "features/storage/storage_widget.h"
#include "protocol/factory.h"
#include "protocol/shop.h"
#include "state/session/player_local_data.h"
#include "state/town/resident_data.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/states/manager/ui_manager.h"

namespace {
// The barn has the third grade. The next one takes three planks, three nails and three pots of paint.
struct StorageScreenTest : RewardTest {
    WidgetManager& widgets = WidgetManager::Instance();
    // The grade that follows 303, which the constructor gives the barn; tests take the materials
    // of the upgrade from this row.
    Ref<Blueprint::WareHouse> next = Row<Blueprint::WareHouse>(304);
    Ptr<StorageWidget> screen;

    StorageScreenTest() {
        me->Stuff->SetWareHouseRef(303);
        me->Stuff->SetCapacity(125);
    }
    static void Own(int stuffRef, int count) { SampleThings::SetOwnedCount({TItemType::Stuff, stuffRef, count}); }
    void Open(StorageWidget::Tab tab) {
        // The tab has to be set before the view changes. It is the same index that the screen
        // updates when it closes.
        UIManager::Instance().SetTabIndex(UITabs::Storage, tab);
        UIManager::Instance().ChangeToGUIView<StorageWidget>(GUIViewOption::Default);
        screen = widgets.Get<StorageWidget>();
        Play(0.6f);
    }
    Ptr<StorageUpgradeWidget> OpenUpgrade() {
        Click(screen->Find("Child/Expand"));
        Play(0.6f);
        return widgets.Get<StorageUpgradeWidget>();
    }
    // Finds a cell by the index of its data, because a reusing grid may show an entry in any of
    // its cells. Inactive cells are skipped, since they may keep an old index. Returns null if the
    // entry isn't on display, so TapSlot needs one that is.
    Ptr<SceneObject> Slot(int index) {
        for (auto& cell : screen->object->GetInChildren<UIReuseGrid>(/*activeOnly=*/true)->ViewCells())
            if (cell->CellDataIndex == index && cell->object->Active()) return cell->Find("Child");
        return nullptr;
    }
    void TapSlot(int index) { Slot(index)->Find("BG")->Get<TouchEvents>()->OnClick(); }
};

TEST_F(StorageScreenTest, ShowsTheGoodsAndWhetherAnUpgradeIsPossibleAndRemembersItsTab) {
    Own(egg, 1200);
    Own(milk, 1);
    // The total is set by hand and doesn't follow from the goods above. At 125 of 125 the barn is
    // full, which colours the number.
    me->Stuff->SetTotalCount(125);
    Open(StorageWidget::TabIndexStuff);
    // Milk comes first although it was added last. The text is its name, its count of 1 and the
    // 1,200 eggs, joined without spaces.
    EXPECT_EQ(
        TextOf(Slot(0)->Find("Name")) + TextOf(Slot(0)->Find("Count")) + TextOf(Slot(1)->Find("Count")), "Milk11,200");
    EXPECT_EQ(TextOf(screen->Find("Child/Usage/Barn/Count")), "[FC321D]125[-] / 125");
    EXPECT_FALSE(screen->Find("Child/Expand/New")->Active());
    // Three of each material are enough for the upgrade, but the mark on the button appears only
    // after the screen is told to update.
    for (auto& material : {next->Material1, next->Material2, next->Material3}) Own(material->ItemRef, 3);
    screen->UpdateStorageUpgrade();
    EXPECT_TRUE(screen->Find("Child/Expand/New")->Active());
    me->Stuff->SetWareHouseRef(310);
    screen->UpdateStorageUpgrade();
    EXPECT_FALSE(screen->Find("Child/Expand")->Active()) << "the last grade";

    Click(screen->Find("Child/Tab/2/Off"));
    RunFrames(2);
    EXPECT_TRUE(screen->Find("Child/Panel/Empty")->Active());
    EXPECT_EQ(TextOf(screen->Find("Child/Panel/Empty/Text")), "Decorations and specialties are kept here.");
    screen->OnClickClose();
    // Closing must store the tab that was clicked, not the one the screen was opened with.
    EXPECT_EQ(UIManager::Instance().GetTabIndex(UITabs::Storage), StorageWidget::TabIndexPiece);
}

TEST_F(StorageScreenTest, MakersOfTheSameNameAreDistinguishedByTheirLevel) {
    constexpr int beehives = 90101, betterBeehives = 90102, parts = 95801;
    for (int maker : {beehives, betterBeehives, parts}) me->Specialty->SetCount(maker, 1);
    Open(StorageWidget::TabIndexPiece);
    // Joins name and level, so two makers called "Beehives" read "Beehives1" and "Beehives2".
    auto card = [&](int index) { return TextOf(Slot(index)->Find("Name")) + TextOf(Slot(index)->Find("Level/Value")); };
    EXPECT_EQ(card(0) + " " + card(1), "Beehives1 Beehives2");
    EXPECT_FALSE(Slot(2)->Find("Level")->Active()) << "parts have no level";
}

TEST_F(StorageScreenTest, PiecesCanBeExchangedOnlyIfThereAreEnough) {
    // Takes whichever piece the table lists first and adds an exchange for five of it, so the test
    // doesn't depend on a certain ID.
    int piece = Table<Blueprint::Artifact>().begin()->first;
    AddRow<Blueprint::ThemeShopExchange>(9, Format("'ItemID':{0},'ItemQty':5,'RewardItemID':1", piece));
    me->Artifact->SetCount(/*for sale in the theme store*/ 51002, 1);
    Open(StorageWidget::TabIndexPiece);
    // Three pieces are too few for the exchange, five are just enough. The view must be updated
    // after the count changes and before the slot is read.
    for (auto [held, count] : {std::pair(3, "[FC321D]3[-] / 5"), std::pair(5, "5 / 5")}) {
        me->Artifact->SetCount(piece, held);
        screen->UpdateItemView();
        EXPECT_EQ(TextOf(Slot(0)->Find("Count")), count);
        TapSlot(0);
        Play(0.4f);
        EXPECT_EQ(widgets.Find("Tooltip Prop Action")->Find("Child/layout/exchange")->Active(), held == 5);
    }
    // The tooltip is still open from the last pass, in which five pieces were held.
    widgets.Find("Tooltip Prop Action")->Send("OnClickExchange");
    // UpdateItemView isn't called this time: the screen has to show the new count by itself after
    // the exchange.
    me->Artifact->SetCount(piece, 1);
    Play(0.2f);
    EXPECT_EQ(sent, Texts{"Orvo.ThemeShopExchangeReq {ThemeShopExchangeRef: 9}"});
    EXPECT_EQ(TextOf(Slot(1)->Find("Count")), "1") << "it isn't a piece of another decoration";
    EXPECT_EQ(TextOf(Slot(0)->Find("Count")), "[FC321D]1[-] / 5");
    // Leaves a tooltip open on purpose, to check that closing the screen takes it away too.
    TapSlot(0);
    Play(0.4f);
    screen->OnClickClose();
    Play(0.6f);
    EXPECT_FALSE(widgets.IsActive("Tooltip Prop Action"));
}

TEST_F(StorageScreenTest, CrystalsBuyMissingMaterialsAndUpgradeInOneStep) {
    // One of the three planks is there, and enough of the other two materials, so the price covers
    // two planks.
    Own(plank, 1);
    Own(next->Material2->ItemRef, 7);
    Own(next->Material3->ItemRef, 3);
    int price = 2 * Row<Blueprint::Stuff>(plank)->CrystalCost;
    Sample::RespondTo<Orvo::BarnItemBuyNowReq>([](auto&) {
        auto ack = New<Orvo::BarnItemBuyNowAck>();
        ack->BarnChangeList = InBarn(plank, 3, 2);
        return ack;
    });
    Open(StorageWidget::TabIndexStuff);
    auto upgrade = OpenUpgrade();
    EXPECT_FALSE(upgrade->Find("Child/UpgradeBtn")->Active());
    // Starts at 2 so that the upgrade can be seen to lower it by one at the end.
    DataManager::Instance().Local->Set(PlayerLocalData::Key::Chance_BarnCount, 2);
    upgrade->OnClickCrystal();
    // The second click must not buy twice. The single purchase must be followed by the upgrade
    // request without another click.
    upgrade->OnClickCrystal();
    EXPECT_FALSE(upgrade->Find("Child/Crystal")->Active());
    Play(1);
    EXPECT_EQ(sent, (Texts{"Orvo.BarnItemBuyNowReq {ItemList: [{ItemRef: 21101, Count: 2}], CostCrystal: " +
                               std::to_string(price) + "}",
                        "Orvo.BarnCapacityIncreaseReq {WareHouseRef: 304}"}));
    // Both the upgrade window and the lock on the barn must be gone once the upgrade is done.
    EXPECT_FALSE(upgrade || me->Stuff->IsLocked());
    auto celebration = screen->Find("ExpandComplete");
    EXPECT_TRUE(celebration->Active());
    // Removes a part that the celebration needs while it is running, to make it fail.
    DestroyNow(celebration->Find("Child/Text"));
    Play(1);
    EXPECT_FALSE(celebration && celebration->Active()) << "it has failed, and must not cover the screen for good";
    EXPECT_EQ(TakeErrors().size(), 1u);
    // The default of 0 differs from the expected 1, so a lost entry fails as well.
    EXPECT_EQ(DataManager::Instance().Local->Get(PlayerLocalData::Key::Chance_BarnCount, 0), 1);
}

TEST_F(StorageScreenTest, APurchaseWithTooFewCrystalsCanBeTriedAgain) {
    Sample::RespondTo<Orvo::BarnItemBuyNowReq>([](auto&) {
        auto ack = New<Orvo::BarnItemBuyNowAck>();
        ack->Result = Orvo::BarnResult::UnderflowCrystal;
        return ack;
    });
    Open(StorageWidget::TabIndexStuff);
    auto upgrade = OpenUpgrade();
    upgrade->OnClickCrystal();
    Play(0.5f);
    // Just the purchase was sent: a rejection must not lead to the upgrade request.
    EXPECT_EQ(sent.size(), 1u);
    // The crystal button, hidden during a purchase, must be back for another attempt.
    EXPECT_TRUE(upgrade->Find("Child/Crystal")->Active());
    UIManager::Instance().ChangeToBasicState();
    Play(0.6f);
    EXPECT_FALSE(screen || upgrade);
}

TEST_F(StorageScreenTest, AParcelTakesOnlyAFewItemsThatTheReceiverMayHave) {
    // The receiver has to be known before the screen opens, because their level decides which
    // goods can be put in the parcel.
    DataManager::Instance().Resident = New<ResidentData>();
    DataManager::Instance().Resident->Level = 1;
    Own(wheat, 30);
    Own(SampleThings::Carrot, 5);
    screen = widgets.Show<StorageWidget>([](auto storage) { storage->isPackageMode = true; });
    Play(0.6f);
    TapSlot(1);
    EXPECT_FALSE(screen->packageSlotData) << "carrots need a higher level";
    TapSlot(0);
    auto choice = screen->Find("Child/Package/Item");
    // Returns the chosen count together with the state of the Select button. It needs a filled
    // package slot, so goods that may be sent must have been tapped before.
    auto countAfter = [&](const char* button, int taps) {
        for (int i = 0; i < taps; ++i) Click(choice->Find(button));
        return std::pair(
            screen->packageSlotData->UsedCount, choice->Find("Select")->Get<TButtonEnabler>()->enableButton);
    };
    EXPECT_EQ(countAfter("Plus", 1), std::pair(3, true));
    // Four taps on Minus from 3 stop at 0 rather than go below it, and an empty parcel can't be
    // confirmed.
    EXPECT_EQ(countAfter("Minus", 4), std::pair(0, false));
    EXPECT_EQ(countAfter("Plus", 1), std::pair(1, true));
    Click(choice->Find("Select"));
    Play(0.5f);
    EXPECT_FALSE(screen);
}

TEST_F(StorageScreenTest, TheGaugeCountsOneStoreAfterTheOtherAndThenDisappears) {
    me->Seed->SetCapacity(50);
    me->Stuff->FxTotalCount = 80;
    // No animation belongs to these IDs. The test decides when each one ends by unassigning it.
    int64_t toSilo = queue.AssignFX(), toBarn = queue.AssignFX();
    auto gauge = StorageInfoWidget::FindOrShow();
    gauge->AddFX(/*isSeed=*/true, toSilo);
    // The gauge already on display takes the second store as well, which is why the barn's numbers
    // later appear in the same object.
    StorageInfoWidget::FindOrShow()->AddFX(/*isSeed=*/false, toBarn);
    // The gauge turns false once it is destroyed, which is reported as "gone".
    auto textAfter = [&](float seconds) {
        Run(seconds);
        return gauge ? TextOf(gauge->Find("Child/Gage/Rate")) : "gone";
    };
    // However long it takes, the gauge waits at the silo's old count while that ID is in progress.
    EXPECT_EQ(textAfter(2), "0/50");
    me->Seed->FxTotalCount = 10;
    queue.UnassignFX(toSilo);
    // About half a second after the release, the number is half way from 0 to 10.
    EXPECT_EQ(textAfter(0.52f), "5/50");
    // With the silo counted, the gauge moves on to the barn and stays there until the barn's ID
    // ends too.
    EXPECT_EQ(textAfter(2), "80/125");
    queue.UnassignFX(toBarn);
    // The final count remains readable for a moment: it is still there after 0.3 seconds and gone
    // after 0.7.
    EXPECT_EQ(textAfter(0.3f), "80/125");
    EXPECT_EQ(textAfter(0.4f), "gone");
}
}
