#pragma once
#include "protocol/names.h"
#include <map>

// What a character looks like: what it wears in each socket, and its colours. An item can cover other sockets. What is
// worn there stays on, and is visible again when the item is taken off.
class CharacterAppearenceData : public Obj {
public:
    CharacterAppearenceData();
    void Initialize(); // takes everything off, but keeps the gender and the colours
    void CopyFrom(const CharacterAppearenceData& appearenceData);
    void CopyFrom(Blueprint::Gender gender, Ref<Orvo::AvatarOutfit> outfitData);

    Blueprint::Gender Gender = {};
    std::map<Blueprint::Socket, Ref<Blueprint::Equipment>> Outfit; // contains all sockets; null: nothing is worn there
    int32_t HairColorRefID = 0, SkinColorRefID = 0;

    void SetHairColor(int32_t hairColorRefID) { HairColorRefID = hairColorRefID; }
    void SetSkinColor(int32_t skinColorRefID) { SkinColorRefID = skinColorRefID; }
    void SetEquipment(int32_t equipmentRefID); // does nothing if there is no such row
    void SetEquipment(Ref<Blueprint::Equipment> equipmentRef);
    void UnsetEquipment(Blueprint::Socket socket) { Outfit[socket] = nullptr; }

    bool IsCovered(Blueprint::Socket socket) const; // a worn item covers the socket
    Ref<Blueprint::Equipment> GetVisibleEquippment(Blueprint::Socket socket) const;
    // Returns false if the item's socket, or a socket that the item would cover, is already covered.
    bool CanEquippable(Ref<Blueprint::Equipment> equipmentRef) const;
    bool IsEquipped(int32_t equipmentRefID) const;
    Ref<Orvo::AvatarOutfit> GetAvatarOutfit() const; // without the items in the hands

private:
    int32_t CoveredSockets() const; // the covered sockets, as bits
};

class AvatarAppearenceData final : public CharacterAppearenceData {};
