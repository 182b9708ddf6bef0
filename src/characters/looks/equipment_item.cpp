/*
 * Turns equipment rows into items and finds the name of the template that shows an item. New needs
 * a row that isn't null, so a result of DefaultPart has to be checked before it is passed on.
 * ModelNameOf treats hair specially, because its template depends on the hat.
 */
#include "characters/looks/equipment_item.h"
#include "core/resources/resource_helper.h"
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "protocol/table.h"

Ref<EquipmentItem> EquipmentItem::New(Ref<Blueprint::Equipment> row) {
    auto item = ::New<EquipmentItem>();
    item->ModelName = row->Name;
    item->BundleNumber = row->BundleNumber;
    item->Socket = ToSocket(row->Socket);
    item->AnimSet = row->AnimSet;
    item->LinkedHairType = row->LinkedHairType;
    item->Grade = row->Grade;
    item->SourceRefID = row->ID;
    return item;
}

EquipmentSocket EquipmentItem::ToSocket(Blueprint::Socket socket) {
    using enum Blueprint::Socket;
    // The number is cast unchanged, so the listed sockets need equal values in both enums. Other
    // values, and combinations of sockets, become Undefined.
    for (auto known : {Hair, Face, Body, HeadAcc, BodyAcc, RightHand, LeftHand})
        if (socket == known) return EquipmentSocket(socket);
    return EquipmentSocket::Undefined;
}

Ref<Blueprint::Equipment> EquipmentItem::DefaultPart(Blueprint::Gender gender, EquipmentSocket socket) {
    const auto& parts = gender == Blueprint::Gender::Male ? MaleParts : FemaleParts;
    switch (socket) {
    case EquipmentSocket::Hair: return Row<Blueprint::Equipment>(parts.hair);
    case EquipmentSocket::Face: return Row<Blueprint::Equipment>(parts.face);
    case EquipmentSocket::Body: return Row<Blueprint::Equipment>(parts.body);
    default: return nullptr;
    }
}

std::string ModelNameOf(Ref<EquipmentItem> item, int hairType) {
    if (item->Socket != EquipmentSocket::Hair) return item->ModelName;
    std::string variant = item->ModelName + "_" + std::to_string(hairType);
    // For "Hair_Bun" and type 2, this gives "Hair_Bun_2" if that part exists, otherwise
    // "Hair_Bun_0", without checking that the latter exists.
    return ResourceHelper::HasCharacterPart(item, variant) ? variant : item->ModelName + "_0";
}
