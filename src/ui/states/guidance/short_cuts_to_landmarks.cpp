// The short-cuts to objects that a town has only one of, or where any of them will do.
#include "characters/npcs/npc.h"
#include "characters/npcs/npc_data.h"
#include "characters/npcs/npc_manager.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/game/world_scene_data.h"
#include "features/fishing/pond_contest/pond_fishing_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "protocol/dweller.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "state/town/aquarium_data.h"
#include "state/town/house_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/action_button_id.h"
#include "world/buildings/aquarium_controller.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/house_controller.h"
#include "world/buildings/shop_controller.h"
#include "world/buildings/slot_building_controller.h"
#include "world/buildings/workshop_controllers.h"
#include "world/cached_scene_objects.h"
#include "world/creatures/animal_controller.h"
#include "world/creatures/animal_manager.h"
#include "world/pickups/shellfish_manager.h"
#include "world/scene/ground.h"
#include "world/scene/ground_deco.h"
#include "world/sites/site_manager.h"

namespace ShortCutHelper {
static bool PointToExit(bool dryRun = false) { return ShowArrowAtWarp(dryRun); }

// The next three functions return null if the area on screen doesn't have the object.
template<class Controller> static Ptr<SceneObject> ObjectOf(Ref<Controller> ctrl) {
    // Passes null through, so a failed search can be handed on as it is, and the caller has one
    // null to test.
    return ctrl ? ctrl->GetSceneObject() : nullptr;
}

// The argument is a pointer to a member, such as &Ground::pond, so one function serves the
// different fields. Null can mean that the area has no ground or that the field is empty. Callers
// treat both alike.
static Ptr<SceneObject> Landmark(Ptr<SceneObject> Ground::* which) {
    auto ground = GameManager->Scene->GetGround();
    return ground ? (*ground).*which : nullptr;
}

static Ptr<SceneObject> Landmark(Ptr<SceneObject> GroundDeco::* which) {
    auto deco = GameManager->Scene->GetGroundDeco();
    return deco ? (*deco).*which : nullptr;
}

// Calls `arrive` with the object. Indoors, only points at the exit.
static bool LeadTo(Ptr<SceneObject> thing, bool (*arrive)(Ptr<SceneObject>) = LookAtAndSelect) {
    // The null test comes first: without it, a player indoors would be sent to the exit for an
    // object that isn't there. Outdoors the result is that of `arrive`.
    return thing && (IsOutdoors() ? arrive(thing) : PointToExit());
}

static bool SelectInMainArea(Ptr<SceneObject> thing) {
    // `thing` was looked up before this test, so outside the main area it may be null. That does
    // no harm, because it is used in the main area alone, where null gives false.
    return DataManager::Instance().Town->IsMainArea() ? LeadTo(thing) : PointToMainArea();
}

// ---- people and animals

static Ptr<SceneObject> WorkplaceOf(const Blueprint::Npc& npc) {
    auto& buildings = BuildingManager::Instance();
    // An ID below 1 means that there is no workplace. The null result makes LookAtAndSelect in Npc
    // return false.
    if (npc.BuildingID < 1) return nullptr;
    // These two workplaces are found by the kind of shop. For them BuildingID only has to be
    // positive; its value isn't used in the search.
    if (npc.DefaultAgentState == "HairDesigner_Default") return ObjectOf(buildings.FindBeautyShop());
    if (npc.DefaultAgentState == "CraftShopkeeper_Default") return ObjectOf(buildings.FindCraftShop());
    return ObjectOf(buildings.FindByRefID(IdentifierType::Shop, npc.BuildingID));
}

bool Npc(int32_t npcRefID) {
    auto& npcs = NPCManager::Instance();
    // An NPC who is present and active is selected straight away, before the checks of area and
    // room, so this also works indoors and outside the main area. The later steps are for an NPC
    // who can't be seen: they lead to the main area, then outdoors, then to the workplace.
    if (auto npc = npcs.GetNPC(npcRefID); npc && npc->object->Active()) return LookAtAndSelect(npc->object);
    if (!DataManager::Instance().Town->IsMainArea()) return PointToMainArea();
    if (!IsOutdoors()) return PointToExit();
    auto data = npcs.GetData({IdentifierType::Npc, npcRefID});
    return data && LookAtAndSelect(WorkplaceOf(*data->npcRef));
}

bool Animal(int32_t animalRefID, bool dryRun) {
    if (!IsOutdoors()) return PointToExit(dryRun);
    auto& animals = AnimalManager::Instance();
    // 0 stands for no particular animal, and takes the one that GetAnimalController gives.
    // Outdoors the search also runs in a dry run, so true then means that an animal was found.
    auto animal = animalRefID != 0 ? animals.FindByRefID(animalRefID) : ObjectOf(animals.GetAnimalController());
    return animal && (dryRun || LookAt(animal));
}

bool Shellfish(Ref<ShellfishController> ctrl, bool dryRun) {
    if (!ctrl) return false;
    if (!IsOutdoors()) return PointToExit(dryRun);
    // Outdoors, a dry run answers from the controller alone. The real call also needs the
    // controller's object, and returns false without it.
    return dryRun || LookAtAndSelect(ObjectOf(ctrl));
}

bool WildObject() {
    // Accepts a shellfish only if it has an object in the scene, because the camera needs
    // something to look at.
    auto isShown = [](auto& shellfish) { return bool(shellfish->GetSceneObject()); };
    return SelectInMainArea(ObjectOf(ShellfishManager::Instance().Find(isShown)));
}

bool Fishing(bool dryRun) {
    if (!IsOutdoors()) return PointToExit(dryRun);
    if (dryRun) return true;
    auto scene = GameManager->Scene;
    // The spot is a point on the ground plane: its y becomes the z of the world, and the height is
    // 0. For example, (3, 7) becomes (3, 0, 7).
    Vec2 spot = scene->GetGround()->positionForFishingGuide;
    auto player = As<PlayerCharacter>(AvatarManager::Instance().GetPlayerCharacter());
    player->DoFishing(scene->CameraController, {spot.x, 0, spot.y});
    return true;
}

// ---- buildings

bool Site() { return LeadTo(SiteManager::Instance().GetNotOpenSite(), LookAt); }

bool House() {
    // If no house is on screen, LookAtAndSelect gets null and returns false, and the search goes
    // on with the player's own house data.
    if (IsOutdoors() && LookAtAndSelect(ObjectOf(BuildingManager::Instance().FindHouse()))) return true;
    auto house = DataManager::Instance().MyHouse;
    if (!house) return false;
    // Outdoors, coming this far means that the house couldn't be selected here, so the player is
    // led to its area. Indoors, this happens only if the house is in another area.
    if (IsOutdoors() || !IsCurrentArea(house->TownRefID)) return UiMultiTown(house->TownRefID, /*dryRun=*/false);
    // The player is now indoors in the area of the house. In a room other than home the way leads
    // out first; at home the arrow points at the button for decorating.
    if (!DataManager::Instance().IsInHome()) return PointToExit();
    WidgetManager::Instance().TryWith<MainHUDWidget>([](auto hud) { ShowArrowOnUI(hud->GetHomeDecoTarget()); });
    return true;
}

// Leads to the shop. If the player is already inside, only returns true.
static bool LeadToShop(Ref<BuildingController> shop) {
    // A missing shop is a reason to go to the main area, unless the player is there already. Then
    // the result is false.
    if (!shop) return !DataManager::Instance().Town->IsMainArea() && PointToMainArea();
    // The building of the scene is compared only indoors. A player in some other building isn't
    // inside this shop, and LeadTo points at the exit.
    bool isInside = !IsOutdoors() && DataManager::Instance().GetWorldScene()->BuildingID == shop->ID();
    return isInside || LeadTo(ObjectOf(shop));
}

bool FurnitureShop() { return LeadToShop(BuildingManager::Instance().FindFurnitureShop()); }
bool EquipmentShop() { return LeadToShop(BuildingManager::Instance().FindEquipmentShop()); }
bool BeautyShop() { return LeadToShop(BuildingManager::Instance().FindBeautyShop()); }

bool Aquarium() {
    auto owned = DataManager::Instance().GetBuilding<AquariumData>();
    // Comes before the test for outdoors, so a player in a room is led directly to the other area.
    // Without an aquarium of their own, the player is shown the one in this area, if there is one.
    if (owned && !IsCurrentArea(owned->TownRefID)) return UiMultiTown(owned->TownRefID, /*dryRun=*/false);
    return IsOutdoors() ? ShowArrowAt(ObjectOf(BuildingManager::Instance().FindAquarium())) : PointToExit();
}

// ---- short-cuts that select a landmark or open its screen

bool BoardOrder() { return SelectInMainArea(Landmark(&Ground::orderBoard)); }
// Doesn't lead to the main area: where there is no post box, the result is false.
bool RoadShopPostBox() { return LeadTo(Landmark(&GroundDeco::postBox)); }
bool RoadShop() { return SelectInMainArea(Landmark(&Ground::roadShop)); }
bool BoatOrder() { return SelectInMainArea(Landmark(&Ground::deliveryPot)); }
bool Raft() {
    return SelectInMainArea(ObjectOf(BuildingManager::Instance().FindByType(Blueprint::SlotBuildingType::Dock)));
}

bool Pond() {
    if (!DataManager::Instance().Town->IsMainArea()) return PointToMainArea();
    if (!IsOutdoors()) return PointToExit();
    // Must succeed before the screen opens, so that a missing pond gives false and leaves the view
    // as it was.
    if (!LookAt(Landmark(&Ground::pond))) return false;
    UIManager::Instance().ChangeToGUIView<PondFishingWidget>(
        GUIViewOption::Default, [](auto screen) { screen->startTab = PondFishingWidget::OtherPonds; });
    return true;
}

static bool LeadToStatue(ActionButtonID button) {
    auto statue = Landmark(&Ground::achievementStatue);
    // A missing statue is taken to mean that the player is outside the main area, so no separate
    // test of the area is needed.
    if (!statue) return PointToMainArea();
    if (!IsOutdoors()) return PointToExit();
    // Selecting comes before the arrow, because the arrow waits for the action menu to open. The
    // function returns true without waiting for that.
    LookAtAndSelect(statue);
    ShowArrowOnAchievement(button);
    return true;
}

bool Achievement() { return LeadToStatue(ActionButtonID::Achievement); }
bool ClothBook() { return LeadToStatue(ActionButtonID::ClothCategory); }
bool FurnitureBook() { return LeadToStatue(ActionButtonID::FurnitureCategory); }

// ---- short-cuts that point at a landmark

static bool PointAtLandmark(Ptr<SceneObject> landmark, bool dryRun = false) {
    // Goes by the landmark itself and not by the kind of area, unlike SelectInMainArea. An area
    // that has the landmark will do, and the main area is the fallback. Both detours pass `dryRun`
    // on.
    if (!landmark) return PointToMainArea(dryRun);
    if (!IsOutdoors()) return PointToExit(dryRun);
    return dryRun || ShowArrowAt(landmark);
}

bool Bingo() { return PointAtLandmark(Landmark(&Ground::bingoBoard)); }
bool Gacha() { return PointAtLandmark(Landmark(&Ground::gacha)); }
bool FishBook() { return PointAtLandmark(Landmark(&Ground::fishguideBook)); }
bool GuildHouse() { return PointAtLandmark(Landmark(&Ground::guildHouse)); }
bool TalkTree(bool dryRun) { return PointAtLandmark(Landmark(&GroundDeco::talkTree), dryRun); }
// Uses the same object as BoatOrder, but points an arrow at it where BoatOrder selects it.
bool DeliveryPot(bool dryRun) { return PointAtLandmark(Landmark(&Ground::deliveryPot), dryRun); }
bool SpecialtyTree(bool dryRun) { return PointAtLandmark(Landmark(&Ground::callDwellerOrder), dryRun); }
}
