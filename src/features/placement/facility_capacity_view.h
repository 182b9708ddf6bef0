#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/price_view.h"

// Shows how full the storage for facilities is. Its button buys more room, after a confirmation.
class FacilityCapacityView final : public Component {
public:
    Ptr<SceneObject> expandView; // the question; it covers the whole catalogue
    Ptr<PriceView> price;        // in the question

    void OnClickExpandFacilityCapacity();
    void OnClickExpandConfirm();
    void OnClickCancelExpand() { expandView->SetActive(false); }
    void OnEnable() override;

private:
    void UpdateFacilityCapacity();

    Child<TextLabel> count{"Count"};
    Child<SceneObject> add{"Add"};
};
