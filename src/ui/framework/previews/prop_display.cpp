/*
 * Builds the object for a shop item, places it on the turntable, sets the light and returns a
 * camera size. Artifacts, specialties and factory skins go through SetModel, which derives height
 * and size from the footprint. Furniture has its own light, a stand and two fixed sizes, while
 * wallpaper and floors become a surface of a sample room. The room is kept in interiorObject and
 * other items in propObject, and ShownObject and AutoRotate depend on that difference.
 */
#include "ui/framework/previews/prop_display.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "engine/tween/tween_player.h"
#include "protocol/artifact.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/specialty.h"
#include "protocol/town.h"
#include "world/action_points/trait_prop_fx_actor_co_play.h"
#include "world/effects/trait_prop_fx_actor_n_play.h"
#include "world/effects/trait_prop_fx_actor_play.h"
#include "world/effects/trait_prop_fx_actor_swing.h"
#include "world/effects/trait_prop_fx_dice.h"
#include "world/effects/trait_prop_fx_touch.h"
#include "world/interiors/shop_display.h"
#include "world/objects/go_helper.h"
#include "world/traits/model_traits.h"

COMPONENT(PropDisplay, Component)

static constexpr float SizeOfEmptyStage = 1, SizeOfRoom = 5.5f;
static constexpr Vec3 PlaceOfStage{0, -0.5f, 12};

// Position and rotation are relative to the parent, so call this after parenting, and before
// setting an angle that should last.
static void BringOnStage(Ptr<SceneObject> thing) {
    GOHelper::ForeachRecursively(thing, [](Ptr<SceneObject> part) { GOHelper::SetAs3DGUIObject(part); });
    thing->position = {};
    thing->rotation = {};
}

// The light is found through the parent, so this component must sit beside "Camera" on the stage.
void PropDisplay::SetLight(Color color, float intensity) {
    auto light = object->Parent()->Find("Camera/Light")->Get<Light>();
    light->color = color;
    light->intensity = intensity;
}

// Without a model this returns early and leaves the light and the turntable as they were.
float PropDisplay::SetModel(Ptr<SceneObject> model, float cells) {
    constexpr float LargestSide = 8, LowestPlace = -1.8f, SmallestSize = 4.2f, LargestSize = 10.2f;
    propObject = model;
    if (!propObject) return SizeOfEmptyStage;
    SetLight(Color::Of(0xD6CDBE), 1.1f);
    propObject->SetParent(object);
    BringOnStage(propObject);
    // Maps the side of a square with the same area to 0..1: 1 cell gives 0, 16 cells give (4 - 1)
    // / 7 = 0.43, and 64 or more give 1.
    float largeness = std::clamp((std::sqrt(cells) - 1) / (LargestSide - 1), 0.f, 1.f);
    object->position = PlaceOfStage;
    // Larger items stand lower. The two curves differ: at 16 cells the height is already about
    // -1.3, while the size below has only grown to about 5.5.
    object->position.y = TweenCurve(TweenType::easeOutSine, PlaceOfStage.y, LowestPlace, largeness);
    PlayPreview(propObject);
    return TweenCurve(TweenType::easeInSine, SmallestSize, LargestSize, largeness);
}

static Ptr<SceneObject> CreateForStage(const Blueprint::Artifact& row, Ptr<SceneObject> stage) {
    using enum Blueprint::ArtifactType;
    if (row.Type != FloorTile && row.Type != Fence && row.Type != Waterway)
        return ResourceHelper::CreateFieldDeco(row.BundleNumber, row.Exterior, stage);
    // These types come as a tile with several shapes, of which one may be visible. The tile can be
    // null, which SetModel accepts.
    auto tile = ResourceHelper::CreateFloorTile(0, row.ID, row.Exterior, stage);
    if (tile)
        for (auto& shape : ToEnumerable(tile)) shape->SetActive(shape->name == "01"); // a tile without neighbours
    return tile;
}

float PropDisplay::SetPropData(Ref<Blueprint::Artifact> itemData) {
    return SetModel(CreateForStage(*itemData, object), itemData->Area->X * itemData->Area->Y);
}

float PropDisplay::SetSpecialtyData(Ref<Blueprint::Specialty> itemData) {
    auto maker = ResourceHelper::CreateFieldDeco(itemData->BundleNumber, itemData->Exterior, object);
    return SetModel(maker, float(itemData->Area->Width * itemData->Area->Height));
}

float PropDisplay::SetFactorySkinData(Ref<Blueprint::FactorySkin> itemData) {
    auto factory = ResourceHelper::CreateFactory(itemData->BundleNumber, itemData->Name, object);
    return SetModel(factory, float(itemData->Area->Width * itemData->Area->Height));
}

// Doesn't use SetModel, so the footprint picks one of two sizes: a longest side of 1 gives 2, and
// a side of 2 or more gives 3.
float PropDisplay::SetFurnitureData(Ref<Blueprint::Furniture> itemData) {
    constexpr float LargeSide = 2, SizeOfLarge = 3, SizeOfSmall = 2;
    SetLight(Color::Of(0xC8B4E9), 0.6f);
    if (itemData->Type == Blueprint::FurnitureType::Linoleum || itemData->Type == Blueprint::FurnitureType::Wallpaper)
        return ShowRoom(*itemData);
    constexpr int NotPooled = 0; // the models in the pool are only for the house
    propObject =
        ResourceHelper::CreateFurniture(itemData->BundleNumber, NotPooled, DisplayModelName(*itemData), object);
    if (!propObject) return SizeOfEmptyStage;
    BringOnStage(propObject);
    object->position = PlaceOfStage;
    float side = std::max(itemData->Area->X, itemData->Area->Y);
    // AddStand copies the turntable's position, so the position has to be set first.
    AddStand(side);
    PlayPreview(propObject);
    return side >= LargeSide ? SizeOfLarge : SizeOfSmall;
}

// The stand is a sibling of the turntable, not part of the item, so AutoRotate doesn't turn it.
// Its scale is half the side: 0.5 for side 1, 1 for side 2.
void PropDisplay::AddStand(float side) {
    standObject = ResourceHelper::CreateFurniture(0, 0, "Stand_PreviewA01", object->Parent());
    BringOnStage(standObject);
    standObject->position = object->position;
    standObject->rotation = object->rotation;
    standObject->scale = Vec3{side, side, side} * 0.5f;
}

// Sets the material on all of these surfaces, or on none of them if one is missing.
static void CoverSurfaces(Ptr<SceneObject> room, const std::vector<std::string>& names, Ref<Material> material) {
    std::vector<Ptr<Renderer>> surfaces;
    for (auto& name : names) {
        auto surface = GOHelper::FindChildEndsWith(room, name);
        if (!surface) return;
        surfaces.push_back(surface->Get<Renderer>());
    }
    for (auto& surface : surfaces) surface->materials = {material};
}

// Leaves propObject alone. After DestoryProp it is null, so ShownObject returns the room and
// AutoRotate does nothing. If the material can't be loaded, the room appears with its own
// surfaces.
float PropDisplay::ShowRoom(const Blueprint::Furniture& surface) {
    interiorObject = ResourceHelper::CreateInterior(0, 0, "Room_Interior_4x4_DP", object);
    if (!interiorObject) return SizeOfRoom;
    bool isFloor = surface.Type == Blueprint::FurnitureType::Linoleum;
    if (auto original = ResourceHelper::Load<Material>(E_BUNDLE_TYPE::Furniture, surface.BundleNumber, surface.Name)) {
        // Works on a copy, so that the occlusion texture of this room isn't set on the loaded
        // material.
        auto material = New<Material>(original->ShaderName());
        material->CopyValues(*original);
        std::string shade = "AO/" + interiorObject->name + (isFloor ? "_linoleum_AO" : "_Wall_AO");
        // The shade is optional; without it the values copied from the original stay in place.
        if (ResourceHelper::Contains(E_BUNDLE_TYPE::Interior, 0, shade))
            material->SetTexture("_OcclusionTex", ResourceHelper::Load<gfx::Image>(E_BUNDLE_TYPE::Interior, 0, shade));
        if (isFloor)
            CoverSurfaces(interiorObject, {"Room_linoleum"}, material);
        else
            CoverSurfaces(interiorObject, {"Room_wallpaper_front", "Room_wallpaper_right"}, material);
    }
    BringOnStage(interiorObject);
    // Must follow BringOnStage, which resets the rotation.
    interiorObject->SetAngles({0, -90, 0});
    object->position = PlaceOfStage;
    return SizeOfRoom;
}

// The order of the template arguments is the priority: the first effect found on the prop wins.
// Returns null if it has none of them.
template<class... Effect> static Ptr<TraitPropFX> FirstEffectOf(const SceneObject& prop) {
    for (Ptr<TraitPropFX> effect : {Ptr<TraitPropFX>(prop.Get<Effect>())...})
        if (effect) return effect;
    return nullptr;
}

// An effect replaces the rest: if one is found, neither the "produce" clip is played nor the
// factory parts hidden.
void PropDisplay::PlayPreview(Ptr<SceneObject> prop) {
    if (auto effect = FirstEffectOf<TraitPropFXActorPlay, TraitPropFXActorNPlay, TraitPropFXActorCoPlay,
            TraitPropFXActorSwing, TraitPropFXDice, TraitPropFXAnimTouch>(*prop))
        return effect->Play();
    if (auto clips = prop->GetInChildren<ClipPlayer>(); clips && clips->State("produce")) clips->Play("produce");
    if (auto parts = prop->Get<TraitFactoryParts>()) parts->SetActive(false);
}

void PropDisplay::AutoRotate(bool active) {
    constexpr float TurnTime = 10;
    if (!propObject) return;
    // Reuses the tween of an earlier call, so that repeated calls don't stack several rotations on
    // one item.
    auto turning = propObject->GetOrAdd<RotationTween>();
    turning->from = {};
    turning->to = {0, 360, 0};
    turning->duration = TurnTime;
    turning->style = TweenPlayer::Style::Loop;
    turning->SetEnabled(active);
}

void PropDisplay::DestoryProp() {
    // Each member is null before its object is destroyed, so ShownObject and ShowsRoom report an
    // empty stage at once.
    for (auto* thing : {&propObject, &standObject, &interiorObject})
        if (*thing) Destroy(std::exchange(*thing, nullptr));
}
