#pragma once
#include "world/objects/model_holder.h"
#include "world/objects/thing_controller.h"

class NamePlateData;

InstanceID IdOf(const NamePlateData& data);

class NamePlateObject final : public ModelHolder {
public:
    void SetDescText(std::string text); // written on the model's TextMesh, now or when that comes

private:
    void OnModelLoaded() override { SetDescText(descText); }

    std::string descText;
};

// A sign with a text of the player's.
class NamePlateController final : public ProductionController<NamePlateData, NamePlateObject> {
public:
    explicit NamePlateController(Ref<NamePlateData> data);
    int32_t RefId() const override;

    void UpdateDesc(); // shows the text that Data has now
    void OnPlace() override;

private:
    Ptr<ModelHolder> CreateHolder() override { return NewObject(ModelKinds::fieldDeco, "+FieldDeco"); }
    ModelRef Model() const override;
};
