/*
 * Highlights things in the town with a frame on the ground, a glow on their renderers and a short
 * focus clip. Play chooses among these by the type in the thing's Identity and records the target
 * with its frame; Stop uses that record to remove the frame and end the glow. PlayOnce keeps no
 * record, as its effects end by themselves. The tutorial functions use the same frames, but hold
 * theirs apart from the records and add an arrow.
 */
#include "world/effects/select_vfx.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/render/mesh_renderer.h"
#include "foundation/math/math_functions.h"
#include "protocol/artifact.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/ranch.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "state/production/artifact_data.h"
#include "state/production/factory_data.h"
#include "state/production/farm_data.h"
#include "state/production/ranch_data.h"
#include "state/town/site_data.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/cached_scene_objects.h"
#include "world/effects/vfx_select.h"
#include "world/grid/grid_overlays.h"
#include "world/objects/go_helper.h"
#include "world/objects/identity.h"
#include "world/production/farms/crop_object.h"
#include "world/production/farms/farm_controller.h"
#include "world/production/farms/farm_manager.h"
#include "world/production/farms/farm_object.h"
#include "world/traits/trait_ignore_select_vfx.h"
#include <algorithm>

namespace {
struct SelectFXInfo {
    Ptr<SceneObject> target;
    Ptr<SceneObject> effect; // the target's frame, or null
};

struct Highlights final : Obj {
    std::vector<SelectFXInfo> selectedTargets;
    // Kept out of selectedTargets, so Stop and Reset leave the tutorial's frame in place.
    Ptr<SceneObject> tutorialEffect;
};

PerGame<Highlights> highlights;

bool IsAnyOf(IdentifierType type, std::initializer_list<IdentifierType> types) {
    return std::ranges::count(types, type);
}

// The thing must not be null. One without an Identity gets InvalidID, which Play still accepts:
// such a thing glows but has no frame.
InstanceID IDOfThing(Ptr<SceneObject> thing) {
    auto identity = thing->Get<Identity>();
    return identity ? identity->ID() : InstanceID::InvalidID;
}

// ---- frames on the ground

Ptr<SceneObject> SpawnFocusGrid(Vec3 position, const Orvo::GrSize& area) {
    // The frame hangs under FXGroup, not under the thing, so it outlives the thing and has to be
    // destroyed explicitly.
    auto frame = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_FocusGrid", GameManager->Scene->FXGroup);
    frame->SetWorldPosition(position);
    frame->Get<FocusGrid>()->GenerateMesh(area.Width, area.Height);
    return frame;
}

Ptr<SceneObject> FrameAround(Ptr<SceneObject> thing, const Orvo::GrSize& area) {
    auto body = thing->Get<PhysicalObject>();
    return SpawnFocusGrid(body ? body->GetCameraLookAtPosition() : thing->WorldPosition(), area);
}

Ptr<SceneObject> FrameAroundSite(Ptr<SceneObject> thing, const SiteData& site) {
    auto& area = *site.SiteRef->Area;
    // An even number of cells has no middle cell, so the centre lies half a cell off: an area of 4
    // by 3 gives offsets of -0.5 and 0.
    auto offset = [](int cells) { return cells % 2 == 0 ? -0.5f : 0.f; };
    Vec2 middle = MathFunctions::GetPivotPos(float(site.GridPos.gridX), float(site.GridPos.gridY), site.Direction,
        {offset(area.Width), offset(area.Height)});
    return SpawnFocusGrid(MathFunctions::GetWorldPhysicPosByLogicPos(true, middle, thing->WorldPosition().y), area);
}

// Returns the end iterator if the target has no record. Adding or erasing records invalidates the
// result.
auto RecordOf(Ptr<SceneObject> target) {
    return std::ranges::find(highlights->selectedTargets, target, &SelectFXInfo::target);
}

Ptr<SceneObject> FrameAroundRanch(Ptr<SceneObject> thing, const RanchData& ranch) {
    auto earlier = RecordOf(thing);
    // A ranch that is played again keeps its frame, so a second one isn't laid on top of it.
    if (earlier != highlights->selectedTargets.end() && earlier->effect) return earlier->effect;
    return FrameAround(thing, *ranch.RanchRef->Area);
}

// ---- models

Ptr<SceneObject> ModelOf(Ptr<SceneObject> thing) { return GOHelper::FindChild(thing, "DRT", /*onlyActive=*/true); }

// Leaves out renderers that aren't meshes, those marked with TraitIgnoreSelectVFX and those
// without materials. Both the glow and FadeOut depend on this choice.
std::vector<Ptr<Renderer>> RenderersToTint(Ptr<SceneObject> object) {
    auto renderers = object->GetAllInChildren<Renderer>(/*activeOnly=*/true);
    std::erase_if(renderers, [](Ptr<Renderer> renderer) {
        bool isMesh = As<MeshRenderer>(renderer) || As<SkinnedMeshRenderer>(renderer);
        return !isMesh || renderer->Get<TraitIgnoreSelectVFX>() || renderer->Materials().empty();
    });
    return renderers;
}

// Null if the farm isn't found or nothing grows there; PlayAnim accepts that and does nothing.
Ptr<SceneObject> CropOf(InstanceID farmID) {
    auto farm = FarmManager::Instance().Find(farmID);
    return farm && farm->Crop ? farm->Crop->object : nullptr;
}

bool IsMannequinOnDisplay(Ptr<SceneObject> thing) {
    // The figure is recognized by its object name, so renaming it would make it glow like other
    // things.
    return IDOfThing(thing).Type == IdentifierType::Display && thing->name == "Character";
}

// Returns false for paths and waterways, which lie flat in the ground.
bool StandsAboveGround(InstanceID decorationID) {
    auto prop = At(DataManager::Instance().FieldDecos, decorationID.No);
    // An unknown decoration counts as flat, so PlayOnce skips it.
    if (!prop || !prop->ArtifactRef) return false;
    auto kind = prop->ArtifactRef->Type;
    return kind != Blueprint::ArtifactType::FloorTile && kind != Blueprint::ArtifactType::Waterway;
}

// Callers leave out the focus clip in this case, so that the model doesn't move under somebody who
// is using it.
bool IsInUse(Ptr<SceneObject> thing) {
    auto place = thing->GetInChildren<TraitPropActionPoint>();
    return (place && place->GetOccupantCount() != 0) || AvatarManager::Instance().HasAnybodyStandOn(thing);
}

// Returns null for types in neither list, apart from Furniture. A new type needs an entry here to
// get a focus clip, unless its model already has a ClipPlayer.
Ptr<ClipPlayer> AddFocusClipFor(IdentifierType type, Ptr<SceneObject> modelParent) {
    using enum IdentifierType;
    if (IsAnyOf(
            type, {Tree, Site, Shellfish, Farm, FieldDeco, Letter, LetterAdvert, PostBox, SpecialtyMaker, Package, Posy,
                      NamePlate, CraftMaking, CraftEvolution, CraftDismantle, DailyGift, Flower, Clover, LemurGem}))
        return ResourceHelper::AddTouchAnim(modelParent, /*small=*/true);
    if (IsAnyOf(type, {House, Shop, SlotBuilding, WareHouse, Aquarium, BeautyShop, Ranch, Factory, HotAirBallon,
                          OrderBoard, BingoBoard, RoadShop, Roulette, Talktree, FishGuidebook, Gacha, DeliveryPot,
                          Laboratory, CallDweller, CallDwellerOrder, PuzzleBoard, GuildHouse, GlobalEventStatue,
                          AchievementStatue, GuildRaceLandingPort, GuildStorage}))
        return ResourceHelper::AddTouchAnim(modelParent, /*small=*/false);
    return type == Furniture ? ResourceHelper::AddTouchIndoorAnim(modelParent) : nullptr;
}
}

namespace SceneHelper::SelectVFX {
void Play(Ptr<SceneObject> target, bool multiSelect) {
    if (!target) return;
    auto& data = DataManager::Instance();
    InstanceID id = IDOfThing(target);
    if (id.Type == IdentifierType::AquariumTank) return;

    Ptr<SceneObject> frame, animated = target;
    // A farm or ranch selected alone gets a frame and no glow. With multiSelect both fall through
    // to the last branch, where they glow and get no frame.
    if (id.Type == IdentifierType::Farm && !multiSelect) {
        if (auto farm = At(data.Farms, id.No)) frame = FrameAround(target, *farm->FarmRef->Area);
        // The crop moves, not the field. With multiSelect the farm itself is animated.
        animated = CropOf(id);
    } else if (id.Type == IdentifierType::Ranch && !multiSelect) {
        if (auto ranch = At(data.Ranches, id.No)) frame = FrameAroundRanch(target, *ranch);
    } else if (!IsMannequinOnDisplay(target)) {
        auto site = id.Type == IdentifierType::Site ? At(data.Sites, int32_t(id.No)) : nullptr;
        if (site) frame = FrameAroundSite(target, *site);
        PlayGlowFX(target, /*once=*/false);
    }
    if (!IsInUse(target)) PlayAnim(animated);
    // Recorded even without a frame, because Stop ends the glow only for targets that have a
    // record.
    highlights->selectedTargets.push_back({target, frame});
}

void PlayOnce(Ptr<SceneObject> target) {
    using enum IdentifierType;
    if (!target || !target->Get<Identity>()) return;
    InstanceID id = IDOfThing(target);
    if (id.Type == FieldDeco && !StandsAboveGround(id)) return;
    // These types get just the focus clip.
    bool glows = !IsAnyOf(id.Type, {Farm, Ranch, SpecialtyMaker, NamePlate}) && !IsMannequinOnDisplay(target);
    if (glows) PlayGlowFX(target, /*once=*/true);
    if (!IsInUse(target)) PlayAnim(id.Type == Farm ? CropOf(id) : target);
}

// Ends the target's highlight. Also removes the frames of things that have been destroyed.
void Stop(Ptr<SceneObject> target) {
    auto& records = highlights->selectedTargets;
    // The frames must go before their records are erased, since the record is what still refers to
    // the frame.
    for (auto& record : records)
        if (!record.target) Destroy(record.effect);
    std::erase_if(records, [](auto& record) { return !record.target; });
    // Searched after the erasure, which would invalidate the iterator. As no record with a null
    // target is left by then, a null argument ends at the next check and doesn't reach StopGlowFX.
    auto record = RecordOf(target);
    if (record == records.end()) return;
    Destroy(record->effect);
    records.erase(record);
    StopGlowFX(target);
}

void Reset() {
    for (auto& record : std::exchange(highlights->selectedTargets, {})) Destroy(record.effect);
}

void PlayGlowFX(Ptr<SceneObject> object, bool once) {
    auto model = ModelOf(object);
    for (auto& renderer : RenderersToTint(model ? model : object)) {
        // Someone who is attached to the thing, such as a character sitting on it, must not glow
        // with it.
        if (renderer->object->layer == LayerDef::character) continue;
        // A repeated highlight reuses the component already on the renderer, and StopGlowFX finds
        // it there later.
        auto glow = renderer->GetOrAdd<VFXSelect>();
        once ? glow->PlayOnce() : glow->Play();
    }
}

void StopGlowFX(Ptr<SceneObject> object) {
    for (auto& glow : object->GetAllInChildren<VFXSelect>()) glow->DeselectTargetFX();
}

void PlayAnim(Ptr<SceneObject> object) {
    constexpr char Clip[] = "SelectTarget_Focus";
    auto model = object ? ModelOf(object) : nullptr;
    if (!model) return;
    auto player = model->Get<ClipPlayer>();
    // The Identity can sit on a parent, as the object may be a mere part of the thing, such as a
    // crop. A player is added only if the model has none.
    if (auto identity = object->GetInParents<Identity>(); identity && !player)
        player = AddFocusClipFor(identity->ID().Type, model->Parent());
    // A model's own player may lack this clip; then nothing is played.
    if (player && player->State(Clip)) player->Play(Clip);
}
}

namespace SceneHelper::VFX {
void FadeOut(Ptr<SceneObject> object, float time) {
    // Unlike PlayGlowFX, this starts from the object itself and doesn't skip the character layer,
    // so attached characters fade as well.
    for (auto& renderer : RenderersToTint(object)) renderer->GetOrAdd<VFXFadeOut>()->StartVFX(time);
}
}

namespace SceneHelper {
static Ptr<ArrowWidget> MarkTutorialTarget(Ptr<SceneObject> thing, const Orvo::GrSize& area) {
    // The new frame is built first, then takes the old one's place, so there is one tutorial frame
    // at a time.
    Destroy(std::exchange(highlights->tutorialEffect, FrameAround(thing, area)));
    return WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::InTown)->SetTarget(thing);
}

void ShowFarmTutorialTarget(Ref<FarmController> farm) {
    MarkTutorialTarget(farm->GetSceneObject(), *farm->Data->FarmRef->Area)->SetOffsetY(0);
}

void ShowFactoryTutorialTarget(Ptr<SceneObject> factory) {
    if (!factory) return;
    // The size comes from the active skin, not from the factory's type. The object must belong to
    // a factory listed in DataManager.
    MarkTutorialTarget(factory, *At(DataManager::Instance().Factories, IDOfThing(factory).No)->ActiveSkinRef->Area);
}

// Also ends the factory's tutorial mark, since both kinds share the same frame and arrow.
void HideFarmTutorialTarget() {
    Destroy(std::exchange(highlights->tutorialEffect, nullptr));
    WidgetManager::Instance().Hide(ArrowWidget::InTown);
}
}
