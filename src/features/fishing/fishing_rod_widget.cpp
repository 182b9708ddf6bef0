/*
 * Fills a popup with drag buttons for fishing floats, one page at a time. OnUpdateView rebuilds
 * the whole page from FloatsToShow: it counts the pages, replaces the buttons and fits the
 * background and the arrows to the result. Both arrow handlers go through TurnTo, which changes
 * the page and runs the same rebuild.
 */
#include "features/fishing/fishing_rod_widget.h"
#include "actions/games/water_action_fishing_float_throw_drag.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "protocol/factory.h"
#include "protocol/fish.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/storage_item_choose_button.h"

COMPONENT(FishingRodWidget, PopupBaseType0, (), (OnNextPage, OnPrevPage))

std::vector<Ref<Blueprint::Stuff>> FishingRodWidget::FloatsToShow() {
    std::vector<Ref<Blueprint::Stuff>> offered, locked;
    for (auto [id, row] : Table<Blueprint::FishingFloat>()) {
        auto stuff = Row<Blueprint::Stuff>(id);
        (stuff->LevLimit > DataManager::Instance().MyAvatar->Level ? locked : offered).push_back(stuff);
    }
    // After the sort the front has the lowest locked level, so the loop adds that level's floats
    // and no higher ones. At level 11, limits of 5, 10, 20, 15 and 15 give 5, 10, 15, 15, which
    // the reversal turns into 15, 15, 10, 5. The allowed floats aren't sorted here but keep the
    // table's order.
    std::ranges::stable_sort(locked, {}, [](auto& stuff) { return stuff->LevLimit; });
    for (auto& stuff : locked)
        if (stuff->LevLimit == locked.front()->LevLimit) offered.push_back(stuff);
    std::ranges::reverse(offered);
    return offered;
}

void FishingRodWidget::OnUpdateView() {
    constexpr float slotWidth = 150;
    constexpr int fewestSlots = 3;
    auto floats = FloatsToShow();
    int count = int(floats.size());
    // Rounds up: 7 floats at 6 per page give (7 + 5) / 6 = 2 pages. Without floats there is still
    // one page.
    totalPage = std::max((count + MaxSlotPerPage - 1) / MaxSlotPerPage, 1);
    ReleaseButtons();
    for (int i = currentPage * MaxSlotPerPage; i < std::min(count, (currentPage + 1) * MaxSlotPerPage); ++i)
        AddButton(floats[size_t(i)]);
    buttons->Reposition();

    // Uses the count of all floats, so a last page with few buttons stays as wide as the others: 2
    // floats give 450, 8 give 900.
    background->size.x = slotWidth * float(std::clamp(count, fewestSlots, MaxSlotPerPage));
    next->SetActive(currentPage < totalPage - 1);
    next->position.x = background->size.x / 2;
    previous->SetActive(currentPage > 0);
    previous->position.x = -background->size.x / 2;
}

// The loop relies on DestroyNow taking the child out of the list at once; with a delayed removal
// it would never end.
void FishingRodWidget::ReleaseButtons() {
    while (!buttons->object->Children().empty()) DestroyNow(buttons->object->Children().back());
}

// Adds the button of a float. If the player drags one that they don't have, it is offered for crystals.
void FishingRodWidget::AddButton(Ref<Blueprint::Stuff> stuffRef) {
    auto made = Instantiate(WidgetManager::Instance().GetTemplate(StorageItemChooseButton::Id), buttons->object);
    made->name = std::to_string(stuffRef->ID);
    auto button = made->Get<StorageItemChooseButton>();
    button->action = New<WaterActionFishingFloatThrowDrag>(InputTarget::Of(Get<TFollowObject>()->Target), stuffRef->ID);
    button->SetupStuffItem(stuffRef);
}

// Keeps currentPage within 0 to totalPage - 1, which the slot loop in OnUpdateView needs for its
// start index.
void FishingRodWidget::TurnTo(int page) {
    if (!IsExpanded() || page < 0 || page >= totalPage) return;
    currentPage = page;
    OnUpdateView();
}

void FishingRodWidget::OnNavigateBack() { UIManager::Instance().DeselectObject(); }

void FishingRodWidget::OnDestroy() {
    PopupBaseType0::OnDestroy();
    WidgetManager::Instance().Hide(ArrowWidget::OnWidget);
}
