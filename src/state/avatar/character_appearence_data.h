#pragma once
#include "protocol/names.h"
#include <map>

// How a character looks: what it wears in each socket, and its colours. A piece may cover other sockets; what is worn
// there stays, and is seen again when the piece is taken off.
class CharacterAppearenceData : public Obj {
public:
    CharacterAppearenceData();
    void Initialize(); // wears nothing; gender and colours stay
    void CopyFrom(const CharacterAppearenceData& appearenceData);
    void CopyFrom(Blueprint::Gender gender, Ref<Orvo::AvatarOutfit> outfitData);

    Blueprint::Gender Gender = {};
    std::map<Blueprint::Socket, Ref<Blueprint::Equipment>> Outfit; // every socket; null: nothing
    int32_t HairColorRefID = 0, SkinColorRefID = 0;

    void SetHairColor(int32_t hairColorRefID) { HairColorRefID = hairColorRefID; }
    void SetSkinColor(int32_t skinColorRefID) { SkinColorRefID = skinColorRefID; }
    void SetEquipment(int32_t equipmentRefID); // nothing happens without such a row
    void SetEquipment(Ref<Blueprint::Equipment> equipmentRef);
    void UnsetEquipment(Blueprint::Socket socket) { Outfit[socket] = nullptr; }

    bool IsInvisible(Blueprint::Socket socket) const; // covered
    Ref<Blueprint::Equipment> GetVisibleEquippment(Blueprint::Socket socket) const;
    bool CanEquippable(Ref<Blueprint::Equipment> equipmentRef) const; // not under, nor over, what is covered
    bool IsEquipped(int32_t equipmentRefID) const;
    Ref<Orvo::AvatarOutfit> GetAvatarOutfit() const; // without what is in the hands

private:
    int32_t Covered() const; // the sockets' bits
};

class AvatarAppearenceData final : public CharacterAppearenceData {};
