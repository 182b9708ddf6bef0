/*
 * Registers samples that open each tooltip with fixed content, so that its look can be checked
 * without playing. Most of them show a slot of carrots as the target, open the widget through
 * SampleTooltip and then pass the content to UpdateView. Some read real table rows, and the gacha
 * sample adds rows to its table first.
 */
#include "core/locale/string_util.h"
#include "protocol/artifact.h"
#include "protocol/gacha.h"
#include "protocol/interior.h"
#include "protocol/mail.h"
#include "protocol/table.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/tooltips/guiding_tooltips.h"
#include "ui/framework/tooltips/info_tooltips.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/tooltips/tooltip_prop_action.h"
#include "ui/framework/tooltips/tooltip_reward_preview.h"
#include "ui/framework/tooltips/tooltip_storage_item.h"
#include "ui/framework/widget_manager.h"

// Callers use the result without a check, so the widget must be available when a sample runs.
template<class T> static Ptr<T> SampleTooltip() { return WidgetManager::Instance().Show<T>(); }

// Returns from the first pass of the loop, so it yields whichever row the table lists first, or 0
// if the table is empty.
template<class R> static int FirstRowID() {
    for (auto [id, row] : Table<R>()) return id;
    return 0;
}

// Gives the tooltips something to point at. The place moves the slot, for instance to test a
// tooltip near an edge.
static Ptr<SceneObject> SlotOfCarrots(Vec3 place = {}) {
    TItem carrots = SampleThings::GoodsOf(SampleThings::Carrot, 1234);
    SampleThings::SetOwnedCount(carrots);
    return SampleThings::ShowSlot(carrots, place);
}

static void ShowStorageTooltip(Vec3 place) {
    SampleTooltip<TooltipStorageItem>()->UpdateView(
        SampleThings::Carrot, SlotOfCarrots(place), StorageType::Stuff, /*isShowShortCut=*/true);
}

SAMPLE("Tooltip Storage Item") { ShowStorageTooltip({}); }

// So far out, the tooltip has no room for its usual place and must stay within the screen.
SAMPLE("Tooltip Storage Item: corner") { ShowStorageTooltip({580, 300, 0}); }

SAMPLE("Tooltip Prop Action") {
    constexpr int Bakery = 1012;
    SampleTooltip<TooltipPropAction>()->UpdateView(
        Bakery, SlotOfCarrots(), IdentifierType::Factory, /*isChangeMode=*/false);
}

// Change mode adds the exchange button, so this sample also covers a frame that takes touches.
SAMPLE("Tooltip Prop Action: decoration") {
    int decoration = FirstRowID<Blueprint::Artifact>();
    auto slot = SampleThings::ShowSlot({TItemType::Artifact, decoration, 1});
    SampleTooltip<TooltipPropAction>()->UpdateView(decoration, slot, IdentifierType::FieldDeco, /*isChangeMode=*/true);
}

// Money and tickets make four slots, the shortest row that is shifted to the left. The single
// crystal tests that money shows its count even if that is 1.
SAMPLE("Tooltip Reward Preview") {
    auto tickets = New<Orvo::RewardItem>();
    tickets->ItemRef = SampleThings::GachaTicket;
    tickets->Count = 2;
    auto tooltip = SampleTooltip<TooltipRewardPreview>();
    tooltip->Coin = 300;
    tooltip->Heart = 20;
    tooltip->Crystal = 1;
    tooltip->TicketReward = {tickets};
    tooltip->UpdateView(SlotOfCarrots());
}

SAMPLE("Tooltip Message") {
    // With a limit of 0 the message stays until its target moves or disappears.
    SampleTooltip<TooltipMessage>()->UpdateView("Coin", SlotOfCarrots(), /*autoCloseInSec=*/0);
}

SAMPLE("Tooltip Message: two lines") {
    // The second line starts empty and is filled by the handler, which returns the same 95 minutes
    // each time. This exercises the refresh loop without a real countdown.
    SampleTooltip<TooltipMessage>()->UpdateView("Mail_Hint", "", SlotOfCarrots(), /*autoCloseInSec=*/0,
        [] { return StringUtil::GetShortTimeSpanString(Minutes(95)); });
}

SAMPLE("Tooltip Chat") { SampleTooltip<TooltipChat>()->UpdateView(SlotOfCarrots(), /*avatarID=*/7); }

SAMPLE("Tooltip Collection") {
    std::string name = SampleThings::GoodsOf(SampleThings::Carrot, 1).Name();
    SampleTooltip<TooltipCollection>()->UpdateView(SlotOfCarrots(), name, /*isCollected=*/true);
}

SAMPLE("Tooltip Short Cut") {
    SampleTooltip<TooltipShortCut>()->UpdateView(
        "UI_Factory", SampleThings::Bread, StringUtil::GetUIString("FieldPointLock2"), SlotOfCarrots());
}

SAMPLE("Tooltip Action Button") {
    SampleTooltip<TooltipActionButton>()->UpdateView(SlotOfCarrots(), SampleThings::Carrot);
}

// Works for tooltips that take their target and limit as public fields instead of through
// UpdateView. Both are set right after the widget is shown.
template<class T> static void ShowLackTooltip() {
    auto tooltip = SampleTooltip<T>();
    tooltip->target = SlotOfCarrots({0, -200, 0});
    tooltip->limitPoint = 1500;
}

SAMPLE("Tooltip Point Lack") { ShowLackTooltip<TooltipFieldPointLack>(); }

SAMPLE("Tooltip Interior Lack") { ShowLackTooltip<TooltipInteriorPointLack>(); }

SAMPLE("Tooltip Furniture Item") {
    // No target is needed here: with its default timeOut of 1 the tooltip closes by time and
    // doesn't check for one.
    SampleTooltip<TooltipFurnitureItem>()->UpdateView(FirstRowID<Blueprint::Furniture>(), nullptr);
}

SAMPLE("Tooltip Outdoor Prop") {
    // The target stands in the town and not in the UI, unlike the slots in the other samples.
    SampleTooltip<TooltipOutdoorProp>()->UpdateView(
        FirstRowID<Blueprint::Artifact>(), SampleThings::SpawnTargetInTown(), IdentifierType::FieldDeco);
}

SAMPLE("Tooltip House") { SampleTooltip<TooltipHouse>()->UpdateView(/*beforePoint=*/290); }

SAMPLE("Tooltip Gacha") {
    constexpr int Turns = 10;
    // Assumes that the existing IDs run from 1 without gaps. A table with 7 rows gets 8, 9 and 10;
    // one with 10 or more stays as it is. The new rows remain in the shared table after the
    // sample.
    for (int turn = int(Table<Blueprint::GachaCost>().size()) + 1; turn <= Turns; ++turn) { // adds the missing rows
        auto cost = New<Blueprint::GachaCost>();
        cost->ID = turn;
        // Gives each turn a different price, from 0 tickets for turn 1 to 18 for turn 10.
        cost->TicketCount = 2 * (turn - 1);
        Table<Blueprint::GachaCost>().insert_or_assign(turn, cost);
    }
    // Comes last, so that the rows exist when the tooltip sets up its view.
    SampleTooltip<TooltipGacha>();
}
