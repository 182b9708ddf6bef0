/*
 * Declares the controller of a single decoration, whose holder shows the model described by its
 * table row, and two helpers, of which ModelOfArtifact also serves the name plates.
 */
#pragma once
#include "world/objects/model_holder.h"
#include "world/objects/thing_controller.h"

class ArtifactData;

InstanceID IdOf(const ArtifactData& data);
ModelRef ModelOfArtifact(const Blueprint::Artifact& row);

class FieldDecoObject final : public ModelHolder {};

// A decoration in the town that doesn't join up with its neighbours.
class FieldDecoController final : public ProductionController<ArtifactData, FieldDecoObject> {
public:
    explicit FieldDecoController(Ref<ArtifactData> data);
    int32_t RefId() const override;

private:
    Ptr<ModelHolder> CreateHolder() override { return NewObject(ModelKinds::fieldDeco, "+FieldDeco"); }
    ModelRef Model() const override;
};
