/*
 * Runs the scenes for crafting a purchase, sitting in the beauty shop's chair and looking at
 * displayed furniture. In crafting, callbacks lead from Willow's walk to her work, and success,
 * cancellation and missing props all meet in RewardItem, which ends the state. In the chair, drags
 * move a target angle that Update follows, and undo steps put the camera, chair and player back.
 * Wallpapers and floors get a temporary room with its own camera, which can be rebuilt while the
 * state lasts and which Leave removes.
 */
#include "ui/states/views/shop_states.h"
#include "characters/npcs/npc.h"
#include "characters/npcs/npc_manager.h"
#include "characters/states/props/character_state_play.h"
#include "core/config/game_config.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "engine/object/template.h"
#include "engine/render/camera.h"
#include "engine/tween/tween.h"
#include "features/shops/try_on/display_widgets.h"
#include "jobs/shops/craft_shop_jobs.h"
#include "protocol/craft.h"
#include "protocol/interior.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/action_points/trait_prop_action_point_play.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/camera_states.h"
#include "world/effects/trait_prop_fx_actor_play.h"
#include "world/interiors/house_interior.h"
#include "world/interiors/indoor_beauty_shop.h"
#include "world/interiors/interior_manager.h"
#include "world/interiors/interior_object.h"
#include "world/interiors/shop_display.h"
#include "world/interiors/workshop_interiors.h"
#include "world/landmarks/field_props.h"
#include "world/objects/go_helper.h"
#include <cmath>

// ---- crafting

UIStateCraftShop::UIStateCraftShop(Ref<Orvo::CraftShopItemBuyAck> payload)
    : UIStateBase(UIState::CraftShop), payloadObj(std::move(payload)) {}

UIStateCraftShop::~UIStateCraftShop() = default;

void UIStateCraftShop::Enter() {
    UIStateBase::Enter();
    // The goods must also fly if the state is cut short. If they have flown already, payloadObj is
    // null and this step does nothing.
    UndoOnLeave([self = Ptr(this)] { self->FlyGoodsToPlayer(); });
    StateSteps::HideHudAndDialog();
    StateSteps::ResetRangeEvents();
    if (!PlayEffect()) RewardItem();
    UIManager::Instance().DeselectObject();
}

// Sends Willow to her machine. Returns false if she or the machine is missing.
bool UIStateCraftShop::PlayEffect() {
    // A null anywhere passes down the chain, so one test at the end covers it. The machine can be
    // set even when this returns false, and the goods then still start from its icon.
    auto room = InteriorManager::Instance().Find<CraftShopInteriorController>();
    auto making = room ? room->GetCraftMaking() : nullptr;
    machine = making ? making->Get<CraftMaking>() : nullptr;
    auto play = machine ? machine->Get<TraitPropFXActorPlay>() : nullptr;
    Ptr<CharacterBase> willow = NPCManager::Instance().GetNPC(GameConfig::Contents::NpcRefID_CraftShop);
    if (!play || !willow) return false;
    UndoOnLeave([machine = machine] {
        if (machine)
            for (auto& effect : machine->partcles) effect->SetActive(false);
    });
    // Enter doesn't call RewardItem after this succeeds, so both outcomes of the walk must lead
    // there: arrival through BeginCrafting, cancellation directly.
    willow->MoveToTransform(play->actionPoint->GetSocketPoint(nullptr), /*turnToBackward=*/false,
        WhileCurrent([self = Ptr(this), willow] { self->BeginCrafting(willow); }),
        WhileCurrent([self = Ptr(this)] { self->RewardItem(); }));
    return true;
}

// Needs the machine that PlayEffect has found. The effects add up: 0 starts when Willow arrives, 1
// when she works and 2 when she is done, and they stay on until the undo step switches them off.
void UIStateCraftShop::ShowEffect(size_t step) const { machine->partcles.at(step)->SetActive(true); }

void UIStateCraftShop::BeginCrafting(Ptr<CharacterBase> willow) {
    UIManager::Instance().DeselectObject();
    auto play = machine->Get<TraitPropFXActorPlay>();
    // The action point can have been switched off while Willow walked. The item then flies without
    // the show.
    if (!play->actionPoint->object->Active()) return RewardItem();
    ShowEffect(0);
    Action<> onWorking = WhileCurrent([self = Ptr(this)] { self->ShowEffect(1); });
    Action<> onCanceled = WhileCurrent([self = Ptr(this)] { self->RewardItem(); });
    Action<> onDone = WhileCurrent([self = Ptr(this)] {
        self->ShowEffect(2);
        self->RewardItem();
    });
    willow->ChangeState(New<CharacterStatePlayStart>(play, onWorking, onCanceled, onDone));
}

// Makes the bought item fly to the HUD, and then ends the state. A second call does nothing.
void UIStateCraftShop::RewardItem() {
    constexpr float BeforeTheGoods = 0.3f, WhileTheyFly = 3.2f;
    // The pending delays themselves show that the reward has begun. The goods fly after 0.3
    // seconds and the state ends after 3.5, and a call in between stops here.
    if (Tween::IsTweening(GetUIStateHostage())) return;
    Tween::After(GetUIStateHostage(), BeforeTheGoods, [self = Ptr(this)] { self->FlyGoodsToPlayer(); });
    Tween::After(
        GetUIStateHostage(), BeforeTheGoods + WhileTheyFly, [] { UIManager::Instance().ChangeToBasicState(); });
}

void UIStateCraftShop::FlyGoodsToPlayer() {
    // Takes the payload out of the member, so whichever comes first, the delayed call or the undo
    // step, finds it, and the goods fly once.
    auto bought = std::exchange(payloadObj, nullptr);
    if (!bought) return;
    Vec2 from;
    if (machine && machine->iconPoint) from = GUIUtil::TownWorldToUIScreenPoint(machine->iconPoint->WorldPosition());
    Jobs::FlyCraftedThing(from, *bought);
}

// ---- the beauty shop

static void LeaveBeautyShopChair() {
    auto room = BeautyShopInteriorController::CurrentRoom();
    if (!room) return;
    room->UpdateWalls(/*playerSits=*/false);
    StateSteps::ChangeCameraState(New<CameraStateIndoor>());
    GameManager->Scene->CameraController->FlushCamera();
    StateSteps::PlayPopSound();
    StateSteps::PlayersCharacter()->ReleasePropAndDoAction({}, nullptr, ReleasePropOptions::None);
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::UI_STATE_BEAUTYSHOP_LEAVE);
}

void UIStateBeautyShop::Enter() {
    UIStateBase::Enter();
    // Registered first, so it runs after the other undo steps: the yaw, the chair and the player's
    // angle are restored before the player leaves the chair.
    UndoOnLeave(&LeaveBeautyShopChair);
    SendStateToOthersUntilLeft();
    StateSteps::ChangeCameraState(New<CameraStateBeautyShop>());
    StateSteps::HideDialog();
    StateSteps::HideHudBottom(/*showOthers=*/true);
    StateSteps::HideSideWidgets();
    ShowUntilLeft("Beauty Shop Widget");
    StateSteps::PlayPopSound();
    StateSteps::ResetRangeEvents();
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::UI_STATE_BEAUTYSHOP_ENTER);

    auto camera = GameManager->Scene->CameraController;
    auto player = StateSteps::PlayersCharacter();
    chairMesh = GOHelper::FindChild(GameManager->Scene->FindInRoom<BeautyShopChair>()->object, "m");
    chairMeshAngle = chairMesh->Angles().y;
    // The yaw and the player's angle are copied now, before a drag can change them. The chair goes
    // back to its default rotation instead.
    UndoOnLeave([=, chair = chairMesh, yaw = camera->currentSetting.yaw.value, playerAngle = player->targetAngle] {
        camera->currentSetting.yaw.value = yaw;
        if (chair) chair->rotation = {};
        player->SetAngle(playerAngle);
        player->ForceUpdatePhysics();
    });
}

void UIStateBeautyShop::Update() {
    constexpr float TurnSpeed = 10;
    Vec3 angles = chairMesh->Angles();
    // Covers a share of the remaining way each frame. The remainder picks the shorter way round:
    // from 10 to a target of 350, the difference of 340 becomes -20, and a frame of 0.02 seconds
    // covers a fifth of it, which gives 6. This also handles targets beyond 360, because OnTurned
    // adds without wrapping. The cap of 1 keeps frames longer than 0.1 seconds from overshooting.
    angles.y += std::remainder(chairMeshAngle - angles.y, 360.f) * std::min(Time::delta * TurnSpeed, 1.f);
    chairMesh->SetAngles(angles);
    // Hides onlookers who stand in the way.
    if (auto player = StateSteps::PlayersCharacter()) HideWhatCovers({player->object, chairMesh->Parent()});
}

// ---- furniture on display

void UIStateDisplayFurniture::Enter() {
    UIStateBase::Enter();
    StateSteps::HideDialog();
    StateSteps::HideSideWidgets();
    StateSteps::ResetRangeEvents();
    StateSteps::HideHudBottom(/*showOthers=*/true);
    // Shows the furniture beside the open screen.
    StateSteps::ChangeCameraState(New<CameraStateMannequinCostume>(furnitureDP->object));
    HideUntilLeft(StateSteps::PlayersCharacter()->object); // the avatar would stand right in front of the camera
    // Copied because furnitureDP becomes null once the stand shows something else, and the room
    // can be requested again after that.
    furnitureRef = furnitureDP->refId;
    ShowApplyDisplyItem();
    As<DisplayFurnitureWidget>(ShowUntilLeft(DisplayFurnitureWidget::Id))->SetDisplay(*furnitureDP);
    StateSteps::PlayPopSound();
    UIManager::Instance().DeselectObject();
}

void UIStateDisplayFurniture::Leave() {
    UIStateBase::Leave();
    RemoveInterior();
    StateSteps::PlayPopSound();
}

// Returns null if there is no template.
static Ptr<SceneObject> CreatePreviewRoom(const Blueprint::House& house) {
    for (auto& name : {house.InteriorName + "_DP", std::string("Room_Interior_5x5_DP")})
        if (LoadTemplate(name)) return ResourceHelper::CreateInterior(house.BundleNumberInterior, 0, name, nullptr);
    return nullptr;
}

void UIStateDisplayFurniture::ShowApplyDisplyItem() {
    using enum Blueprint::FurnitureType;
    auto covering = Row<Blueprint::Furniture>(furnitureRef);
    if (!covering || (covering->Type != Linoleum && covering->Type != Wallpaper)) return;
    // The exchange returns the old flag, so the backscreen goes up just the first time. It stays
    // until the state is left, even if RemoveInterior takes the room away in between.
    if (!std::exchange(coversShop, true)) ShowBackscreenUntilLeft(nullptr, /*dimBackground=*/false);
    auto house = Row<Blueprint::House>(DataManager::Instance().MyAvatar->HouseInteriorRef);
    RemoveInterior();
    interior = house ? CreatePreviewRoom(*house) : nullptr;
    if (!interior) return;
    interior->GetOrAdd<InteriorObject>();
    interior->position = {0, 1000, 0};
    auto room = interior->Get<HouseInterior>();
    if (covering->Type == Linoleum) {
        room->SetLinoleumAll(covering->BundleNumber, covering->Name, covering->ID);
        room->SetWallpaper(nullptr);
    } else {
        room->SetWallpaperAll(covering->BundleNumber, covering->Name, covering->ID);
        room->SetLinoleum(nullptr);
    }
    GOHelper::SetLayerRecursively(interior, LayerDef::gui3D);
    previewCamera = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::UtilityObject, "Furniture Preview Camera", nullptr);
    auto socket = interior->Find("CameraLookAtSocket"), camera = previewCamera->Find("Camera");
    // Must come after the room has been moved up: the camera isn't a child of the room, and the
    // socket's world position is copied once.
    camera->SetWorldPosition(socket->WorldPosition());
    camera->SetWorldRotation(socket->WorldRotation());
    auto lens = camera->Get<Camera>();
    // A narrower screen, such as a tablet's, would cut off the sides of the room.
    constexpr float aspectOfThePreview = 16 / 9.f;
    // On a 4:3 screen the factor is 1.78 / 1.33, about 1.33, so 60 degrees would become 80.
    // Screens of 16:9 or wider keep the template's angle. The camera is new each time, so the
    // factor doesn't build up.
    lens->fieldOfView *= std::max(aspectOfThePreview / lens->Aspect(), 1.f);
}

void UIStateDisplayFurniture::RemoveInterior() {
    // The members are cleared as the objects are handed to Destroy, so a repeated call finds
    // nothing left to remove.
    Destroy(std::exchange(interior, nullptr));
    Destroy(std::exchange(previewCamera, nullptr));
}
