#pragma once
#include "engine/ui/element.h"
#include "state/avatar/storage_data.h"
#include "ui/framework/lists/ui_reuse_grid.h"
#include <limits>

class SellbyNpcSlot;

// Goods in a list from which the player chooses what to offer.
struct RoadShopCellData final : IReuseCellData {
    using Handler = Action<Ptr<SellbyNpcSlot>>;
    RoadShopCellData(Ref<StorageStuffItemData> data, Handler onClick) : Data(data), OnClick(std::move(onClick)) {}

    Ref<StorageStuffItemData> Data;
    Handler OnClick; // the player has chosen them
    bool isChosen = false;
};

// Shows them, with how many the player may give away. A finger that rests on them learns what they are.
class SellbyNpcSlot final : public UIReuseScrollViewCell {
public:
    Ref<RoadShopCellData> roadShopCellData;

    void UpdateData(Ref<IReuseCellData> cellData) override;
    void ActiveChildView(bool active) { itemCount->SetActive(active); } // the count
    void OnClick();

private:
    Child<TextureView> itemTexture{"Child/Icon"};
    Child<TextLabel> itemCount{"Child/Count"};
    Child<SpriteView> slot{"Child"};
};

namespace GoodsToOffer {
constexpr int ForAnybody = std::numeric_limits<int>::max();

// Lists what the player can offer of the silo or the barn: what has a price, isn't all locked, and can be had at that level.
void Fill(Ptr<UIReuseGrid> grid, bool ofSilo, RoadShopCellData::Handler onClick, int buyersLevel = ForAnybody);
// Marks these in the list, and no others.
void MarkChosen(Ptr<UIReuseGrid> grid, int stuffRef);
// Tells what that store is for, while the list is empty.
void ShowHint(Ptr<SceneObject> hint, Ptr<UIReuseGrid> grid, bool ofSilo);
}
