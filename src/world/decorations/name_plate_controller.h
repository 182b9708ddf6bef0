#pragma once
#include "world/objects/model_holder.h"
#include "world/objects/thing_controller.h"

class NamePlateData;

InstanceID IdOf(const NamePlateData& data);

class NamePlateObject final : public ModelHolder {
public:
    void SetDescText(std::string text); // shows the text on the model's TextMesh as soon as the model is loaded

private:
    void OnModelLoaded() override { SetDescText(descText); }

    std::string descText;
};

// A sign with text written by the player.
class NamePlateController final : public ProductionController<NamePlateData, NamePlateObject> {
public:
    explicit NamePlateController(Ref<NamePlateData> data);
    int32_t RefId() const override;

    void UpdateDesc(); // shows the current text of Data
    void OnPlace() override;

private:
    Ptr<ModelHolder> CreateHolder() override { return NewObject(ModelKinds::fieldDeco, "+FieldDeco"); }
    ModelRef Model() const override;
};
