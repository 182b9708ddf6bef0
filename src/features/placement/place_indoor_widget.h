// The catalogue for the house: the furniture and the coverings in the player's storage.
#pragma once
#include "engine/ui/element.h"
#include "features/placement/catalogue_strip.h"
#include "ui/framework/buttons/tab_bar.h"

struct StorageFurnitureItemData;

// The catalogue for furnishing the house. UIStatePlaceIndoorReady shows it.
class PlaceIndoorWidget final : public CatalogueStrip {
public:
    static constexpr char Id[] = "Place Indoor Widget";
    enum Tab { TabFurniture, TabWallpaper, TabLinoleum, TabPartition };

    void ChangeTabIndex(int tab);                   // also scrolls to the start of its list
    void ApplyFurnitureChanged();                   // lists the storage again and keeps the scroll position
    Ptr<SceneObject> FindSlot(int32_t refId) const; // the item's card; null: it isn't in view

    void ChangeTab() { ChangeTabIndex(tabs->Current()); }

protected:
    void OnUpdateView() override { ResetLayout(); }

private:
    void ResetLayout();

    Child<TabBar> tabs{"Child/Tabs"};
    Child<SceneObject> empty{"Child/Empty"};
    Child<SceneObject> hint{"Child/Hint"};
};

class PlaceIndoorSlot final : public CatalogueSlot {
public:
    PlaceIndoorSlot();
    ~PlaceIndoorSlot() override;

    void UpdateData(Ref<IReuseCellData> cellData) override;
    int32_t GetRefId() const; // -1: the card shows no item

private:
    bool CanBePlaced() const override { return bool(itemData); }
    std::string ShowDescription() override;
    void BeginPlacing(Vec3 cardPixel) override;

    Child<TextureView> iconTexture{"View/Picture"};
    Child<TextLabel> itemNameLabel{"View/Name"};
    Child<TextLabel> itemCount{"View/Count"};
    Ref<StorageFurnitureItemData> itemData;
};
