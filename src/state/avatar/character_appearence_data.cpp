#include "state/avatar/character_appearence_data.h"
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include <algorithm>

CharacterAppearenceData::CharacterAppearenceData() { Initialize(); }

void CharacterAppearenceData::Initialize() {
    using enum Blueprint::Socket;
    for (auto socket : {Hair, Face, Body, HeadAcc, BodyAcc, RightHand, LeftHand}) Outfit[socket] = nullptr;
}

void CharacterAppearenceData::CopyFrom(const CharacterAppearenceData& other) { *this = other; }

void CharacterAppearenceData::CopyFrom(Blueprint::Gender gender, Ref<Orvo::AvatarOutfit> outfitData) {
    Initialize();
    Gender = gender;
    HairColorRefID = outfitData->HairColorRef;
    SkinColorRefID = outfitData->SkinColorRef;
    for (int32_t ref :
        {outfitData->HairRef, outfitData->FaceRef, outfitData->BodyRef, outfitData->HeadAccRef, outfitData->BodyAccRef})
        SetEquipment(ref);
}

void CharacterAppearenceData::SetEquipment(int32_t equipmentRefID) {
    if (equipmentRefID > 0) SetEquipment(Row<Blueprint::Equipment>(equipmentRefID));
}

void CharacterAppearenceData::SetEquipment(Ref<Blueprint::Equipment> equipmentRef) {
    if (equipmentRef) Outfit[equipmentRef->Socket] = equipmentRef;
}

int32_t CharacterAppearenceData::CoveredSockets() const {
    int32_t covered = 0;
    for (auto& [socket, worn] : Outfit)
        if (worn) covered |= worn->ClearParts;
    return covered;
}

bool CharacterAppearenceData::IsCovered(Blueprint::Socket socket) const { return CoveredSockets() & int32_t(socket); }

Ref<Blueprint::Equipment> CharacterAppearenceData::GetVisibleEquippment(Blueprint::Socket socket) const {
    return IsCovered(socket) ? nullptr : Outfit.at(socket);
}

bool CharacterAppearenceData::CanEquippable(Ref<Blueprint::Equipment> equipmentRef) const {
    return !(CoveredSockets() & (int32_t(equipmentRef->Socket) | equipmentRef->ClearParts));
}

bool CharacterAppearenceData::IsEquipped(int32_t equipmentRefID) const {
    return std::ranges::any_of(Outfit, [=](auto& worn) { return worn.second && worn.second->ID == equipmentRefID; });
}

static int32_t IdOf(const Ref<Blueprint::Equipment>& worn) { return worn ? worn->ID : 0; }

Ref<Orvo::AvatarOutfit> CharacterAppearenceData::GetAvatarOutfit() const {
    using enum Blueprint::Socket;
    auto outfit = New<Orvo::AvatarOutfit>();
    outfit->HairRef = IdOf(Outfit.at(Hair));
    outfit->FaceRef = IdOf(Outfit.at(Face));
    outfit->BodyRef = IdOf(Outfit.at(Body));
    outfit->HeadAccRef = IdOf(Outfit.at(HeadAcc));
    outfit->BodyAccRef = IdOf(Outfit.at(BodyAcc));
    outfit->HairColorRef = HairColorRefID;
    outfit->SkinColorRef = SkinColorRefID;
    return outfit;
}
