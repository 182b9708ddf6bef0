/*
 * Turns a CharacterAppearenceData into visible parts and colours. For a character, Dress finds the
 * item and colours for each socket, and the functions for one socket pass them on to PutOn, which
 * hands them to the character. Equipping or unequipping an item edits the look first and then
 * applies the whole look again. LoadEquip finds items and colours in the same way, but fills an
 * EquipParts with templates instead of dressing a character.
 */
#include "characters/looks/character_outfit.h"
#include "characters/base/character_base.h"
#include "characters/looks/equip_parts.h"
#include "characters/npcs/npc_data.h"
#include "core/resources/resource_helper.h"
#include "engine/object/template.h"
#include "engine/render/renderer.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "world/traits/character_traits.h"

namespace CharacterHelper {
// ---- a whole outfit

static Ref<Blueprint::Equipment> ShownEquipment(const CharacterAppearenceData& look, Blueprint::Socket socket) {
    // Has to come before the lookup: a covered socket is shown empty even if the look has an item
    // for it.
    if (look.IsCovered(socket)) return nullptr;
    if (auto worn = At(look.Outfit, socket)) return worn;
    // Null here means that the socket has no default part. It then stays empty without a warning.
    auto standIn = EquipmentItem::DefaultPart(look.Gender, EquipmentItem::ToSocket(socket));
    if (standIn) DCon::LogWarning("A look has an unknown {0}: {1} is shown instead", Name(socket), standIn->Name);
    return standIn;
}

// The search accepts any row, so an unknown ID gives the first one. The result is null only if the
// table has no rows, which is why callers still check it.
template<class R> static Ref<R> RowOrFirst(int32_t id, const char* warning) {
    if (auto row = Row<R>(id)) return row;
    DCon::LogWarning(warning, id);
    return FindRow<R>([](auto&) { return true; });
}

static PartColors HairColorsOf(const CharacterAppearenceData& look) {
    auto row = RowOrFirst<Blueprint::HairColor>(
        look.HairColorRefID, "There is no hair colour {0}: the first one is shown instead");
    return row ? ColorsOf(*row) : PartColors();
}

static PartColors SkinColorsOf(const CharacterAppearenceData& look) {
    auto row = RowOrFirst<Blueprint::SkinColor>(
        look.SkinColorRefID, "There is no skin colour {0}: the first one is shown instead");
    if (!row) return {};
    // Skin has a single shade, so Color2 and Color3 keep their default values.
    return {.Color1 = ToEngineRGB(row->BaseColor), .RimColor = ToEngineRGB(row->RimColor), .RimPower = row->RimPower};
}

PartColors ColorsOf(const Blueprint::HairColor& row) {
    // A missing G or B shade falls back to ColorR, so a row that has only ColorR gives three equal
    // shades.
    auto shade = [&](Ref<Orvo::Color> color) { return ToEngineRGB(color ? color : row.ColorR); };
    return {ToEngineRGB(row.ColorR), shade(row.ColorG), shade(row.ColorB), ToEngineRGB(row.RimColor), row.RimPower};
}

static void Dress(Ref<CharacterAppearenceData> appearenceData, Ptr<CharacterBase> character,
    Blueprint::Socket playAnimSocket, bool keepTools) {
    using enum Blueprint::Socket;
    if (!appearenceData || !character) return;
    auto skin = SkinColorsOf(*appearenceData);
    for (auto socket : {Face, Body, HeadAcc, BodyAcc, RightHand, LeftHand, Hair}) { // hair last: it depends on the hat
        // Sockets are compared one by one, so at most one item plays its clip. Undefined isn't in
        // the list above and therefore plays none.
        bool playAnim = socket == playAnimSocket;
        auto item = ShownEquipment(*appearenceData, socket);
        // Only an empty hand is skipped. If the look has an item for that hand, it still replaces
        // the tool.
        if (!item && keepTools && IsHand(EquipmentItem::ToSocket(socket))) continue;
        if (!item)
            ChangeEmptyOutfit(character, socket);
        else if (socket == Hair)
            ChangeHairAndHairColor(character, item->ID, HairColorsOf(*appearenceData), playAnim);
        else
            ChangeOutfit(character, item->ID, skin.Color1, skin.RimColor, skin.RimPower, playAnim);
    }
}

void ApplyOutfit(
    Ref<CharacterAppearenceData> appearenceData, Ptr<CharacterBase> character, Blueprint::Socket playAnimSocket) {
    Dress(appearenceData, character, playAnimSocket, /*keepTools=*/false);
}

void ApplyOutfitKeepingTools(
    Ref<CharacterAppearenceData> appearenceData, Ptr<CharacterBase> character, Blueprint::Socket playAnimSocket) {
    Dress(appearenceData, character, playAnimSocket, /*keepTools=*/true);
}

Ref<CharacterAppearenceData> LookOfPreset(const Blueprint::PcPreset& preset) {
    auto look = New<CharacterAppearenceData>();
    look->Gender = preset.Gender;
    look->SetHairColor(preset.HairColorID);
    look->SetSkinColor(preset.SkinColorID);
    // A preset covers these four parts only. The hands and the body accessory stay as a new look
    // has them.
    for (int32_t part : {preset.Hair, preset.Face, preset.Body, preset.HeadAcc}) look->SetEquipment(part);
    return look;
}

// ---- one socket

static void PutOn(
    Ptr<CharacterBase> character, EquipmentSocket socket, Ref<EquipmentItem> item, PartColors colors, bool playAnim) {
    // Skinned parts take colours and an animation set. Items in other sockets take neither, so
    // `colors` has no effect on them. A null item empties the socket, with an empty name for the
    // animation set.
    if (IsSkinnedPart(socket))
        character->ChangeParts(socket, item, colors, item ? item->AnimSet : "", playAnim, /*forceReload=*/false);
    else if (socket != EquipmentSocket::Undefined)
        character->ChangeSocketItem(socket, item, playAnim);
}

static Ref<EquipmentItem> ItemOfRow(int32_t equipmentRefID, const char* warning) {
    // IDs below 1 stand for "no item" and give null silently. Only a positive ID without a row is
    // worth a warning, whose text needs {0} for the ID.
    if (equipmentRefID < 1) return nullptr;
    if (auto row = Row<Blueprint::Equipment>(equipmentRefID)) return EquipmentItem::New(row);
    DCon::LogWarning(warning, equipmentRefID);
    return nullptr;
}

void ChangeOutfit(Ptr<CharacterBase> character, int32_t equipmentRefID, Color skinTintColor, Color rimColor,
    float rimPower, bool playAnim) {
    // The socket comes from the item's row, not from the caller. Without an item the character
    // keeps what it wears; use ChangeEmptyOutfit to clear a socket.
    if (auto item = ItemOfRow(equipmentRefID, "Equipment is null: equipmentRefID={0}"))
        PutOn(character, item->Socket, item, {.Color1 = skinTintColor, .RimColor = rimColor, .RimPower = rimPower},
            playAnim);
}

void ChangeEmptyOutfit(Ptr<CharacterBase> character, Blueprint::Socket socket) {
    PutOn(character, EquipmentItem::ToSocket(socket), nullptr, {}, /*playAnim=*/false);
}

void ChangeHairAndHairColor(
    Ptr<CharacterBase> character, int32_t equipmentRefID, const PartColors& colors, bool playAnim) {
    // Passes on all the shades of the hair, whereas ChangeOutfit fills only Color1.
    if (auto item = ItemOfRow(equipmentRefID, "Hair Item is null : itemRefID={0}"))
        PutOn(character, item->Socket, item, colors, playAnim);
}

// ---- one item

static void Equip(
    Ref<CharacterAppearenceData> look, Ptr<CharacterBase> character, Ref<Blueprint::Equipment> row, bool playAnim) {
    if (!row) return;
    // The look has to change before ApplyOutfit reads it. All sockets are applied again, not just
    // this one, because an item can cover other sockets and a hat affects the hair. If there is no
    // character, Dress returns at once and only the look has changed.
    look->SetEquipment(row);
    ApplyOutfit(look, character, playAnim ? row->Socket : Blueprint::Socket::Undefined);
}

static void Unequip(Ref<CharacterAppearenceData> look, Ptr<CharacterBase> character, int32_t refID, bool playAnim) {
    auto row = Row<Blueprint::Equipment>(refID);
    if (!row) return;
    // The row only tells which socket to clear. If that socket has a default part and isn't
    // covered, ShownEquipment then shows the default instead of nothing.
    look->UnsetEquipment(row->Socket);
    ApplyOutfit(look, character, playAnim ? row->Socket : Blueprint::Socket::Undefined);
}

void EquipItem(Ref<AvatarData> avatar, Ref<Blueprint::Equipment> itemRef, bool playAnim) {
    Equip(avatar->Appearence, avatar->Character, itemRef, playAnim);
}

void EquipItem(Ref<AvatarData> avatar, int32_t equipmentRefID, bool playAnim) {
    // An unknown ID gives a null row, which Equip ignores.
    EquipItem(avatar, Row<Blueprint::Equipment>(equipmentRefID), playAnim);
}

void EquipItem(Ref<NpcData> npc, Ref<Blueprint::Equipment> itemRef, bool playAnim) {
    Equip(npc->appearence, npc->npc, itemRef, playAnim);
}

void UnequipItem(Ref<NpcData> npc, int32_t equipmentRefID, bool playAnim) {
    Unequip(npc->appearence, npc->npc, equipmentRefID, playAnim);
}

void UnequipItem(Ref<AvatarData> avatar, int32_t equipmentRefID, bool playAnim) {
    Unequip(avatar->Appearence, avatar->Character, equipmentRefID, playAnim);
}

// ---- colours

static std::vector<Ref<Material>> OwnMaterialsBelow(Ptr<SceneObject> part) {
    std::vector<Ref<Material>> all;
    // The empty list is what lets the colour functions accept a null part: their loops simply do
    // nothing.
    if (!part) return all;
    for (auto renderer : part->GetAllInChildren<Renderer>())
        std::ranges::copy(renderer->OwnMaterials(), std::back_inserter(all));
    return all;
}

void SetHairColor(Ptr<SceneObject> part, const PartColors& colors) {
    for (auto& material : OwnMaterialsBelow(part)) {
        if (!material->ShaderName().ends_with("Hair")) continue; // ribbons keep their colours
        // Color1, Color2 and Color3 hold the row's R, G and B colours, in the order in which
        // ColorsOf fills them.
        material->SetColor(Material::MainColor, colors.Color1);
        material->SetColor("_SubColorG", colors.Color2);
        material->SetColor("_SubColorB", colors.Color3);
        material->SetColor("_RimColor", colors.RimColor);
        material->SetFloat("_RimPower", colors.RimPower);
    }
}

void SetFaceSkinColor(Ptr<SceneObject> part, Color skinTintColor, Color rimColor, float rimPower) {
    // Unlike SetHairColor, this doesn't look at the shader: each material below the part gets the
    // skin's values.
    for (auto& material : OwnMaterialsBelow(part)) {
        material->SetColor("_SkinTint", skinTintColor);
        material->SetColor("_RimColor", rimColor);
        material->SetFloat("_RimPower", rimPower);
    }
}

void SetBodySkinColor(Ptr<SceneObject> part, Color skinTintColor, float rimPower) {
    // The body's rim colour is fixed. Callers choose only the tint and the rim power.
    SetFaceSkinColor(part, skinTintColor, Color::Of(0x41413C), rimPower);
}

// ---- models that only display an outfit

static Ref<Template> TemplateOf(Ref<Blueprint::Equipment> row, int hairType = 0) {
    if (!row) return nullptr;
    auto item = EquipmentItem::New(row);
    // The model's name depends on the hair type as well as on the item. Callers leave the type at
    // 0 for parts other than hair.
    return ResourceHelper::LoadCharacterPart(item, ModelNameOf(item, hairType));
}

void LoadEquip(Ptr<EquipParts> equipParts, Ref<CharacterAppearenceData> appearenceData, bool useGradeFx) {
    using enum Blueprint::Socket;
    auto& look = *appearenceData;
    auto& figure = *equipParts;
    auto hat = ShownEquipment(look, HeadAcc), face = ShownEquipment(look, Face), body = ShownEquipment(look, Body);
    // The figure is emptied first, and Load comes last, once all the fields below have their new
    // values.
    figure.UnLoad();
    figure.templateBone = ResourceHelper::LoadTemplate(E_BUNDLE_TYPE::CharacterAnimation, -1, "Bone_human");
    figure.templateHeadAcc = TemplateOf(hat);
    // The hat decides which model of the hair is used. Without a hat, or if the hat's socket is
    // covered, the type is 0.
    figure.templateHair = TemplateOf(ShownEquipment(look, Hair), hat ? hat->LinkedHairType : 0);
    figure.templateFace = TemplateOf(face);
    figure.templateCloth = TemplateOf(body);
    figure.templateBodyAcc = TemplateOf(ShownEquipment(look, BodyAcc));
    figure.faceBundleNumber = face ? face->BundleNumber : 0;
    // The grade is passed on only if the caller wants its effect and a body is shown. Otherwise it
    // is Undefined.
    figure.clothGrade = body && useGradeFx ? body->Grade : Blueprint::EquipmentGrade::Undefined;
    if (figure.templateHair) figure.SetHairColors(HairColorsOf(look));
    auto skin = SkinColorsOf(look);
    figure.colorSkinTint = skin.Color1;
    figure.skinRimPower = skin.RimPower;
    // Load is called right here, so the figure needn't load itself later.
    figure.loadOnStart = false;
    figure.Load();
}

void LoadEquipOnMannequin(Ptr<EquipParts> equipParts, const std::vector<int32_t>& outfits, bool useGradeFx) {
    using enum Blueprint::Socket;
    std::map<Blueprint::Socket, int32_t> chosen;
    // Keeps one item per socket: if two IDs share a socket, the later one wins. IDs without a row
    // are dropped.
    for (int32_t id : outfits)
        if (auto row = Row<Blueprint::Equipment>(id)) chosen[row->Socket] = id;
    // The mannequin's own face, hair, body and colours come from the trait on this piece of
    // furniture, not from the player's look.
    auto furniture = PrototypeOf(ResourceHelper::LoadTemplate(E_BUNDLE_TYPE::Furniture, 1, "FT_Mannequin01"));
    auto mannequin = furniture ? furniture->Get<TraitMannequin>() : nullptr;
    if (!mannequin) return DCon::LogError("There is no mannequin");
    auto gender = DataManager::Instance().MyAvatar->Appearence->Gender;
    // Reading a missing socket with [] adds an entry with 0. If `outfits` has only a body with ID
    // 12, the IDs passed are 12, 0 and 0.
    auto look = GetMannequinAppearence(*mannequin, gender, chosen[Body], chosen[HeadAcc], chosen[BodyAcc]);
    LoadEquip(equipParts, look, useGradeFx);
}

Ref<CharacterAppearenceData> GetMannequinAppearence(const TraitMannequin& traitMannequin, Blueprint::Gender gender,
    int32_t bodyRefID, int32_t headAccRefID, int32_t bodyAccRefID) {
    auto& own = traitMannequin;
    bool male = gender == Blueprint::Gender::Male;
    auto look = New<CharacterAppearenceData>();
    look->Gender = gender;
    look->SetHairColor(male ? own.PartMaleHairColorRefID : own.PartFemaleHairColorRefID);
    look->SetSkinColor(male ? own.PartMaleSkinColorRefID : own.PartFemaleSkinColorRefID);
    look->SetEquipment(male ? own.PartMaleFaceID : own.PartFemaleFaceID);
    look->SetEquipment(male ? own.PartMaleBodyID : own.PartFemaleBodyID);
    look->SetEquipment(male ? own.PartMaleHairID : own.PartFemaleHairID);
    // The requested items come after the mannequin's own parts, so that a requested body replaces
    // the mannequin's.
    for (int32_t id : {bodyRefID, headAccRefID, bodyAccRefID}) look->SetEquipment(id);
    return look;
}
}
