/*
 * Draws characters and items for sale into textures that screens can display. A view spawns a
 * stage from a template, far from the other stages, and lets the stage's camera draw into a
 * texture. The avatar, dweller and ranker views replace each other, Fame Hall stages exist side by
 * side by index, and all kinds of items share one store stage. Portraits are drawn once on a
 * temporary stage, and only their texture is kept. The pictures of the player and the resident are
 * reused until they are taken again.
 */
#include "ui/framework/previews/look_views.h"
#include "characters/base/character_helper.h"
#include "characters/looks/character_outfit.h"
#include "characters/looks/equip_parts.h"
#include "characters/looks/setup_animation.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "engine/render/camera.h"
#include "features/profile/profile_screen.h"
#include "platform/in_game_tools.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "ui/framework/previews/prop_display.h"
#include "world/cached_scene_objects.h"
#include "world/objects/go_helper.h"

// The lowest height of a stage. The x coordinate separates the kinds: 0 for single figures, 100
// for the Fame Hall, 200 for items and 300 for portraits.
static constexpr float StageHeight = 5000;

// Creates a stage at `place`. Stages that exist at the same time have different places, so that no camera sees the
// model on another stage.
static Ptr<SceneObject> SpawnStage(const std::string& templateName, Vec3 place) {
    auto stage = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::UtilityObject, templateName, nullptr);
    stage->position = place;
    return stage;
}

static Ref<RenderTexture> RenderToTexture(Ptr<SceneObject> stage, float orthographicSize) {
    constexpr int Pixels = 512;
    auto camera = stage->GetInChildren<Camera>();
    // A larger size shows more of the stage, so the model looks smaller.
    camera->orthographicSize = orthographicSize;
    return camera->targetTexture = New<RenderTexture>(Pixels, Pixels);
}

// ---- figures

static Ptr<SceneObject> SpawnFigureStage(const std::string& templateName, Vec3 place, LookViews::Look look) {
    auto stage = SpawnStage(templateName, place);
    CharacterHelper::LoadEquip(stage->GetInChildren<EquipParts>(), look, /*useGradeFx=*/false);
    // A template may come without a SetupAnimation; its figure then only gets the outfit.
    if (auto animation = stage->GetInChildren<SetupAnimation>())
        CharacterHelper::SetupAnimation(animation, -1, "AnimSet_human", look->Gender);
    return stage;
}

void LookViews::StartAvatarLookView(Look appearenceData, float viewportSize) {
    // Must come before the new stage: the avatar, dweller and ranker stages all stand at the same
    // place and would appear in each other's pictures.
    ClearCams();
    socialInfoCam = SpawnFigureStage("Social Avatar Camera", {0, StageHeight, 0}, appearenceData);
    characterViewRT = RenderToTexture(socialInfoCam, 1);
    // Centers the picture: a viewportSize of 0.8 leaves a margin of 0.1 on each side, and 1 fills
    // the texture.
    float margin = (1 - viewportSize) / 2;
    socialInfoCam->GetInChildren<Camera>()->rect = {margin, margin, viewportSize, viewportSize};
}

void LookViews::StartDwellerView(Look appearenceData) {
    ClearCams();
    dwellerCam = SpawnFigureStage("Dweller Camera", {0, StageHeight, 0}, appearenceData);
    dwellerViewRT = RenderToTexture(dwellerCam, 1.05f);
}

void LookViews::StartRankerLookView(Look appearenceData) {
    ClearCams();
    rankerCam = SpawnFigureStage("Ranker Camera", {0, StageHeight, 0}, appearenceData);
    rankerViewRT = RenderToTexture(rankerCam, 1);
}

void LookViews::StartFameHallLookView(Look appearenceData, int index) {
    // Starting an index again replaces its stage and leaves the other indexes alone.
    StopFameHallLookView(index);
    // Stages are stacked by index: 0 stands at height 5000, 1 at 10000 and 2 at 15000.
    fameHallCamDic[index] = SpawnFigureStage("Ranker Camera", {100, StageHeight * float(index + 1), 0}, appearenceData);
    fameHallRenderTexDic[index] = RenderToTexture(fameHallCamDic[index], 1.15f);
}

Ptr<SceneObject> LookViews::RankerFigure(int fameHallIndex) const {
    // A negative index means the single ranker stage, 0 and above a Fame Hall stage.
    auto stage = fameHallIndex < 0 ? rankerCam : At(fameHallCamDic, fameHallIndex);
    return stage ? stage->Find("Equip") : nullptr;
}

void LookViews::StopFameHallLookView(int index) {
    // The stage is found through its map entry, so it has to be destroyed before the entry is
    // erased.
    DestroyNow(At(fameHallCamDic, index));
    // `index` is a copy, so it stays valid for the next line even if the caller passed the key of
    // this very entry, as ClearAllFameHallLookView does.
    fameHallCamDic.erase(index);
    fameHallRenderTexDic.erase(index);
}

void LookViews::ClearCams() {
    StopRankerLookView();
    StopAvatarLookView();
    StopDwellerView();
}

void LookViews::ClearAllFameHallLookView() {
    while (!fameHallCamDic.empty()) StopFameHallLookView(fameHallCamDic.begin()->first);
    ClearCams();
}

void LookViews::StartDwellerUpgradeAnim(Look appearenceData) {
    constexpr float FigureHeight = 1.6f;
    // Needs the stage that StartDwellerView creates, with an animated figure on it.
    auto figure = dwellerCam->GetInChildren<SetupAnimation>();
    figure->PlayOnce(appearenceData->Gender == Blueprint::Gender::Female ? "w_chang01" : "m_chang01");
    auto effect = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_Chr_Create", GameManager->Scene->FXGroup);
    // The effect is placed by world position, 1.6 above the figure's origin, because it isn't
    // spawned as a part of the stage.
    effect->SetWorldPosition(figure->object->WorldPosition() + Vec3{0, FigureHeight, 0});
    GOHelper::SetLayerRecursively(effect, LayerDef::gui3D); // the stage's camera only draws this layer
}

void LookViews::StartFameHallAnim(int index, const std::string& clip) {
    if (auto stage = At(fameHallCamDic, index)) stage->GetInChildren<SetupAnimation>()->PlayOnce(clip);
}

// ---- items for sale

void LookViews::ShowProp(const Fn<float(PropDisplay&)>& put) {
    // There is one store stage for artifacts, specialties, furniture and factory skins, so the
    // previous item goes first.
    StopPropStoreLookView();
    propStoreCam = SpawnStage(PropDisplay::StageTemplate, {200, StageHeight, 0});
    // `put` sets the item on the stage and returns the orthographic size for it, so each item
    // determines its own zoom.
    propStoreViewRT = RenderToTexture(propStoreCam, put(*propStoreCam->GetInChildren<PropDisplay>()));
}

void LookViews::StartPropStoreLookView(Ref<Blueprint::Artifact> artifact, bool isBlockView) {
    ShowProp([=](PropDisplay& table) { return table.SetPropData(artifact); });
    // Only possible after ShowProp, which creates the stage. The panel is switched in both cases,
    // not just for blocks.
    propStoreCam->Find("Camera/BackGroundPannel")->SetActive(!isBlockView);
}

void LookViews::StartSpecialtyStoreLookView(Ref<Blueprint::Specialty> specialty) {
    ShowProp([=](PropDisplay& table) { return table.SetSpecialtyData(specialty); });
}

void LookViews::StartFurnitureLookView(Ref<Blueprint::Furniture> furniture) {
    ShowProp([=](PropDisplay& table) { return table.SetFurnitureData(furniture); });
}

void LookViews::StartFactorySkinLookView(Ref<Blueprint::FactorySkin> factorySkin) {
    ShowProp([=](PropDisplay& table) { return table.SetFactorySkinData(factorySkin); });
}

void LookViews::StopPropStoreLookView() {
    // ShowProp also calls this before the first item, when there is no stage yet.
    if (!propStoreCam) return;
    propStoreCam->GetInChildren<PropDisplay>()->DestoryProp();
    DestroyNow(propStoreCam);
}

void LookViews::OnDragPropStoreLookView(bool rotate) {
    if (propStoreCam) propStoreCam->GetInChildren<PropDisplay>()->AutoRotate(rotate);
}

// ---- portraits

static void TakePortrait(const std::string& templateName, LookViews::Look look, Ref<RenderTexture>& portrait) {
    constexpr int Pixels = 128;
    auto stage = SpawnFigureStage(templateName, {300, StageHeight, 0}, look);
    // An existing texture is drawn over, so whoever already holds it gets the new picture too.
    // Only a null reference gets a new texture.
    if (!portrait) portrait = New<RenderTexture>(Pixels, Pixels);
    auto camera = stage->GetInChildren<Camera>();
    camera->targetTexture = portrait;
    // Draws the single picture right here, because the stage is destroyed in the next step.
    camera->Render();
    DestroyNow(stage);
}

void LookViews::TakeAvatarPicture(Look appearenceData, Ref<RenderTexture>& profileRT) {
    TakePortrait("Profile Camera", appearenceData, profileRT);
}

void LookViews::TakeMegaphonePicture(Look appearenceData) {
    TakePortrait("Megaphone Camera", appearenceData, specialMegaphoneAvatarRT);
}

Ref<RenderTexture> LookViews::MyAvatarPicture() {
    // Taken at the first request, then reused until TakeMyAvatarPicture draws it again.
    if (!myAvatarRT) TakeAvatarPicture(DataManager::Instance().MyAvatar->Appearence, myAvatarRT);
    return myAvatarRT;
}

void LookViews::TakeMyAvatarPicture() {
    auto& data = DataManager::Instance();
    TakeAvatarPicture(data.MyAvatar->Appearence, myAvatarRT);
    // In the player's own town the resident is the player, so both names share one texture.
    if (data.IsInMyTown()) residentAvatarRT = myAvatarRT;
    // Sent last, so that listeners find the new picture.
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::TOWN_OWNER_OUTFIT_CHANGED);
}

void LookViews::PrepareResidentAvatarPicture() {
    auto& data = DataManager::Instance();
    auto mine = MyAvatarPicture();
    // In the player's own town the player's picture serves for the resident. Elsewhere the
    // resident's picture is only taken if there is none yet.
    if (data.IsInMyTown())
        residentAvatarRT = mine;
    else if (!residentAvatarRT)
        TakeAvatarPicture(data.Resident->Appearence, residentAvatarRT);
    currentAvatarRT = residentAvatarRT;
}

void LookViews::RenewResidentPicture() {
    // Without an earlier picture there is nothing to renew; PrepareResidentAvatarPicture takes the
    // first one.
    if (residentAvatarRT) TakeAvatarPicture(DataManager::Instance().Resident->Appearence, residentAvatarRT);
}

static void ShowUploadedPicture(int64_t avatarID, Ref<gfx::Image> picture) {
    auto& data = DataManager::Instance();
    // Checked when the picture arrives, not when it is requested, because the player may have left
    // the town in the meantime.
    bool isAtHome = GameManager->IsTownScene() && data.IsInMyTown() && data.Resident && data.Resident->ID == avatarID;
    if (!picture || !isAtHome) return;
    if (auto profile = ProfileScreen::Of(avatarID)) profile->UpdateMyProfileThumbnail(picture);
}

void LookViews::DownloadResidentPicture(int64_t avatarID) {
    auto onArrived = GOAction<Ref<gfx::Image>>::New(GameManager->Tools->object);
    // Captures just the ID. The profile screen is looked up on arrival, since it may have been
    // closed or opened since the request.
    onArrived->OnLive([avatarID](Ref<gfx::Image> picture) { ShowUploadedPicture(avatarID, picture); });
    GameManager->Tools->DownloadProfileThumbnail(avatarID, onArrived);
}
