/*
 * Shows the player's text on the model of a name plate. UpdateDesc passes the text from the data
 * to the holder, which stores it and writes it to the TextMesh. If the model isn't loaded yet, the
 * stored text is written once loading ends.
 */
#include "world/decorations/name_plate_controller.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/render/flat/text_mesh.h"
#include "protocol/artifact.h"
#include "state/town/name_plate_data.h"
#include "world/decorations/field_deco_controller.h"

COMPONENT(NamePlateObject, ModelHolder)

void NamePlateObject::SetDescText(std::string text) {
    constexpr int LongFrom = 11, LargeFont = 50, SmallFont = 35;
    descText = std::move(text);
    auto writing = IsLoaded() ? Model()->GetInChildren<TextMesh>() : nullptr;
    if (!writing) return;
    // The length counts UTF-16 units, not bytes: 10 units still get the large font, and 11 get the
    // small one.
    writing->fontSize = StringUtil::GetUtf16Length(descText) < LongFrom ? LargeFont : SmallFont;
    writing->text = descText;
}

InstanceID IdOf(const NamePlateData& data) { return {IdentifierType::NamePlate, data.ArtifactID}; }

NamePlateController::NamePlateController(Ref<NamePlateData> data)
    : ProductionController(data, data->ArtifactRef, GridOccupants::Prop) {}

int32_t NamePlateController::RefId() const { return Data->ArtifactRef->ID; }

ModelRef NamePlateController::Model() const { return ModelOfArtifact(*Data->ArtifactRef); }

void NamePlateController::OnPlace() {
    ThingController::OnPlace();
    UpdateDesc(); // not in OnLoad, because a preview that becomes a name plate isn't loaded again
}

void NamePlateController::UpdateDesc() {
    if (Object) Object->SetDescText(Data->NamePlateDesc);
}
