#pragma once
#include "engine/ui/element.h"
#include "features/placement/catalogue_strip.h"
#include "ui/framework/items/price_view.h"
#include "ui/states/placement/catalogue_card.h"

struct PropCellData final : IReuseCellData {
    PropCellData(int index, Ref<PropInfoData> data, bool movingData);
    ~PropCellData() override;

    Ref<PropInfoData> Data;
    bool MovingData; // true: a group of things being moved from one area of the town to another
};

// A card in the outdoor catalogue.
class PropSelectSlot final : public CatalogueSlot {
public:
    void UpdateData(Ref<IReuseCellData> cellData) override;
    int32_t GetRefId() const; // -1: the card shows no entry

    void OnClickSlot();
    void OnDragOutSlot();

private:
    void UpdateView();
    void ShowPriceAndLimits(const CatalogueCard& card);
    void ShowCounts(const CatalogueCard& card);
    bool CanBePlaced() const override { return propCell && possiblePlace; }
    void ExplainWhyNotPlaceable() override;
    std::string ShowDescription() override;
    void BeginPlacing(Vec3 cardPixel) override;

    Child<TextureView> propTexture{"View/Picture"};
    Child<TextLabel> propName{"View/Name"}, propCount{"View/Count/Label"};
    Child<TextLabel> levelLock{"View/Lock/Level"}, fieldPoints{"View/FieldPoint/Label"};
    Child<TextLabel> collected{"View/Collected/Label"}, collectedLevel{"View/Collected/Level/Label"};
    Child<PriceView> priceView{"View/Price"};
    Child<SceneObject> newView{"View/New"}, multiLock{"View/Multi/Lock"};
    Child<SpriteView> multi{"View/Multi"};
    Child<TextLabel> multiCount{"View/Multi/Count"};

    Ref<PropCellData> propCell;
    PlacePrice price;
    bool possiblePlace = false;
    std::string obstacle;            // why the entry can't be placed, apart from missing points; empty: no such reason
    int32_t requiredFieldPoints = 0; // the required points; 0: the town has enough
};
