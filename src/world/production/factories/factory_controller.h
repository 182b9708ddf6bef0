#pragma once
#include "engine/object/date_time.h"
#include "world/construction/construction_controller.h"

class FactoryData;
class FactoryObject;

InstanceID IdOf(const FactoryData& data);

// A factory outdoors: its skin or scaffold, its working animation, and the bubble with its finished products.
class FactoryController final : public ConstructedKind<FactoryData, FactoryObject> {
public:
    explicit FactoryController(Ref<FactoryData> data);
    int32_t RefId() const override;
    ConstructionStyle Style() const override { return ConstructionStyle::OfFactory(); }

    // These functions do nothing if the factory has no Object.
    void ResetProductState(); // shows the state of the factory's queue and updates it whenever a product is finished
    void SetProductAdd(DateTime finishAt);
    void ShowCompleteWidget(bool active); // shows or hides the bubble, if there is one

    void ChangeFactoryObject() { Rebuild(); }
    void ChangeFactorySkin() { CompleteConstruction(); } // loads the new skin; the factory keeps its cells

    void OnFree() override;

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override;
    void OnSetGridOccupant() override;
    void OnUnsetGridOccupant() override;
    void ResetProductStateAt(DateTime finishAt);
    void ShowCompleteProducts(const std::vector<int32_t>& kinds); // empty: removes the bubble

    Ptr<SceneObject> completeWidget;
};
