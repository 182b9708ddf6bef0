#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/price_view.h"

// Shows how full the storage for facilities is. Its button buys more room, after a confirmation.
class FacilityCapacityView final : public Component {
public:
    Ptr<SceneObject> expandView; // the confirmation, which covers the whole catalogue
    Ptr<PriceView> price;        // the price in the confirmation

    void OnClickExpandFacilityCapacity();
    void OnClickExpandConfirm();
    void OnClickCancelExpand() { expandView->SetActive(false); }
    void OnEnable() override;

private:
    void UpdateFacilityCapacity();

    Child<TextLabel> count{"Count"};
    Child<SceneObject> add{"Add"};
};
