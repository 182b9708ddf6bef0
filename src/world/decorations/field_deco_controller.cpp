/*
 * Ties a decoration to its row of the Artifact table, which supplies the model and the reference
 * ID, while the artifact's own ID tells apart two decorations of the same row.
 */
#include "world/decorations/field_deco_controller.h"
#include "engine/object/component_type.h"
#include "protocol/artifact.h"
#include "state/production/artifact_data.h"

COMPONENT(FieldDecoObject, ModelHolder)

InstanceID IdOf(const ArtifactData& data) { return {IdentifierType::FieldDeco, data.ArtifactID}; }

// Also used by NamePlateController, whose rows come from the same table.
ModelRef ModelOfArtifact(const Blueprint::Artifact& row) {
    return {.kind = ModelKinds::fieldDeco,
        .name = row.Exterior,
        .id = row.ID,
        .bundleNumber = row.BundleNumber,
        .asyncLoad = row.AsyncLoad};
}

FieldDecoController::FieldDecoController(Ref<ArtifactData> data)
    : ProductionController(data, data->ArtifactRef, GridOccupants::Prop) {}

int32_t FieldDecoController::RefId() const { return Data->ArtifactRef->ID; }

ModelRef FieldDecoController::Model() const { return ModelOfArtifact(*Data->ArtifactRef); }
