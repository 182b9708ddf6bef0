// Dresses characters, and the figures that only show a look.
#pragma once
#include "characters/looks/equipment_resource.h"

class AvatarData;
class CharacterAppearenceData;
class CharacterBase;
class EquipParts;
class NpcData;
class TraitMannequin;

namespace CharacterHelper {
// All sockets; only the change of `playAnimSocket` is acted out. Where hair, face, body or the colour of the hair are
// unknown, the default serves, with a warning: who is to go without one wears a piece that covers it.
void ApplyOutfit(
    Ref<CharacterAppearenceData> appearenceData, Ptr<CharacterBase> character, Blueprint::Socket playAnimSocket = {});
Ref<CharacterAppearenceData> LookOfPreset(const Blueprint::PcPreset& preset);

// One socket, without a change of the appearance. An unknown item is a warning.
void ChangeOutfit(Ptr<CharacterBase> character, int32_t equipmentRefID, Color skinTintColor, Color rimColor,
    float rimPower, bool playAnim);
void ChangeEmptyOutfit(Ptr<CharacterBase> character, Blueprint::Socket socket);
void ChangeHairAndHairColor(
    Ptr<CharacterBase> character, int32_t equipmentRefID, const PartColors& colors, bool playAnim);
PartColors ColorsOf(const Blueprint::HairColor& row);

// One piece: in the appearance, and on the character if it is in the scene. An unknown item changes nothing.
void EquipItem(Ref<AvatarData> avatar, Ref<Blueprint::Equipment> itemRef, bool playAnim);
void EquipItem(Ref<AvatarData> avatar, int32_t equipmentRefID, bool playAnim);
void EquipItem(Ref<NpcData> npc, Ref<Blueprint::Equipment> itemRef, bool playAnim);
void UnequipItem(Ref<AvatarData> avatar, int32_t equipmentRefID, bool playAnim);
void UnequipItem(Ref<NpcData> npc, int32_t equipmentRefID, bool playAnim);

// The materials of all that lies below `part`, which may be missing.
void SetHairColor(Ptr<SceneObject> part, const PartColors& colors);
void SetFaceSkinColor(Ptr<SceneObject> part, Color skinTintColor, Color rimColor, float rimPower);
void SetBodySkinColor(Ptr<SceneObject> part, Color skinTintColor, float rimPower);

void LoadEquip(Ptr<EquipParts> equipParts, Ref<CharacterAppearenceData> appearenceData, bool useGradeFx);
// The clothes and accessories among `outfits`, on a mannequin of the player's gender.
void LoadEquipOnMannequin(Ptr<EquipParts> equipParts, const std::vector<int32_t>& outfits, bool useGradeFx);
Ref<CharacterAppearenceData> GetMannequinAppearence(const TraitMannequin& traitMannequin, Blueprint::Gender gender,
    int32_t bodyRefID, int32_t headAccRefID, int32_t bodyAccRefID);
}
