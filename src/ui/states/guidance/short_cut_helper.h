// Shows the player where something is done or made: the camera moves there and selects the object, an arrow points at
// it, or its screen opens. The functions return true if they show the way, even if it only leads to the room's exit or
// to the button of another area of the town. If they return false, there is nothing to show, and the caller must say
// so. With `dryRun`, nothing happens, but the result is the same. The other parameter is the ID of a row in the
// object's table; 0 usually means any.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"
#include "protocol/names.h"

class ShellfishController;
enum class ActionButtonID : int32_t;

namespace ShortCutHelper {
// ---- where a short-cut type or an item leads: short_cut_helper.cpp
bool DoShortCut(Blueprint::QuestShortCutType type, int32_t param);
// Follows the first of these short-cuts that leads anywhere. If none of them does, shows the alert at `place` on the
// screen, or nothing if alertKey is empty.
void DoFirstPossibleShortCut(
    std::initializer_list<Blueprint::QuestShortCutType> types, const std::string& alertKey, Vec2 place);
// Leads to where an item comes from, or to what must be bought for it. Works only outdoors in the player's own town.
bool Stuff(int32_t itemRefID, bool dryRun);
// Leads to where an item comes from, like Stuff, or else to the room's exit. If neither is possible, shows an alert.
void ShowWayToStuff(int32_t itemRefID);

// ---- to the player's own objects: short_cuts_to_things.cpp
// Each of these functions chooses the object that is most useful now, such as a factory with finished products.
bool Factory(int32_t factoryRefID, bool dryRun);
bool LeadToUnfinishedFactory(int32_t factoryRefID);
bool Tree(int32_t treeRefID, bool dryRun);
// Leads to a plot, preferably an empty one, and points at the seed of this crop (0: at no seed). Opens the catalogue if
// the player has no plots.
bool Farm(int32_t cropRefID, bool dryRun);
bool Crop(int32_t cropRefID, bool dryRun);
bool Ranch(int32_t ranchRefID);
bool Livestock(int32_t livestockRefID, bool dryRun);
bool BuildFacility(int32_t facilityRefID);
bool UseFacility(int32_t facilityRefID);
bool MoveFacility(int32_t facilityRefID);
bool Facility(int32_t facilityRefID);
bool SpecialtyMaker();
bool SpecialtyMaker(int32_t stuffRefID, bool dryRun);
bool Flower(int32_t stuffRefID, bool dryRun);
// Opens the catalogue at the animal, or at its ranch if the player doesn't have such a ranch.
bool UiLivestock(int32_t livestockRefID, bool dryRun);

// ---- into the catalogue, to screens and to buttons: short_cuts_to_screens.cpp
bool UiFactory(int32_t factoryRefID, bool dryRun);
bool UiTree(int32_t treeRefID, bool dryRun);
bool UiFarm(bool dryRun);
bool UiRanch(int32_t ranchRefID);
bool UiArtifact(int32_t artifactRefID);
bool UiFacility(int32_t facilityRefID);
bool UiAquarium();
bool UiSpecialtyMaker(int32_t stuffRefID, bool dryRun);
bool UiSocial();
bool UiSocialHelp();
bool UiSocialHand();
bool UiEvent();
bool UIFAQ();
bool UiPond();
bool UiChat();
bool UiLuckyShop();
bool RoseExchange();
bool DailyMission();
bool MissionInviteFriend();
bool UiQuest(bool isTimeQuest);

// ---- to people, buildings and landmarks: short_cuts_to_landmarks.cpp
bool Npc(int32_t npcRefID); // leads to the NPC, or to the building where the NPC works
bool Animal(int32_t animalRefID, bool dryRun);
bool Shellfish(Ref<ShellfishController> ctrl, bool dryRun);
bool WildObject();
bool Fishing(bool dryRun);
bool Site();
bool House(); // leads to the player's house or, inside it, to the button for furnishing it
bool FurnitureShop();
bool EquipmentShop();
bool BeautyShop();
bool Aquarium();
bool Raft();
bool Pond();
bool BoardOrder();
bool RoadShop();
bool RoadShopPostBox();
bool BoatOrder();
bool Achievement();
bool ClothBook();
bool FurnitureBook();
bool Bingo();
bool Gacha();
bool FishBook();
bool GuildHouse();
bool TalkTree(bool dryRun);
bool DeliveryPot(bool dryRun);
bool SpecialtyTree(bool dryRun);

// ---- arrows: short_cut_steps.cpp
bool UiMultiTown(int32_t townRefID, bool dryRun); // points an arrow at the HUD's button for that area
bool PointToMainArea(bool dryRun = false);        // points an arrow at the HUD's button for the area with the landmarks
bool ShowArrowAtWarp(bool dryRun);                // points an arrow at the room's exit
// Points an arrow at a part of the UI. Does nothing if that part isn't visible. rotate: the arrow's angle in degrees.
void ShowArrowOnUI(Ptr<SceneObject> arrowTarget, int rotate = 0);
}
