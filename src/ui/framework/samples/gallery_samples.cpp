/*
 * Registers samples that open the gallery screens by name. The block gallery variants share
 * ShowBlockGallery, which first sets what the player owns and then opens the popup with a start
 * page and four orders. The owned counts and the orders' needs are chosen together, so change them
 * together.
 */
#include "core/game/server_clock.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/samples/block_gallery.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"

static void ShowBlockGallery(BlockGallery::Page page) {
    using namespace SampleThings;
    for (TItem owned : {TItem::Coins(5000), TItem::Crystals(40), GoodsOf(Wheat, 12), GoodsOf(Egg, 1), GoodsOf(Milk, 3)})
        SetOwnedCount(owned);
    SetOwnedCount({TItemType::Ticket, GachaTicket, 3});
    DateTime now = ServerClock->Now();
    // Captures by value, so the page and the time stay valid even if the callback runs after this
    // function returns.
    WidgetManager::Instance().Show<BlockGallery>([=](auto gallery) {
        gallery->firstPage = page;
        // With 12 wheat and 3 milk the first order can be filled; the second lacks eggs, with 1 of
        // 4; the third is marked done.
        gallery->orders = {
            {{GoodsOf(Wheat, 6), GoodsOf(Milk, 2)}, {TItem::Coins(120), {TItemType::Exp, 0, 15}}, now + Minutes(42)},
            {{GoodsOf(Egg, 4), GoodsOf(Bread, 1), GoodsOf(Wheat, 3)}, {TItem::Coins(480), TItem::Crystals(2)},
                now + Hours(30)},
            {{GoodsOf(Carrot, 8)}, {TItem::Hearts(5)}, now, /*isDone=*/true},
            {{GoodsOf(Cake, 1)}, {TItem::Coins(900), GoodsOf(Plank, 2), TItem::Hearts(3)}, now + Hours(3)},
        };
    });
}

SAMPLE("Gallery") { WidgetManager::Instance().Show("Gallery"); }

SAMPLE("Block Gallery") { ShowBlockGallery(BlockGallery::Items); }

SAMPLE("Block Gallery: list") { ShowBlockGallery(BlockGallery::Orders); }

SAMPLE("Block Gallery: motion") { ShowBlockGallery(BlockGallery::Motion); }

SAMPLE("Block Gallery: words") { ShowBlockGallery(BlockGallery::Words); }

SAMPLE("Sample Slot") { SampleThings::ShowSlot(TItem::Coins(100)); }
