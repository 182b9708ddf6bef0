/*
 * Opens tooltips of many kinds and checks their texts, their place on the screen and the moment
 * they close. The fixture adds a few records and one slot that serves as the target; tests either
 * press the slot, as a player would, or show a widget and call UpdateView on it directly. Told
 * then gathers the texts of the open tooltips, so an empty list means that none shows any text.
 * Since closing depends on time, the order and length of the Run calls are part of what is tested.
 */
#include "engine/object/component_type.h"
#include "engine/render/screen.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/gacha.h"
#include "protocol/interior.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "records.h"
#include "state/town/house_data.h"
#include "ui/block_test.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/tooltips/guiding_tooltips.h"
#include "ui/framework/tooltips/info_tooltips.h"
#include "ui/framework/tooltips/t_item_tooltip.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/tooltips/tooltip_prop_action.h"
#include "ui/framework/tooltips/tooltip_reward_preview.h"
#include "ui/framework/tooltips/tooltip_storage_item.h"

namespace {
// Stands in for a chat line and counts how often the tooltip's action reaches it.
struct ChatLineWitness : Component {
    int visits = 0;
    void VisitTown() { ++visits; }
};
}

// VisitTown is listed here so that it can be called on the component through its registration,
// without the caller knowing this type.
COMPONENT(ChatLineWitness, Component, (), (VisitTown))

namespace {
class TooltipTest : public BlockTest {
protected:
    static constexpr int Scarecrow = 991, Sofa = 992, Heater = 993, Frame = 994;
    const TItem carrots = SampleThings::GoodsOf(SampleThings::Carrot, 1234);
    Ptr<SceneObject> slot = Place("Slot +ItemSlot");

    TooltipTest() {
        // The level lies between the limits of the two lamps: the sofa needs 6 and shows it, while
        // the heater needs 5 and shows no limit.
        me->Level = 5;
        AddRow<Blueprint::Artifact>(Scarecrow, "'Exterior':'Log Fence','Area':{'X':3.5,'Y':2},'FieldPoint':-1500");
        AddRow<Blueprint::L10N::Artifact>(Scarecrow, "'ExtName':'Scarecrow','Desc':'Spooky'");
        AddRow<Blueprint::Furniture>(Sofa, "'Name':'Lamp','InteriorPoint':5,'LevLimit':6");
        AddRow<Blueprint::L10N::Furniture>(Sofa, "'ExtName':'Sofa'");
        AddRow<Blueprint::Furniture>(Heater, "'Name':'Lamp','InteriorPoint':5,'CostInteriorPoint':3,'LevLimit':5");
        AddRow<Blueprint::L10N::HeadImageFrame>(Frame, "'Desc':'Golden'");
    }

    // Returns the text of each open tooltip.
    Texts Told() {
        Texts texts;
        // Widgets that aren't tooltips are skipped, and the texts of several tooltips follow one
        // another in the order of the widgets.
        for (auto& widget : widgets.ToEnumerable())
            if (widget->Get<Tooltip>()) std::ranges::copy(TextsOn(widget), std::back_inserter(texts));
        return texts;
    }
    // Leaves the finger down, so that the tooltip can be examined; the caller has to call Release.
    void Hold(TItem item) {
        slot->Get<TItemView>()->SetItem(item);
        Press(PointOf(slot));
        Run(3); // a slow reader
    }
    void ShowCarrots() {
        widgets.Show<TooltipStorageItem>()->UpdateView(carrots.itemRef, slot, StorageType::Crop, false);
    }
};

TEST_F(TooltipTest, APressedSlotDescribesItsItemUntilItIsReleased) {
    SampleThings::SetOwnedCount(carrots);
    // Some texts differ from the raw rows. The area 3.5 by 2 is given in whole squares as 3X2, the
    // points -1500 are split into a sign and "1,500", and the heater shows the 3 points it takes
    // instead of the 5 in its other field. It has no localized row, so no name appears. Experience
    // and an unknown item give no text at all.
    const std::pair<TItem, Texts> cases[] = {
        {carrots, {"Carrot", "Crunchy, straight from the earth.", "You have", "1,234"}},
        {{TItemType::Furniture, Sofa, 1}, {"Sofa", "+5", "You have", "0", "Lv. 6"}},
        {{TItemType::Furniture, Heater, 1}, {"Takes", "+3", "You have", "0"}},
        {{TItemType::Artifact, Scarecrow, 1}, {"Scarecrow", "Spooky", "Squares", "3X2", "-", "1,500"}},
        {{TItemType::HeadImageFrame, Frame, 1}, {"Golden"}},
        {TItem::Coins(5), {"Coins"}},
        {{TItemType::Exp, 0, 5}, {}},
        {{TItemType::Stuff, /*no such row*/ 7, 1}, {}},
    };
    for (auto& [item, texts] : cases) {
        Hold(item);
        EXPECT_EQ(Told(), texts) << Name(item.type);
        Release();
        EXPECT_EQ(Told(), Texts()) << Name(item.type);
    }
}

TEST_F(TooltipTest, ATooltipWithAShortcutStaysForAWhileAfterThePress) {
    slot->Get<TItemTooltip>()->isShowShortCut = true;
    Hold(carrots);
    Release();
    Run(1);
    // The tooltip is shown again while it is still open. It must last at least 1.6 seconds from
    // here, which is 2.6 after the release, and be gone 0.4 seconds later.
    ShowCarrots();
    Run(1.6f);
    EXPECT_EQ(Told().at(0), "Carrot");
    Run(0.4f);
    EXPECT_FALSE(widgets.Find(TooltipStorageItem::Id));
}

TEST_F(TooltipTest, ATooltipWithADelayIgnoresTaps) {
    auto cell = Place("Cell 0,-200 +BareSlot @TItemTooltip delay=0.4");
    cell->Get<TItemTooltip>()->SetItem(TItemType::Coin, 0);
    Tap(cell);
    // Waits well beyond the delay of 0.4 seconds, so that a tooltip which a tap merely postponed
    // would be noticed. The press further down lasts 0.6 seconds and does open it.
    Run(1);
    EXPECT_EQ(Told(), Texts());
    Press(PointOf(cell));
    Run(0.6f);
    EXPECT_EQ(Told(), Texts{"Coins"});
    Release();
}

TEST_F(TooltipTest, ATooltipClosesWhenItsTargetMovesOrIsDeleted) {
    ShowCarrots();
    // A move before the first frame is tolerated, as a layout may still be settling. Once the
    // tooltip has been open for a while, a move by a single unit closes it.
    slot->position.x += 10;
    Run(0.3f);
    auto tooltip = widgets.Find(TooltipStorageItem::Id);
    ASSERT_TRUE(tooltip);
    Vec2 ground = widgets.GetUIRoot()->ToScreen(tooltip->Find("Child/frame")->WorldPosition());
    EXPECT_FALSE(UITouches->At(ground)) << "what it covers can still be tapped";
    slot->position.x += 1;
    RunFrames(1);
    EXPECT_FALSE(widgets.Find(TooltipStorageItem::Id));

    // Zero turns off closing by time, so the tooltip is still there after 5 seconds and only the
    // loss of its target ends it.
    widgets.Show<TooltipMessage>()->UpdateView("Coin", slot, /*autoCloseInSec=*/0);
    Run(5);
    EXPECT_EQ(Told(), Texts{"Coins"});
    DestroyNow(slot);
    RunFrames(1);
    EXPECT_EQ(Told(), Texts());
}

TEST_F(TooltipTest, EachTooltipStaysOnTheScreenAtEveryEdgeAndCorner) {
    struct Kind {
        const char* frame;
        bool keepsClear; // doesn't cover its target
        Fn<Ptr<WidgetBase>()> show;
    };
    // Fills any kind of tooltip and returns it as the common base, so that widgets with different
    // UpdateView parameters fit into one table.
    auto shown = [&]<class T>(Ptr<T> tooltip, auto... data) {
        tooltip->UpdateView(data...);
        return Ptr<WidgetBase>(tooltip);
    };
    const Kind kinds[] = {
        {"Child/frame", true,
            [&] { return shown(widgets.Show<TooltipStorageItem>(), Sofa, slot, StorageType::Furniture, false); }},
        {"Child/frame", true,
            [&] { return shown(widgets.Show<TooltipPropAction>(), Scarecrow, slot, IdentifierType::FieldDeco, true); }},
        {"Child/Frame", true, [&] { return shown(widgets.Show<TooltipMessage>(), "Mail_Hint", slot, 0.f); }},
        {"Child/Frame", true, [&] { return shown(widgets.Show<TooltipChat>(), slot, 7); }},
        {"Child/Frame", true, [&] { return shown(widgets.Show<TooltipCollection>(), slot, "Straw hat", true); }},
        {"Child/Frame", false, [&] { return shown(widgets.Show<TooltipShortCut>(), "", 0, "Bread", slot); }},
        {"Child/Frame", false, [&] { return shown(widgets.Show<TooltipActionButton>(), slot, carrots.itemRef); }},
        {"Child/Frame", false,
            [&] { return shown(widgets.Show<TooltipRewardPreview>([](auto tip) { tip->Coin = 5; }), slot); }},
    };
    // The three sizes have different proportions, 16:9, 20:9 and 4:3, so that the usable width and
    // height both vary.
    for (auto [width, height] : {std::pair(1280, 720), {2400, 1080}, {1024, 768}}) {
        Screen->width = width;
        Screen->height = height;
        // These are read after the screen has been resized, because they depend on its
        // proportions.
        Vec2 half{GUIUtil::GetUIScreenHalfWidth(), GUIUtil::GetUIScreenHalfHeight()};
        for (auto& kind : kinds)
            for (int side = 0; side < 9; ++side) {
                // Goes through a grid of 3 by 3 places: side 5 gives column 5 % 3 - 1 = 1 and row
                // 5 / 3 - 1 = 0, the middle of the right edge. The margin of 55 is half the slot's
                // extent as assumed below, so the slot itself stays on the screen.
                slot->position = {float(side % 3 - 1) * (half.x - 55), float(side / 3 - 1) * (half.y - 55), 0};
                auto tooltip = kind.show();
                RunFrames(3);
                SCOPED_TRACE(tooltip->ID + " at side " + std::to_string(side) + " of " + std::to_string(width));
                auto frame = tooltip->Find(kind.frame);
                Vec2 middle = PointOf(frame), apart = middle - PointOf(slot);
                Vec3 reach = frame->Get<Element>()->size / 2;
                EXPECT_LE(std::abs(middle.x) + reach.x, half.x);
                EXPECT_LE(std::abs(middle.y) + reach.y, half.y);
                // Two boxes are apart if their centres differ by more than the sum of their half
                // sizes on at least one axis, so a gap on either axis is enough.
                EXPECT_TRUE(!kind.keepsClear || std::abs(apart.x) > reach.x + 55 || std::abs(apart.y) > reach.y + 55);
                tooltip->Hide();
            }
    }
}

TEST_F(TooltipTest, TheFrameFitsTheTextWhenItChanges) {
    int calls = 0;
    auto tooltip = widgets.Show<TooltipMessage>();
    tooltip->UpdateView("Coin", slot, /*autoCloseInSec=*/0);
    Run(0.3f);
    auto frame = tooltip->Find("Child/Frame")->Get<Element>();
    float oneLine = frame->size.y;
    // This refills the tooltip that is already open, which is why the frame taken above can still
    // be measured. The function supplies the second text and is called again every second: "1" at
    // first, "2" after 1.3 seconds. The tooltip closes after 2 seconds in total.
    widgets.Show<TooltipMessage>()->UpdateView("Heart", "", slot, 2, [&] { return std::to_string(++calls); });
    Run(1.3f);
    EXPECT_EQ(Told(), (Texts{"Hearts", "2"}));
    EXPECT_GT(frame->size.y, oneLine + 20);
    Run(1);
    EXPECT_EQ(Told(), Texts());
}

TEST_F(TooltipTest, AnExchangeIsRequestedOnceWithTheFirstMatchingOffer) {
    // The first row is for another item, and the other two both match the scarecrow, so the
    // request has to name row 2.
    AddRow<Blueprint::ThemeShopExchange>(1, "'ItemID':5");
    AddRow<Blueprint::ThemeShopExchange>(2, "'ItemID':991");
    AddRow<Blueprint::ThemeShopExchange>(3, "'ItemID':991");
    for (int opened = 0; opened < 2; ++opened) { // the slot offers the exchange until the response arrives
        auto tooltip = widgets.Show<TooltipPropAction>();
        tooltip->UpdateView(Scarecrow, slot, IdentifierType::FieldDeco, /*isChangeMode=*/true);
        RunFrames(1, 0.02f);
        Click(tooltip->Find("Child/layout/exchange"));
        // Two clicks in each of two openings make four attempts, yet a single request may be sent
        // before the response arrives.
        Click(tooltip->Find("Child/layout/exchange"));
        Run(0.3f);
    }
    DeliverResponses();
    EXPECT_EQ(sent, Texts{"Orvo.ThemeShopExchangeReq {ThemeShopExchangeRef: 2}"});
    EXPECT_EQ(Told(), Texts());
}

TEST_F(TooltipTest, TheActionsOfAChatLineApplyToItAndCloseByThemselves) {
    auto line = slot->Add<ChatLineWitness>();
    auto tooltip = widgets.Show<TooltipChat>();
    tooltip->UpdateView(slot, /*avatarID=*/7);
    Run(0.3f);
    EXPECT_EQ(Told(), (Texts{"Profile", "Visit", "Report"})) << "there is no translation service";
    Tap(tooltip->Find("Child/Visit"));
    EXPECT_EQ(line->visits, 1);
    EXPECT_EQ(Told(), Texts());
    // This time nothing is tapped, so the tooltip has to close by itself within 2 seconds.
    widgets.Show<TooltipChat>()->UpdateView(slot, /*avatarID=*/7);
    Run(2);
    EXPECT_EQ(Told(), Texts());
}

TEST_F(TooltipTest, APreviewShowsMoneyFirstAndEvenASingleCoin) {
    auto tooltip = widgets.Show<TooltipRewardPreview>();
    tooltip->Coin = 1;
    tooltip->Heart = 300;
    // A negative amount is left out like a missing one. The expected texts are the 300 hearts, the
    // single coin and the 4 of the second item; the first item has a count of 1 and gets no
    // number.
    tooltip->Crystal = -2;
    tooltip->StuffReward = MakeRecords<Orvo::RewardItem>({"'ItemRef':20101,'Count':1", "'ItemRef':20102,'Count':4"});
    tooltip->UpdateView(slot);
    Run(0.3f);
    EXPECT_EQ(Told(), (Texts{"300", "1", "4"}));
    EXPECT_EQ(tooltip->Find("Child/Frame")->Get<Element>()->size.x, 500);
    // The tail has to point at the target even if the frame is shifted sideways.
    EXPECT_EQ(PointOf(tooltip->Find("Child/Frame/Tail")).x, PointOf(slot).x);
}

TEST_F(TooltipTest, AChooserShowsTheTimeOnlyForSeeds) {
    SampleThings::SetOwnedCount(carrots);
    widgets.Show<TooltipActionButton>()->UpdateView(slot, SampleThings::Carrot);
    Run(0.3f);
    EXPECT_EQ(Told(), (Texts{"Carrot", "Grows in", "3m", "You have", "x1234"}));
    // The open tooltip is filled a second time, so the growing time of the carrot has to disappear
    // and not just stay unset.
    widgets.Show<TooltipActionButton>()->UpdateView(slot, SampleThings::Plank);
    Run(0.3f);
    EXPECT_EQ(Told(), (Texts{"Plank", "You have", "x0"}));
}

TEST_F(TooltipTest, TooltipsOfPlacedThingsCloseOneSecondAfterTheyHaveOpened) {
    widgets.Show<TooltipFurnitureItem>()->UpdateView(Sofa, nullptr);
    widgets.Show<TooltipOutdoorProp>()->UpdateView(
        Scarecrow, SampleThings::SpawnTargetInTown(), IdentifierType::FieldDeco);
    Run(1);
    EXPECT_EQ(Told(), (Texts{"Sofa", "5", "Scarecrow", "1,500"}));
    // At 1 second both tooltips are still open, one with a target and one without; 1.4 seconds
    // after opening they have to be gone.
    Run(0.4f);
    EXPECT_EQ(Told(), Texts());
}

TEST_F(TooltipTest, ThePointsOfADecorationAtTheLowerEdgeStayOnTheScreen) {
    auto decoration = SampleThings::SpawnTargetInTown();
    // Puts the decoration low enough that points placed relative to it could fall below the
    // screen.
    decoration->position.y = -20;
    auto tooltip = widgets.Show<TooltipOutdoorProp>();
    tooltip->UpdateView(Scarecrow, decoration, IdentifierType::FieldDeco);
    Run(0.3f);
    EXPECT_GE(GUIUtil::GetBoundsOnScreen(tooltip->Find("Child/SubFrame")).min.y, -GUIUtil::GetUIScreenHalfHeight());
}

TEST_F(TooltipTest, TheHousesPointsRiseFasterThanTheyFallAndStayForAMoment) {
    auto house = DataManager::Instance().MyHouse = New<HouseData>();
    house->InteriorPoint = 400;
    // Both runs cover the same 250 points, from 150 up to 400 and from 650 down to 400, so the
    // difference in time is due to the direction alone.
    for (auto [before, seconds] : {std::pair(150, 0.7f), {650, 2.3f}}) {
        widgets.Show<TooltipHouse>()->UpdateView(before);
        RunFrames(20, 0.01f);
        float counted = 0;
        // Adds up simulated time in steps of 0.01 seconds, not counting the 0.2 seconds run above.
        // The limit of 5 ends the loop if the number never arrives, and the comparison below then
        // fails.
        for (; Told() != Texts{"400"} && counted < 5; counted += 0.01f) RunFrames(1, 0.01f);
        EXPECT_NEAR(counted, seconds, 0.15f);
        // Counted from the moment the final number appears, the tooltip stays for at least 0.4
        // seconds and is gone after 0.6.
        Run(0.4f);
        EXPECT_EQ(Told(), Texts{"400"});
        Run(0.2f);
        EXPECT_EQ(Told(), Texts());
    }
}

TEST_F(TooltipTest, TheGachaTooltipListsAllPricesUntilATouchBesideIt) {
    // Starts with an empty table, so that only the two turns added here are listed. The first has
    // no ticket count and therefore shows no price.
    SetTable(New<Map<int32_t, Ref<Blueprint::GachaCost>>>());
    AddRow<Blueprint::GachaCost>(1);
    AddRow<Blueprint::GachaCost>(2, "'TicketCount':3");
    widgets.Show<TooltipGacha>();
    Run(0.5f);
    EXPECT_EQ(Told(), (Texts{"What each turn costs", "Turn 1", "Turn 2", "3"}));
    Tap(Vec2{600, 0});
    EXPECT_EQ(Told(), Texts());
}

TEST_F(TooltipTest, TooltipsInsideAScreenAreHiddenInsteadOfDeleted) {
    auto screen = Place("Screen\n  Row 40,-90\n  Show +ShowMeTip\n  Guild +GuildRaceTip");
    auto showMe = screen->GetInChildren<TooltipShowMe>();
    int led = 0;
    showMe->UpdateView("Sofa", screen->Find("Row"), [&] { ++led; });
    screen->Find("Guild")->SetActive(true);
    screen->GetInChildren<TooltipGuildRaceItem>()->UpdateView(7, "Bees", screen->Find("Row"));
    Run(0.3f);
    EXPECT_EQ(TextsOn(screen), (Texts{"Sofa", "Show me", "Bees"}));
    // The tooltip takes only the height of its row: the row is at 40,-90, but the background stays
    // at x = 0.
    EXPECT_EQ(PointOf(screen->Find("Guild/BG")), (Vec2{0, -90}));
    Tap(showMe->buttonShowMe);
    Run(1.6f);
    // The callback has to run exactly once for the tap, and both tooltips have to vanish from the
    // screen by now.
    EXPECT_EQ(led, 1);
    EXPECT_EQ(TextsOn(screen), Texts());
}
}
