// Dresses characters, and models that only display an outfit.
#pragma once
#include "characters/looks/equipment_resource.h"

class AvatarData;
class CharacterAppearenceData;
class CharacterBase;
class EquipParts;
class NpcData;
class TraitMannequin;

namespace CharacterHelper {
// Changes the items in all sockets. If `playAnimSocket` gets another item, the character plays a clip. If the hair,
// face, body, hair colour or skin colour is unknown, uses the default and logs a warning. To hide the hair, face or
// body, wear an item that covers it.
void ApplyOutfit(
    Ref<CharacterAppearenceData> appearenceData, Ptr<CharacterBase> character, Blueprint::Socket playAnimSocket = {});
// Like ApplyOutfit, but a tool in the character's hand stays there. Use this for players who are already in the scene,
// because a server response may change their clothes while they are at work.
void ApplyOutfitKeepingTools(
    Ref<CharacterAppearenceData> appearenceData, Ptr<CharacterBase> character, Blueprint::Socket playAnimSocket = {});
Ref<CharacterAppearenceData> LookOfPreset(const Blueprint::PcPreset& preset);

// These functions change one socket of the character, but not its CharacterAppearenceData. For an unknown item, they
// log a warning.
void ChangeOutfit(Ptr<CharacterBase> character, int32_t equipmentRefID, Color skinTintColor, Color rimColor,
    float rimPower, bool playAnim);
void ChangeEmptyOutfit(Ptr<CharacterBase> character, Blueprint::Socket socket);
void ChangeHairAndHairColor(
    Ptr<CharacterBase> character, int32_t equipmentRefID, const PartColors& colors, bool playAnim);
PartColors ColorsOf(const Blueprint::HairColor& row);

// These functions change one item in the CharacterAppearenceData, and call ApplyOutfit if the character is in the
// scene. An unknown item has no effect.
void EquipItem(Ref<AvatarData> avatar, Ref<Blueprint::Equipment> itemRef, bool playAnim);
void EquipItem(Ref<AvatarData> avatar, int32_t equipmentRefID, bool playAnim);
void EquipItem(Ref<NpcData> npc, Ref<Blueprint::Equipment> itemRef, bool playAnim);
void UnequipItem(Ref<AvatarData> avatar, int32_t equipmentRefID, bool playAnim);
void UnequipItem(Ref<NpcData> npc, int32_t equipmentRefID, bool playAnim);

// These functions change the materials of `part` and its children. `part` may be null. SetHairColor only changes
// materials with a hair shader.
void SetHairColor(Ptr<SceneObject> part, const PartColors& colors);
void SetFaceSkinColor(Ptr<SceneObject> part, Color skinTintColor, Color rimColor, float rimPower);
void SetBodySkinColor(Ptr<SceneObject> part, Color skinTintColor, float rimPower);

void LoadEquip(Ptr<EquipParts> equipParts, Ref<CharacterAppearenceData> appearenceData, bool useGradeFx);
// Shows the clothes and accessories in `outfits` on a mannequin of the player's gender.
void LoadEquipOnMannequin(Ptr<EquipParts> equipParts, const std::vector<int32_t>& outfits, bool useGradeFx);
Ref<CharacterAppearenceData> GetMannequinAppearence(const TraitMannequin& traitMannequin, Blueprint::Gender gender,
    int32_t bodyRefID, int32_t headAccRefID, int32_t bodyAccRefID);
}
