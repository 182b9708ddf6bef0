#include "features/collections/furniture_category_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/main_hud/main_hud_widget.h"
#include "foundation/text/format.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "requests/town/interior_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"
#include <algorithm>

COMPONENT(FurnitureCategoryWidget, PopupBaseType1, (), (OnClickSort))
COMPONENT(FurnitureCategorySlot, Component, (), (OnClickReward))
COMPONENT(FurnitureCategoryItemSlot, Component, (), (ShowTooltip, HideTooltip))

static TItems PiecesOfSet(const Blueprint::FurnitureCollection& set) {
    TItems pieces;
    for (int32_t piece : {set.Item1, set.Item2, set.Item3, set.Item4, set.Item5, set.Item6, set.Item7, set.Item8,
             set.Item9, set.Item10, set.Item11, set.Item12})
        if (piece != 0) pieces.push_back({TItemType::Furniture, piece, 1});
    return pieces;
}

static bool WasFurnitureOwned(TItem piece) {
    auto owned = OrEmpty(OrNew(DataManager::Instance().MyAvatar->FurnitureRecord)->FurnitureList);
    return std::ranges::count(owned, piece.itemRef) > 0;
}

static int OwnedOfSet(Ref<Blueprint::FurnitureCollection> set) {
    return int(std::ranges::count_if(PiecesOfSet(*set), WasFurnitureOwned));
}

// ---- the screen

void FurnitureCategoryWidget::UpdateList() {
    std::vector<Ref<Blueprint::FurnitureCollection>> sets;
    for (auto [id, set] : Table<Blueprint::FurnitureCollection>()) sets.push_back(set);
    if (isSort) std::ranges::stable_sort(sets, std::greater(), OwnedOfSet);
    list->Fill(sets, [](Ptr<SceneObject> row, auto& set) { row->Get<FurnitureCategorySlot>()->UpdateData(set); });
    labelSort->text = StringUtil::GetUIString(isSort ? "collection_default" : "collection_Sort");
}

void FurnitureCategoryWidget::OnClickSort() {
    isSort = !isSort;
    UpdateList();
    list->ScrollToStart();
}

void FurnitureCategoryWidget::OnEndShrink() {
    WidgetManager::Instance().TryWith<MainHUDWidget>([](auto hud) { hud->SetDirtyNewIcon(); });
}

// ---- a set

void FurnitureCategorySlot::UpdateData(Ref<Blueprint::FurnitureCollection> collection) {
    data = collection;
    title->text = L10N(data)->ExtName;
    pieces->SetItems(PiecesOfSet(*data));
    count->text = Format("{0}/{1}", OwnedOfSet(data), int(pieces->items.size()));
    for (auto& piece : pieces->Views()) {
        bool isOwned = WasFurnitureOwned(piece->Item());
        piece->uiTexture->gray = isOwned ? 0 : 1;
        piece->uiTexture->color = Color::Of(isOwned ? 0xFFFFFF : 0xA0A0A0);
    }
    UpdateRewardBtn();
}

void FurnitureCategorySlot::UpdateRewardBtn() {
    auto rewarded = OrEmpty(OrNew(DataManager::Instance().MyAvatar->FurnitureCollection)->RewardedList);
    bool isRewarded = std::ranges::count(rewarded, data->ID) > 0;
    bool isCompleted = std::ranges::all_of(pieces->items, WasFurnitureOwned);
    rewardComplete->SetActive(isRewarded);
    rewardOn->SetActive(!isRewarded && isCompleted);
    rewardOff->object->Parent()->SetActive(!isRewarded && !isCompleted);
    rewardOn->Set(TItem::Crystals(data->RewardCrystal));
    rewardOff->Set(TItem::Crystals(data->RewardCrystal));
}

void FurnitureCategorySlot::OnClickReward() {
    // The row may show another set by then.
    auto screen = object->GetInParents<FurnitureCategoryWidget>();
    NetworkHelper::SendFurnitureCollectionReward(
        data->ID, GOAction<>::New(screen->object)->OnLive([screen] { screen->UpdateList(); }));
}

// ---- a piece

void FurnitureCategoryItemSlot::ShowTooltip() {
    TItem piece = Get<TItemView>()->Item();
    WidgetManager::Instance().Show<TooltipCollection>()->UpdateView(object, piece.Name(), WasFurnitureOwned(piece));
}

void FurnitureCategoryItemSlot::HideTooltip() { WidgetManager::Instance().Hide(TooltipCollection::Id); }
