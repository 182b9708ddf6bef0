/*
 * Finds the images for the user interface and prepares the animation of a selected thing. Apart
 * from the loading tips, pictures are looked up by Find, which prefers the asset bundle to the
 * built-in sprites, and those to other built-in assets. FindInFolder and Icon build the path for
 * it and differ when nothing is found: both log it, but the first returns null and the second
 * draws a substitute. The functions for a table row's ID read the row, then call those that go by
 * name.
 */
#include "core/assets/asset_bundle_loader.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/guard.h"
#include "engine/render/flat/icons.h"
#include "engine/render/flat/sprite_atlas.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/random.h"
#include "foundation/text/format.h"
#include "foundation/text/json_util.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/specialty.h"
#include "protocol/table.h"

namespace ResourceHelper {
// Returns the sprite as an image of its own. If it fills its whole sheet, returns the sheet without copying it.
static Picture CutOut(const gfx::Sprite& sprite) {
    // Comparing sizes is enough, since a part as large as the sheet can only begin at its corner.
    // A 64 x 64 part of a 64 x 64 sheet gives the sheet itself; from a 512 x 512 sheet, it is
    // cropped.
    auto& sheet = sprite.image;
    bool isWhole = int(sprite.part.w) == sheet->width && int(sprite.part.h) == sheet->height;
    return isWhole ? sheet : sheet->Crop(sprite.part);
}

// Returns the built-in sprite with this name as an image, or null if there is none. For Icons/Carrot, this is the
// Carrot or IcCarrot sprite.
static Picture FromSprites(const std::string& name) {
    // Keeps the images that were already cut out. The keys are addresses, so the sprites must not
    // move while this map is in use.
    struct Cut final : Obj {
        std::map<const gfx::Sprite*, Picture> pictures;
    };
    static PerGame<Cut> cut;
    // Drops the folder, so Head/Fox and Misc/Fox lead to the same sprite. Without a slash, rfind
    // returns npos, and npos + 1 wraps round to 0, which keeps the whole name.
    std::string file = name.substr(name.rfind('/') + 1);
    for (auto& spriteName : {file, "Ic" + file})
        if (auto* sprite = gfx::Sprites->Find(spriteName)) {
            // This is a reference into the map, where [] adds an empty entry for a new sprite. The
            // assignment below therefore fills the cache, and later calls return the same image.
            auto& picture = cut->pictures[sprite];
            if (!picture) picture = CutOut(*sprite);
            return picture;
        }
    return nullptr;
}

static Picture Find(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& name) {
    // Only an image in the bundle takes precedence over a sprite. Contains is false for built-in
    // assets, so a sprite is preferred to a built-in image with the same name.
    if (!GetAssetBundleLoader()->Contains(bundleType, bundleNumber, name, gfx::Image::Kind))
        if (auto picture = FromSprites(name)) return picture;
    return Load<gfx::Image>(bundleType, bundleNumber, name);
}

static Picture FindInFolder(const std::string& folder, const std::string& name, int bundleNumber) {
    std::string path = folder + "/" + name;
    auto picture = Find(E_BUNDLE_TYPE::GUITex, bundleNumber, path);
    // An empty name means that no picture is wanted, so it isn't logged.
    if (!picture && !name.empty()) LogException("missing picture", path.c_str());
    return picture;
}

// Returns the icon of a thing. If there is no image for it, draws an icon that depends on its name.
static Picture Icon(const char* kind, E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& name) {
    // Without a name, the result is null and not a drawn icon, so callers still have to allow for
    // null.
    if (name.empty()) return nullptr;
    // Item images lie at the top of their bundle, the others in a folder. The item Carrot is
    // looked up as Carrot, the furniture Stool as Icons/Stool.
    std::string folder = bundleType == E_BUNDLE_TYPE::GUITexItem ? "" : "Icons/";
    if (auto picture = Find(bundleType, bundleNumber, folder + name)) return picture;
    DCon::LogWarning("Cannot find {0} texture: Name={1}", kind, name);
    return gfx::IconFor(name);
}

Picture GetHeadImageFrameTexture(const std::string& textureName) {
    return FindInFolder("HeadImageFrame", textureName, -1);
}

Picture GetHeadImageFrameTexture(int id) { return GetHeadImageFrameTexture("Texture" + std::to_string(id)); }

Picture GetEmotionTexture(const std::string& textureName) { return FindInFolder("Emotion", textureName, 0); }

Picture GetEmotionSprite(const std::string& textureName) { return GetEmotionTexture(textureName); }

Picture GetActionButtonTexture(const std::string& textureName) { return FindInFolder("ActionButton", textureName, -1); }

Picture GetMiscTexture(const std::string& textureName) { return FindInFolder("Misc", textureName, -1); }

Picture GetQuestInfoTexture(const std::string& textureName) { return FindInFolder("QuestInfo", textureName, -1); }

Picture GetBingoIconTexture(const std::string& textureName) { return FindInFolder("Bingo", textureName, 0); }

Picture GetDwellerIconTexture(const std::string& textureName) { return FindInFolder("NpcIllu", textureName, 0); }

Picture GetNpcIconTexture(const std::string& textureName) { return FindInFolder("NpcFace", textureName, -1); }

Picture Get3DCharacterBGTexture(const std::string& textureName) { return FindInFolder("CharacterBg", textureName, -1); }

Picture GetAchievementTexture(const std::string& textureName) { return FindInFolder("Achievement", textureName, -1); }

Picture GetMissionCenterTexture(const std::string& textureName) { return FindInFolder("Misson", textureName, -1); }

Picture GetHeadTexture(const std::string& textureName) { return FindInFolder("Head", textureName, -1); }

Picture GetPropStoreThemeTexture(const std::string& textureName) { return FindInFolder("Proptheme", textureName, 0); }

Picture GetPropThemeIconTexture(const std::string& textureName) {
    return FindInFolder("PropThemeIcons", textureName, 1);
}

Picture GetSkillTexture(const std::string& textureName) { return FindInFolder("Skill", textureName, -1); }

Picture GetFactorySkillTexture(const std::string& textureName) { return FindInFolder("FactorySkill", textureName, -1); }

Picture GetGuildRaceTexture(const std::string& textureName) { return FindInFolder("GuildRaceIcon", textureName, -1); }

Picture GetGlobalEventTexture(const std::string& textureName) { return FindInFolder("GlobalEvent", textureName, -1); }

Picture GetExcitingShotTexture(const std::string& texName) { return FindInFolder("ExcitingShots", texName, 1); }

Picture GetMultiTownTexture(const std::string& texName) { return FindInFolder("MultiTown", texName, 1); }

Picture GetFAQTexture(int bundleNumber, const std::string& textureName) {
    return FindInFolder("Faq", textureName, bundleNumber);
}

// D3 pads the ID to three digits: 7 gives FamilyFrames/Family_Frame_007. The frame's mask has the
// same number, so one frameRefID serves both functions.
Picture GetEmblemFrameTexture(int frameRefID) {
    return FindInFolder("FamilyFrames", Format("Family_Frame_{0:D3}", frameRefID), 1);
}

Picture GetEmblemMaskTexture(int frameRefID) {
    return FindInFolder("FamilyFrames", Format("Family_FrameMask_{0:D3}", frameRefID), 1);
}

Picture GetEmblemPatternTexture(int patternRefID) {
    return FindInFolder("FamilyPatterns", Format("Family_Pattern_{0:D3}", patternRefID), 1);
}

Picture GetEmblemBadgeTexture(int patternRefID) {
    return FindInFolder("FamilyBadges", Format("Family_Badge_{0:D3}", patternRefID), 1);
}

// ---- icons of things, by name

Picture GetBuildingExteriorIconTextureByName(int bundleNumber, const std::string& itemName) {
    return Icon("building icon", E_BUNDLE_TYPE::BuildingExterior, bundleNumber, itemName);
}

Picture GetPropIconTextureByName(int bundleNumber, const std::string& itemName) {
    return Icon("prop icon", E_BUNDLE_TYPE::Prop, bundleNumber, itemName);
}

Picture GetFieldDecoIconTextureByName(int bundleNumber, const std::string& itemName) {
    return Icon("field deco icon", E_BUNDLE_TYPE::FieldDeco, bundleNumber, itemName);
}

Picture GetFactoryIconTextureByName(int bundleNumber, const std::string& itemName) {
    return Icon("factory icon", E_BUNDLE_TYPE::Factory, bundleNumber, itemName);
}

Picture GetEquipmentIconTextureByName(int bundleNumber, const std::string& itemName) {
    return Icon("equipment icon", E_BUNDLE_TYPE::CharacterEquipment, bundleNumber, itemName);
}

Picture GetFurnitureIconTextureByName(int bundleNumber, const std::string& itemName) {
    return Icon("furniture icon", E_BUNDLE_TYPE::Furniture, bundleNumber, itemName);
}

Picture GetHairTexture(int bundleNumber, const std::string& textureName) {
    return Icon("hair icon", E_BUNDLE_TYPE::CharacterHairParts, bundleNumber, textureName);
}

Picture GetFaceTexture(int bundleNumber, const std::string& textureName) {
    return Icon("face icon", E_BUNDLE_TYPE::CharacterFaceParts, bundleNumber, textureName);
}

Picture GetFishIconTexture(const std::string& textureName) {
    return Icon("fish icon", E_BUNDLE_TYPE::Animal, 0, textureName);
}

Picture GetItemIconTextureByName(const std::string& itemName) {
    return Icon("item icon", E_BUNDLE_TYPE::GUITexItem, -1, itemName);
}

// Like GetItemIconTextureByName, but with the caller's bundle number. The parameters are in the
// opposite order to those of the other icon functions.
Picture GetEventTicketTexture(const std::string& itemName, int bundleNumber) {
    return Icon("Event Ticket", E_BUNDLE_TYPE::GUITexItem, bundleNumber, itemName);
}

// ---- icons of things, by ID

Picture GetMissingItemIconTexture() {
    // Find is used instead of Icon, which would draw a substitute and so never reach the Missing
    // sprite.
    auto picture = Find(E_BUNDLE_TYPE::GUITexItem, -1, "QuestInfo_001");
    return picture ? picture : FromSprites("Missing");
}

// Only a missing row gives the placeholder. If the row exists but its image doesn't, the function
// called by `icon` decides the result.
template<class R, class F> static Picture IconOf(int refID, F icon) {
    auto row = Row<R>(refID);
    return row ? icon(*row) : GetMissingItemIconTexture();
}

Picture GetStuffIconTextureById(int refID) {
    return IconOf<Blueprint::Stuff>(refID, [](auto& stuff) { return GetItemIconTextureByName(stuff.Name); });
}

// The icon goes by the row's Exterior, not by a Name as for furniture and equipment.
Picture GetFieldDecoIconTextureById(int refID) {
    return IconOf<Blueprint::Artifact>(
        refID, [](auto& deco) { return GetFieldDecoIconTextureByName(deco.BundleNumber, deco.Exterior); });
}

Picture GetFurnitureIconTextureById(int refID) {
    return IconOf<Blueprint::Furniture>(
        refID, [](auto& piece) { return GetFurnitureIconTextureByName(piece.BundleNumber, piece.Name); });
}

Picture GetEquipmentIconTextureById(int refID) {
    return IconOf<Blueprint::Equipment>(
        refID, [](auto& piece) { return GetEquipmentIconTextureByName(piece.BundleNumber, piece.Name); });
}

Picture GetSpecialtyTextureById(int refID) { // specialties' icons are stored with those of the decorations
    return IconOf<Blueprint::Specialty>(
        refID, [](auto& maker) { return GetFieldDecoIconTextureByName(maker.BundleNumber, maker.Exterior); });
}

Picture GetTicketIconTextureById(int refID) { return GetTicketIconTextureByTicketRef(Row<Blueprint::Ticket>(refID)); }

Picture GetTicketIconTextureByTicketRef(Ref<Blueprint::Ticket> ticketRef) {
    using enum Blueprint::TicketType;
    if (!ticketRef) return GetMissingItemIconTexture();
    // Finds the icon of what a design makes, in two steps. The ticket's ID is also that of its
    // CraftDesign row, whose Product is an ID in the table that `icon` reads. For a CraftDesign_F
    // ticket with the ID 40, design 40 with the Product 812 leads to furniture 812. A missing row
    // in either step gives the placeholder.
    auto product = [&](Picture (*icon)(int)) {
        return IconOf<Blueprint::CraftDesign>(ticketRef->ID, [=](auto& design) { return icon(design.Product); });
    };
    switch (ticketRef->Type) {
    // Unlike the default case, this can return null, because FindInFolder draws no substitute.
    case Dweller: return GetNpcIconTexture(ticketRef->Name);
    case CraftDesign_A: return product(GetFieldDecoIconTextureById);
    case CraftDesign_F: return product(GetFurnitureIconTextureById);
    case CraftDesign_E: return product(GetEquipmentIconTextureById);
    default: return GetItemIconTextureByName(ticketRef->Name);
    }
}

// ---- tips

static int HighestTipNumber() { // tips.txt contains {"MaxImageNumber": "5"}
    // Stays 0 if there is no file or no suitable entry, which leaves tip 0 as the only choice.
    int last = 0;
    auto loader = GetAssetBundleLoader();
    if (!loader->Contains(E_BUNDLE_TYPE::GUITex, 0, "Tip/tips.txt")) return last;
    auto tips = JsonUtil::Read(Load<TextAsset>(E_BUNDLE_TYPE::GUITex, 0, "Tip/tips.txt")->text);
    // The number has to be a JSON string, as in the example above; a plain JSON number is ignored.
    if (auto number = tips.find("MaxImageNumber"); number != tips.end() && number->is_string())
        Parse(number->get<std::string>(), last);
    // A negative number would leave GetLoadingTipTexture without a valid range to choose from.
    return std::max(last, 0);
}

Picture GetLoadingTipTexture(int& tipNumber) {
    // The + 1 is needed because Range excludes its upper bound. With 5 in the file, the result is
    // 0 to 5, so there are six tips.
    tipNumber = Random::Range(0, HighestTipNumber() + 1);
    std::string picture = "Tip/tip_" + std::to_string(tipNumber);
    // FindInFolder isn't used, since it would log each tip that has no image.
    bool hasPicture = GetAssetBundleLoader()->Contains(E_BUNDLE_TYPE::GUITex, 0, picture, gfx::Image::Kind);
    return hasPicture ? Load<gfx::Image>(E_BUNDLE_TYPE::GUITex, 0, picture) : nullptr; // a tip may have no image
}

Ptr<gfx::SpriteAtlas> GetWidgetAtlas(const std::string&) { return &*gfx::Sprites; }

// ---- the animation of a selected thing

static Ptr<ClipPlayer> AddFocusClip(Object target, const std::string& clip) {
    // Every variant of the clip is added under this one name, so callers can play it without
    // knowing which was chosen.
    constexpr char name[] = "SelectTarget_Focus";
    auto part = target->Find("DRT");
    if (!part) return nullptr;
    auto player = part->GetOrAdd<ClipPlayer>();
    player->playsAutomatically = false;
    // A thing may be passed here repeatedly, so the clip is added only once. One added earlier
    // stays, even if this call asks for another variant.
    if (!player->State(name)) player->AddClip(AnimationClip::Find(clip), name);
    return player;
}

Ptr<ClipPlayer> AddTouchAnim(Object target, bool small) {
    return AddFocusClip(target, small ? "SelectTarget/FocusSmall" : "SelectTarget/Focus");
}

Ptr<ClipPlayer> AddTouchIndoorAnim(Object target) { return AddFocusClip(target, "SelectTarget/FocusIndoor"); }
}
