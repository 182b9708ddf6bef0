/*
 * Answers the theme store's questions about draws and exchanges from the blueprint tables and the
 * player's data. A ThemeDraw leads through its set and grade to a pick row, and through its event
 * to a price. The ThemeStore functions rely on the exchange table, whose rows link a piece to the
 * item it is exchanged for. The last two functions put pictures into the cells that a grid already
 * has.
 */
#include "features/shops/prop_store/theme_draw.h"
#include "core/resources/resource_helper.h"
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"
#include "protocol/event.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"

using Blueprint::ThemeShopItemType;

Ref<Blueprint::ThemeShopPick> ThemeDraw::Pick() const {
    auto shop = Row<Blueprint::ThemeShop>(shopID);
    return shop ? Row<Blueprint::ThemeShopPick>(grade == 1 ? shop->Pick1 : shop->Pick2) : nullptr;
}

// Without an event the price is the tutorial's constant, the same for both grades. Otherwise the
// ticket price of grade 1 decides the currency for both: if it is 0, grade 2 costs crystals too.
TItem ThemeDraw::Price() const {
    auto event =
        FindBy(DataManager::Instance().MyAvatar->ThemeShopEventList, &Orvo::ThemeShopEvent::ThemeShopEventRef, eventID);
    // Needs an existing pick, since the ticket's ID comes from its row. Callers must check Pick()
    // first.
    auto tickets = [&](int count) { return TItem{TItemType::Ticket, Pick()->CostTicketID, count}; };
    if (!event) return tickets(BlueprintStorage::GetConstantInt(Blueprint::ConstantType::ThemeShopTutorialTicketCount));
    if (event->CostTicketQtyPick1 != 0)
        return tickets(grade == 1 ? event->CostTicketQtyPick1 : event->CostTicketQtyPick2);
    return TItem::Crystals(grade == 1 ? event->CostCrystalPick1 : event->CostCrystalPick2);
}

namespace ThemeStore {
TItem ItemOf(ThemeShopItemType type, int32_t itemID, int count) {
    switch (type) {
    case ThemeShopItemType::Artifact: return {TItemType::Artifact, itemID, count};
    case ThemeShopItemType::Specialty: return {TItemType::Specialty, itemID, count};
    case ThemeShopItemType::Ticket: return {TItemType::Ticket, itemID, count};
    default: return {};
    }
}

static Ref<Blueprint::ThemeShopExchange> ExchangeOf(int32_t pieceID) {
    return FindRow<Blueprint::ThemeShopExchange>([=](auto& exchange) { return exchange.ItemID == pieceID; });
}

int PiecesPerExchange(int32_t itemID) {
    auto exchange = ExchangeOf(itemID);
    bool isPiece = exchange && exchange->RewardItemID != 0; // RewardItemID is 0 if the item itself is for sale
    return isPiece ? exchange->ItemQty : 0;
}

bool CanExchange(int32_t shopID) {
    // One matching row is enough. If it asks for 10 pieces, 9 don't count. Rows without a reward
    // item are sales, not exchanges, and are skipped.
    return bool(FindRow<Blueprint::ThemeShopExchange>([=](auto& exchange) {
        bool hasPieces = exchange.Type == ThemeShopItemType::Artifact || exchange.Type == ThemeShopItemType::Specialty;
        return exchange.ThemeShop == shopID && exchange.RewardItemID != 0 && hasPieces &&
               ItemOf(exchange.Type, exchange.ItemID, exchange.ItemQty).PlayerHasEnough();
    }));
}

// Goes from the piece to its exchange row, then to the maker received for it, and collects the
// level 1 rows of that maker's group. The result is empty if either lookup fails.
std::vector<Ref<Blueprint::Specialty>> MakerRowsOfPiece(int32_t pieceID) {
    std::vector<Ref<Blueprint::Specialty>> family;
    auto exchange = ExchangeOf(pieceID);
    auto maker = exchange ? Row<Blueprint::Specialty>(exchange->RewardItemID) : nullptr;
    for (auto [id, row] : Table<Blueprint::Specialty>())
        if (maker && row->GroupID == maker->GroupID && row->Level == 1) family.push_back(row);
    return family;
}

void ShowPictures(Ptr<GridLayout> grid, const std::vector<Ref<gfx::Image>>& pictures) {
    for (size_t index = 0; auto& child : grid->object->Children()) {
        // With 2 pictures and 4 cells, the first two cells are shown and the others hidden. This
        // check also guards the access to pictures below.
        child->SetActive(index < pictures.size());
        if (index < pictures.size()) child->Get<TextureView>()->texture = pictures[index];
        ++index;
    }
    grid->Reposition();
}

void ShowGoods(Ptr<GridLayout> grid, const std::vector<Ref<Blueprint::Specialty>>& makers) {
    std::vector<Ref<gfx::Image>> goods;
    // Adds one icon per maker, in the same order. Each row must have its Stuff, which is
    // dereferenced here.
    for (auto& maker : makers) goods.push_back(ResourceHelper::GetStuffIconTextureById(maker->Stuff->ItemRef));
    ShowPictures(grid, goods);
}
}
