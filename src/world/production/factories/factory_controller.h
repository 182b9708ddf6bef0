#pragma once
#include "engine/object/date_time.h"
#include "world/construction/construction_controller.h"

class FactoryData;
class FactoryObject;

InstanceID IdOf(const FactoryData& data);

// One factory in the field: its skin or its scaffold, whether it works, and the bubble of its finished products.
class FactoryController final : public ConstructedKind<FactoryData, FactoryObject> {
public:
    explicit FactoryController(Ref<FactoryData> data);
    int32_t RefId() const override;
    ConstructionStyle Style() const override { return ConstructionStyle::OfFactory(); }

    // These do nothing while it has no object.
    void ResetProductState(); // shows its queue as it is now, and again whenever a product is done
    void SetProductAdd(DateTime finishAt);
    void ShowCompleteWidget(bool active); // the bubble, if it has one

    void ChangeFactoryObject() { Rebuild(); }
    void ChangeFactorySkin() { CompleteConstruction(); } // it keeps its cells

    void OnFree() override;

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override;
    void OnSetGridOccupant() override;
    void OnUnsetGridOccupant() override;
    void ResetProductStateAt(DateTime finishAt);
    void ShowCompleteProducts(const std::vector<int32_t>& kinds); // none: the bubble goes

    Ptr<SceneObject> completeWidget;
};
