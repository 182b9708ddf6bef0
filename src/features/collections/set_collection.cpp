/*
 * Turns the rows of a collection table into sets, marks those whose reward is already collected,
 * and lists them on a screen. Each update builds the sets again from the tables and the player's
 * data, so only the sort switch lasts from one update to the next. A row remembers the id of the
 * set it shows and passes clicks to the screen above it, whose subclass sends the request.
 */
#include "features/collections/set_collection.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_touches.h"
#include "features/collections/collected_piece.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/hud_changes.h"
#include "ui/framework/items/t_item_view.h"

COMPONENT(SetCollectionWidget, PopupBaseType1, (), (OnClickSort))
COMPONENT(SetCollectionSlot, Component, (), (OnClickReward, OnClickPreview))

template<class R> static TItems PiecesOfSet(TItemType kind, const R& row) {
    TItems pieces;
    // A set has twelve columns, and 0 marks an unused one. A row with 7 and 9 in the first two and
    // zeros in the rest gives two pieces.
    for (int32_t piece : {row.Item1, row.Item2, row.Item3, row.Item4, row.Item5, row.Item6, row.Item7, row.Item8,
             row.Item9, row.Item10, row.Item11, row.Item12})
        if (piece != 0) pieces.push_back({kind, piece, 1});
    return pieces;
}

template<class R> static std::vector<CollectibleSet> SetsOfTable(TItemType kind, List<int32_t> rewarded) {
    std::vector<CollectibleSet> sets;
    for (auto [id, row] : Table<R>())
        sets.push_back({id, L10N(row)->ExtName, PiecesOfSet(kind, *row), row->RewardCrystal,
            /*isRewarded=*/std::ranges::count(rewarded, id) > 0});
    return sets;
}

std::vector<CollectibleSet> CollectibleSet::AllOf(TItemType kind) {
    auto& me = *DataManager::Instance().MyAvatar;
    // Every kind other than Equipment gets the furniture table.
    if (kind == TItemType::Equipment)
        return SetsOfTable<Blueprint::ClothCollection>(kind, OrEmpty(OrNew(me.ClothCollection)->RewardedList));
    return SetsOfTable<Blueprint::FurnitureCollection>(kind, OrEmpty(OrNew(me.FurnitureCollection)->RewardedList));
}

int CollectibleSet::ExistItemCount() const { return int(std::ranges::count_if(pieces, IsRecorded)); }

// ---- the screen

void SetCollectionWidget::UpdateList() {
    auto sets = CollectibleSet::AllOf(Kind());
    // Compares counts, not shares: a set at 4/12 comes before one at 3/3. The sort is stable, so
    // sets with equal counts keep the table's order.
    if (isSort) std::ranges::stable_sort(sets, std::greater(), &CollectibleSet::ExistItemCount);
    list->Fill(sets, [](Ptr<SceneObject> row, auto& set) { row->Get<SetCollectionSlot>()->UpdateData(set); });
    // The label names the order that the next tap brings, not the current one.
    labelSort->text = StringUtil::GetUIString(isSort ? "collection_default" : "collection_Sort");
}

void SetCollectionWidget::OnClickSort() {
    isSort = !isSort;
    UITouches->IgnoreSecondTap(labelSort->object->Parent());
    UpdateList();
    list->ScrollToStart();
}

void SetCollectionWidget::OnEndShrink() { HUDChanges->badges = true; }

// ---- a set

void SetCollectionSlot::UpdateData(const CollectibleSet& set) {
    setRef = set.id;
    title->text = set.name;
    // The views must hold the new set's items before the loop below asks each view for its item.
    pieces->SetItems(set.pieces);
    count->text = Format("{0}/{1}", set.ExistItemCount(), int(set.pieces.size()));
    for (auto& piece : pieces->Views()) piece->Get<CollectedPiece>()->Show(piece->Item());
    UpdateRewardBtn(set);
}

void SetCollectionSlot::UpdateRewardBtn(const CollectibleSet& set) {
    // A set without pieces counts as completed, because all_of is true for an empty range.
    bool isCompleted = std::ranges::all_of(set.pieces, IsRecorded);
    rewardComplete->SetActive(set.isRewarded);
    rewardOn->SetActive(!set.isRewarded && isCompleted);
    // Hides the parent, so that everything around the amount goes too. Exactly one of the three
    // reward states is visible at a time.
    rewardOff->object->Parent()->SetActive(!set.isRewarded && !isCompleted);
    rewardOn->Set(TItem::Crystals(set.rewardCrystal));
    rewardOff->Set(TItem::Crystals(set.rewardCrystal));
}

void SetCollectionSlot::OnClickReward() {
    auto screen = object->GetInParents<SetCollectionWidget>();
    // The lock belongs to this row, so a second tap sends nothing while the first request is still
    // running.
    if (!request->TryLock()) return;
    rewardOn->SetActive(false); // the reward can only be collected once
    // Refreshes the whole list, because the row may show another set by the time the server responds.
    screen->RequestReward(setRef)->Unlock(request)->Then(screen->object, [screen] { screen->UpdateList(); });
}
