#include "features/collections/set_collection.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/collections/collected_piece.h"
#include "features/main_hud/main_hud_widget.h"
#include "foundation/text/format.h"
#include "ui/framework/items/t_item_view.h"

COMPONENT(SetCollectionWidget, PopupBaseType1, (), (OnClickSort))
COMPONENT(SetCollectionSlot, Component, (), (OnClickReward, OnClickPreview))

int CollectedSet::ExistItemCount() const { return int(std::ranges::count_if(pieces, IsRecorded)); }

// ---- the screen

void SetCollectionWidget::UpdateList() {
    auto sets = Sets();
    if (isSort) std::ranges::stable_sort(sets, std::greater(), &CollectedSet::ExistItemCount);
    list->Fill(sets, [](Ptr<SceneObject> row, auto& set) { row->Get<SetCollectionSlot>()->UpdateData(set); });
    labelSort->text = StringUtil::GetUIString(isSort ? "collection_default" : "collection_Sort");
}

void SetCollectionWidget::OnClickSort() {
    isSort = !isSort;
    UpdateList();
    list->ScrollToStart();
}

void SetCollectionWidget::OnEndShrink() { MainHUDWidget::SetDirtyNewIcon(); }

// ---- a set

void SetCollectionSlot::UpdateData(const CollectedSet& set) {
    setRef = set.id;
    title->text = set.name;
    pieces->SetItems(set.pieces);
    count->text = Format("{0}/{1}", set.ExistItemCount(), int(set.pieces.size()));
    for (auto& piece : pieces->Views()) piece->Get<CollectedPiece>()->Show(piece->Item());
    UpdateRewardBtn(set);
}

void SetCollectionSlot::UpdateRewardBtn(const CollectedSet& set) {
    bool isCompleted = std::ranges::all_of(set.pieces, IsRecorded);
    rewardComplete->SetActive(set.isRewarded);
    rewardOn->SetActive(!set.isRewarded && isCompleted);
    rewardOff->object->Parent()->SetActive(!set.isRewarded && !isCompleted);
    rewardOn->Set(TItem::Crystals(set.rewardCrystal));
    rewardOff->Set(TItem::Crystals(set.rewardCrystal));
}

void SetCollectionSlot::OnClickReward() {
    // The row may show another set by then.
    auto screen = object->GetInParents<SetCollectionWidget>();
    screen->SendReward(setRef, GOAction<>::New(screen->object)->OnLive([screen] { screen->UpdateList(); }));
}
