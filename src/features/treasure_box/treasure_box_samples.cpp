/*
 * Samples for the treasure box: the offer of a free or a golden box, the list of odds, and the
 * opening animation. The offers share one function that builds a box from the table.
 */
#include "features/treasure_box/treasure_box.h"
#include "features/treasure_box/treasure_box_widget.h"
#include "protocol/gacha.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/changes/asset_args.h"
#include "state/data_manager.h"
#include "state/town/field_object_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

// Gives the player 20 crystals before the screen opens. If several rows have the type, the last
// one in the table is used, because the loop doesn't stop at a match.
static void OfferBox(Blueprint::TreasureBoxType type) {
    SampleThings::SetOwnedCount(TItem::Crystals(20));
    auto box = New<Orvo::TreasureBox>();
    for (auto [id, row] : Table<Blueprint::TreasureBox>())
        if (row->Type == type) box->TreasureBoxRef = id;
    auto data = New<TreasureBoxData>(box, /*slotID=*/0);
    UIManager::Instance().ChangeToGUIView<TreasureBoxWidget>(
        GUIViewOption::Default, [data](auto screen) { screen->SetTreasureBoxInfo(data); });
}

SAMPLE("TreasureBox Widget") { OfferBox(Blueprint::TreasureBoxType::Free); }
SAMPLE("TreasureBox Widget: golden") { OfferBox(Blueprint::TreasureBoxType::Crystal); }

SAMPLE("TreasureProbabilityWidget") {
    DataManager::Instance().MyAvatar->Level = 12;
    WidgetManager::Instance().Show<TreasureProbabilityWidget>(
        [](auto odds) { odds->treasureBoxType = Blueprint::TreasureBoxType::Free; });
}

SAMPLE("TreasureBox") {
    // Null rewards are allowed: AcquireRewards skips them, so only the animation plays. The row
    // still matters, since it supplies the picture.
    WidgetManager::Instance().Spawn(TreasureBox::Id)->Get<TreasureBox>()->SetRewards(nullptr, /*treasureBoxRef=*/1);
}
