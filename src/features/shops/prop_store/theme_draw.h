// Shared by the screens of the theme store: its sets, and the price and the prizes of a draw.
#pragma once
#include "protocol/names.h"
#include "ui/framework/items/t_item.h"
#include <vector>

class GridLayout;

// A set on offer. The set for the tutorial has no event.
struct StoreThemeSetData {
    Ref<Orvo::ThemeShopEvent> ThemeShopEvent;
    Ref<Blueprint::ThemeShop> ThemeShop;
};

// A draw from a set. Grade 1 and grade 2 have different prices and numbers of prizes.
struct ThemeDraw {
    int32_t eventID = 0; // 0 in a tutorial
    int32_t shopID = 0;
    int grade = 1;

    Ref<Blueprint::ThemeShopPick> Pick() const; // null: there is no such set
    TItem Price() const;                        // in theme tickets or crystals
};

using ThemePrizes = std::vector<std::pair<Ref<Blueprint::ThemeShopPickSet>, int>>; // the prizes with their counts

namespace ThemeStore {
TItem ItemOf(Blueprint::ThemeShopItemType type, int32_t itemID, int count = 0);
int PiecesPerExchange(int32_t itemID); // 0: the item isn't a piece
bool CanExchange(int32_t shopID);      // the player has all pieces of something from that set

// Returns the table rows for level 1 of the specialty maker that the piece is part of.
std::vector<Ref<Blueprint::Specialty>> MakerRowsOfPiece(int32_t pieceID);

// Shows one image in each cell of the grid. Cells without an image are hidden, and images without a cell are left out.
void ShowPictures(Ptr<GridLayout> grid, const std::vector<Ref<gfx::Image>>& pictures);
void ShowGoods(Ptr<GridLayout> grid, const std::vector<Ref<Blueprint::Specialty>>& makers);
}
