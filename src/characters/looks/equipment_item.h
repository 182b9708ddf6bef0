#pragma once
#include "foundation/flags.h"
#include "protocol/names.h"
#include <string>

// Where something is worn. Hair, face and body are parts that follow the skeleton; the others hang on one bone each.
NAMED_ENUM(EquipmentSocket, Undefined = 0, Hair = 1, Face = 2, Body = 4, HeadAcc = 8, BodyAcc = 16, RightHand = 32,
    LeftHand = 64, Tail = 128)
FLAG_OPERATORS(EquipmentSocket)

constexpr bool IsSkinnedPart(EquipmentSocket socket) {
    return HasAny(socket, EquipmentSocket::Hair | EquipmentSocket::Face | EquipmentSocket::Body);
}
constexpr bool IsHand(EquipmentSocket socket) {
    return HasAny(socket, EquipmentSocket::LeftHand | EquipmentSocket::RightHand);
}

// What a character wears or holds at one of its sockets.
struct EquipmentItem final : Obj {
    struct PartIDs {
        int32_t hair, body, face;
    };
    static constexpr PartIDs MaleParts{10000, 10001, 10002}, FemaleParts{10003, 10004, 10005};

    static Ref<EquipmentItem> New(Ref<Blueprint::Equipment> row);
    static EquipmentSocket ToSocket(Blueprint::Socket socket);
    // The hair, face or body that all of a gender begin with. Null for other sockets, and without its row.
    static Ref<Blueprint::Equipment> DefaultPart(Blueprint::Gender gender, EquipmentSocket socket);

    std::string ModelName;
    int32_t BundleNumber = 0;
    EquipmentSocket Socket = EquipmentSocket::Undefined;
    std::string AnimSet;        // of the clips that it brings along; empty: none
    int32_t LinkedHairType = 0; // the variant of the hair that fits under this hat
    Blueprint::EquipmentGrade Grade = {};
    int32_t SourceRefID = 0; // its row, by which tools are told apart
};

// The template of an item. That of a hair is its variant for a kind of hat, "Hair_Bob_1", or else its plain one.
std::string ModelNameOf(Ref<EquipmentItem> item, int hairType);
