// The screen that upgrades a house, a shop, an aquarium or a beauty shop to its next grade.
#pragma once
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"
#include "state/town/building_grade.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_type1.h"

class BuildingData;

// The popup with the price of the next grade: either coins, or materials. Missing materials can be bought there.
class BuildingUpgradeReqWidget final : public PopupBaseType1 {
public:
    void SetTargetInfo(InstanceID buildingId, std::string presentName, BuildingGrade nextGrade);

    void OnClickOK();
    void OnClickCrystal();
    void OnClickShowMe(Ptr<SceneObject> slot);
    void OnClickClose() override;

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;

private:
    Ref<BuildingData> Building() const;
    void UpdateMaterialView();
    void SendPacket();

    Child<TextLabel> beforeName{"Child/Grade/Before"};
    Child<TextLabel> afterName{"Child/Grade/After"};
    Child<PriceView> coinView{"Child/Coin"};
    Child<TItemGrid> materialView{"Child/Materials"};
    Child<SceneObject> okButton{"Child/Button"};
    Child<PriceView> crystalButton{"Child/Crystal"};

    InstanceID building;
    std::string currentName;
    BuildingGrade next;
};

// Shows the current grade beside the next one. If there is no next grade, shows nothing and sends nothing.
class BuildingUpgradeWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Building Upgrade Widget";

    void SetTargetInfo(IdentifierType buildingType, int64_t buildingNo, int32_t buildingRefId);
    void OnClickOK();
    Ptr<SceneObject> CloseButton() const { return closeButton; }

protected:
    void OnUpdateView() override;

private:
    void UpdateComparison(Ptr<SceneObject> row, std::string BuildingGrade::* room);

    Child<TWidgetTitle> title{"Child/Title"};
    Child<SceneObject> beforeView{"Child/Info/Before"};
    Child<SceneObject> afterView{"Child/Info/After"};
    Child<PriceView> price{"Child/Info/After/Coin"};
    Child<GridLayout> grid{"Child/Grid"};
    Child<SceneObject> sizeView{"Child/Grid/Size"};
    Child<SceneObject> standView{"Child/Grid/Stand"};
    Child<SceneObject> riverFishView{"Child/Grid/RiverFish"};
    Child<SceneObject> seaFishView{"Child/Grid/SeaFish"};
    Child<TextLabel> description{"Child/Desc"};
    Child<SceneObject> button{"Child/Button"};
    Child<SceneObject> closeButton{"Child/Close"};
    Child<BuildingUpgradeReqWidget> requirementView{"Requirement"};

    InstanceID building;
    std::optional<BuildingGrade> present;
    std::optional<BuildingGrade> next;
};
