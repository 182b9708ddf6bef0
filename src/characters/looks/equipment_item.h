#pragma once
#include "foundation/flags.h"
#include "protocol/names.h"
#include <string>

// Where an item is worn. Hair and body follow the whole skeleton. The others, even the face, follow one bone each.
NAMED_ENUM(EquipmentSocket, Undefined = 0, Hair = 1, Face = 2, Body = 4, HeadAcc = 8, BodyAcc = 16, RightHand = 32,
    LeftHand = 64, Tail = 128)
FLAG_OPERATORS(EquipmentSocket)

constexpr bool IsSkinnedPart(EquipmentSocket socket) {
    return HasAny(socket, EquipmentSocket::Hair | EquipmentSocket::Face | EquipmentSocket::Body);
}
constexpr bool IsHand(EquipmentSocket socket) {
    return HasAny(socket, EquipmentSocket::LeftHand | EquipmentSocket::RightHand);
}

// An item that a character wears or holds in one of its sockets.
struct EquipmentItem final : Obj {
    struct PartIDs {
        int32_t hair, body, face;
    };
    static constexpr PartIDs MaleParts{10000, 10001, 10002}, FemaleParts{10003, 10004, 10005};

    static Ref<EquipmentItem> New(Ref<Blueprint::Equipment> row);
    static EquipmentSocket ToSocket(Blueprint::Socket socket);
    // Returns the default hair, face or body of a gender. Returns null for other sockets, or if there is no row for the
    // part.
    static Ref<Blueprint::Equipment> DefaultPart(Blueprint::Gender gender, EquipmentSocket socket);

    std::string ModelName;
    int32_t BundleNumber = 0;
    EquipmentSocket Socket = EquipmentSocket::Undefined;
    std::string AnimSet;        // the set of clips that it adds; empty: none
    int32_t LinkedHairType = 0; // the variant of the hair that fits under this hat
    Blueprint::EquipmentGrade Grade = {};
    int32_t SourceRefID = 0; // the ID of its row, which identifies tools
};

// Returns the name of the item's template. For hair, this is the variant for the type of hat ("Hair_Bun_1"), or the
// plain hair if there is none.
std::string ModelNameOf(Ref<EquipmentItem> item, int hairType);
