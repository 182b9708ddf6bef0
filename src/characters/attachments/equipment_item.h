#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/obj.h"
#include <string>

NAMED_ENUM(EquipmentSocket, Undefined = 0, Hair = 1, Face = 2, Body = 4, HeadAcc = 8, BodyAcc = 16, RightHand = 32,
    LeftHand = 64, Tail = 128)

// What a character wears or holds at one of its sockets.
struct EquipmentItem final : Obj { // TODO the rest of the table's row
    std::string ModelName;
    int32_t BundleNumber = 0;
    EquipmentSocket Socket = EquipmentSocket::Undefined;
};
