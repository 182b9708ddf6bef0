#pragma once
#include "engine/ui/element.h"
#include "state/avatar/storage_data.h"
#include "ui/framework/lists/ui_reuse_grid.h"
#include <limits>

class SellbyNpcSlot;

// One kind of goods in the list from which the player chooses what to offer.
struct RoadShopCellData final : IReuseCellData {
    using Handler = Action<Ptr<SellbyNpcSlot>>;
    RoadShopCellData(Ref<StorageStuffItemData> data, Handler onClick) : Data(data), OnClick(std::move(onClick)) {}

    Ref<StorageStuffItemData> Data;
    Handler OnClick; // called when the player selects these goods
    bool isChosen = false;
};

// A cell in the list of goods to offer. Shows how many the player can give away. Holding it shows a tooltip.
class SellbyNpcSlot final : public UIReuseScrollViewCell {
public:
    Ref<RoadShopCellData> roadShopCellData;

    void UpdateData(Ref<IReuseCellData> cellData) override;
    void ActiveChildView(bool active) { itemCount->SetActive(active); } // shows or hides the count
    void OnClick();

private:
    Child<TextureView> itemTexture{"Child/Icon"};
    Child<TextLabel> itemCount{"Child/Count"};
    Child<SpriteView> slot{"Child"};
};

namespace GoodsToOffer {
constexpr int ForAnybody = std::numeric_limits<int>::max();

// Lists the goods in the silo or the barn that the player can offer. Leaves out goods that have no price, that are all
// locked, or that require a higher level than `buyersLevel`.
void Fill(Ptr<UIReuseGrid> grid, bool ofSilo, RoadShopCellData::Handler onClick, int buyersLevel = ForAnybody);
// Marks these goods in the list, and no others.
void MarkChosen(Ptr<UIReuseGrid> grid, int stuffRef);
// If the list is empty, explains what the storage is for.
void ShowHintIfEmpty(Ptr<SceneObject> hint, Ptr<UIReuseGrid> grid, bool ofSilo);
}
