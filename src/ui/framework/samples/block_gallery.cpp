/*
 * Fills a popup of four tabbed pages with sample content. OnSetupView fills the items and motion
 * pages once, while the order list is refilled on each filter change and the words page each time
 * its tab is shown. Orders come from the caller through `orders`, and GalleryOrderRow turns each
 * of them into a row. The paths and components looked up here must exist in the popup's template.
 */
#include "ui/framework/samples/block_gallery.h"
#include "core/game/server_clock.h"
#include "core/locale/locale.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/settings/flag_slot.h"
#include "protocol/avatar.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/need_view.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/lists/t_page_organizer.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/previews/model_preview.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/tooltips/guiding_tooltips.h"
#include "ui/framework/tooltips/text_tooltips.h"

COMPONENT(GalleryOrderRow, Component)
COMPONENT(BlockGallery, PopupBaseType1, (), (OnTabChanged, OnFilterChanged))

static Ref<Orvo::AvatarHead> GalleryHead(int picture, int frame) {
    auto head = New<Orvo::AvatarHead>();
    head->HeadImageId = picture;
    head->HeadImageFrameId = frame;
    return head;
}

void GalleryOrderRow::Show(const Order& order) {
    constexpr int Heads = 6;
    // The picture follows the row's place and repeats after six rows: index 7 gets picture 1.
    customer->SetHead(/*avatarID=*/1, GalleryHead(int(object->SiblingIndex()) % Heads, /*frame=*/0));
    needs->SetItems(order.needs);
    rewards->SetItems(order.rewards);
    timer->StartTimer(order.endsAt);
    // An order without needs counts as ready, because all_of is true for an empty list.
    bool isReady = std::ranges::all_of(order.needs, &TItem::PlayerHasEnough);
    using enum StateMarks::State;
    // Done comes first, so a finished order never shows as ready, even if the player still has the
    // goods.
    state->Set(order.isDone ? Done : isReady ? Ready : Plain);
}

// Set `firstPage` and `orders` before this runs: the page to open and the badge count are taken
// from them here and not updated later.
void BlockGallery::OnSetupView() {
    UseBackscreen();
    // The options must keep the order of the Filter enum in OnFilterChanged, which compares their
    // index.
    filter->SetOptions({StringUtil::GetUIString("Gallery_All"), StringUtil::GetUIString("Gallery_Open"),
        StringUtil::GetUIString("Gallery_None")});
    OnFilterChanged();
    FillItems();
    FillMotion();
    tabs->Select(firstPage);
    // Counts finished orders too, whatever the filter shows.
    tabs->SetBadge(Orders, int(orders.size()));
    // Called directly, so that the right page is visible without relying on Select to report a
    // change.
    OnTabChanged();
}

void BlockGallery::OnTabChanged() {
    itemsPage->SetActive(tabs->Current() == Items);
    ordersPage->SetActive(tabs->Current() == Orders);
    motionPage->SetActive(tabs->Current() == Motion);
    wordsPage->SetActive(tabs->Current() == Words);
    if (tabs->Current() == Words) FillWords(); // shows its tooltips again, because they may have closed
}

void BlockGallery::OnFilterChanged() {
    enum Filter { All, Open, None };
    // Filters a copy, because `orders` must stay complete for the next choice. With four orders,
    // one of them done, Open leaves three and None leaves an empty list.
    auto shown = orders;
    std::erase_if(
        shown, [&](auto& order) { return filter->Current() == None || (filter->Current() == Open && order.isDone); });
    list->Fill(shown, [](Ptr<SceneObject> row, auto& order) { row->Get<GalleryOrderRow>()->Show(order); });
    list->ScrollToStart();
}

void BlockGallery::FillItems() {
    using namespace SampleThings;
    auto part = [&](const char* path) { return itemsPage->Find(path); };
    TItem ticket{TItemType::Ticket, GachaTicket, 3};
    part("Rewards")->Get<TItemGrid>()->SetItems({TItem::Coins(12500), TItem::Crystals(8), TItem::Hearts(60),
        {TItemType::Exp, 0, 240}, GoodsOf(Strawberry, 36), ticket});
    part("Named")->Get<TItemView>()->SetItem(GoodsOf(Cake, 1));
    part("Graded")->Get<TItemView>()->SetItem(GoodsOf(Milk, 2));
    part("Graded/Grade")->SetActive(true);
    part("Costs")->Get<TItemGrid>()->SetItems({GoodsOf(Wheat, 5), GoodsOf(Egg, 4), GoodsOf(Plank, 120)});
    for (auto* path : {"Ready", "Done", "Locked"}) part(path)->Get<TItemView>()->SetItem(GoodsOf(Bread, 5));
    part("Price")->Get<PriceView>()->Set(TItem::Coins(1200));
    part("Dear")->Get<PriceView>()->Set(TItem::Hearts(450));
    part("Need")->Get<NeedView>()->Set(/*have=*/7, /*need=*/12);
    part("Buy")->Get<PriceView>()->Set(TItem::Coins(350));
    part("Hurry")->Get<PriceView>()->Set(TItem::Crystals(999));
    part("Draw")->Get<PriceView>()->Set(ticket);
    part("Free")->Get<PriceView>()->Set(TItem::Coins(0));
    part("Timer")->Get<TTimer>()->StartTimer(ServerClock->Now() + Minutes(125));
    // The first portrait gets picture 1, frame 0 and level 0, the second picture 2, frame 1 and
    // level 64. The counter advances inside SetLevel, so that call must stay last.
    for (int number = 0; auto& portrait : itemsPage->GetAllInChildren<PortraitView>()) {
        portrait->SetHead(/*avatarID=*/1, GalleryHead(number + 1, number));
        portrait->SetLevel(number++ * 64);
    }
}

void BlockGallery::FillMotion() {
    // The barn is a template written inline. It needs its MeshFilter, because ModelPreview
    // measures the mesh to aim the camera.
    motionPage->GetInChildren<ModelPreview>()->ShowModel(
        Instantiate(ParseTemplate("Barn  @MeshFilter mesh=Barn  @MeshRenderer")));
    motionPage->GetInChildren<TPageOrganizer>()->OpenPage(1);
    using namespace SampleThings;
    motionPage->GetInChildren<ScrollGrid>()->Fill(
        std::array{Wheat, Corn, Carrot, Strawberry, Milk, Egg, Bread, Cake, Plank},
        [](Ptr<SceneObject> cell, Goods kind) { cell->Get<TItemView>()->SetItem(GoodsOf(kind, 9)); });
}

// Runs again on every visit to the tab, so its steps set state and don't add to it.
void BlockGallery::FillWords() {
    // Keeps this grid without cells, to show how an empty list looks.
    wordsPage->GetInChildren<ScrollGrid>()->SetCellCount(0);
    auto order = wordsPage->GetInChildren<DropDown>();
    order->SetOptions({TItem::Coins(1).Name(), TItem::Crystals(1).Name(), TItem::Hearts(1).Name()}, /*selected=*/1);
    order->Open();
    // The objects must be named after language codes: the name is the row's content and is also
    // compared with the current language to mark the selected one.
    for (auto& row : wordsPage->GetAllInChildren<FlagSlot>())
        row->UpdateView(row->object->name, "Gallery_In_", row->object->name == Locale::Current()->Lang(), nullptr);
    std::string cake = SampleThings::GoodsOf(SampleThings::Cake, 1).Name();
    wordsPage->GetInChildren<TooltipShowMe>()->UpdateView(cake, wordsPage->Find("Recipe"), nullptr);
    auto guild = wordsPage->GetInChildren<TooltipGuildRaceItem>();
    // The tooltip may have been closed since the last visit, so it is activated before it is
    // filled.
    guild->SetActive(true);
    guild->UpdateView(/*guildID=*/0, "Busy Bees", wordsPage->Find("Row"));
}
