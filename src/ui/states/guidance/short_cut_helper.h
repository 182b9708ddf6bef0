// Leads the player to where something is done or made: the camera goes there and selects it, an arrow points at it, or its
// screen opens. True: the way is shown, be it only to the room's exit or to the button of another area of the town.
// False: there is nothing to lead to, and the caller says so. With `dryRun` nothing happens, and the result is the same.
// A parameter is a row of the thing's table; 0 mostly means any.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"
#include "protocol/names.h"

class ShellfishController;
enum class ActionButtonID : int32_t;

namespace ShortCutHelper {
// ---- by a code of the tables, and by goods: short_cut_helper.cpp
bool DoShortCut(Blueprint::QuestShortCutType type, int32_t param);
// Of the three ways of a mission or the like, the first that leads anywhere. Without one the alert tells so, at `place` on
// the screen; its text's key may be empty.
void FollowAnyWay(std::initializer_list<Blueprint::QuestShortCutType> ways, const std::string& alertKey, Vec2 place);
// To where goods come from, or to what must be bought for them. Only outdoors, and in the player's own town.
bool Stuff(int32_t itemRefID, bool dryRun);
void ShowWayToStuff(int32_t itemRefID); // for a button: likewise, or else to the room's exit, or else it says so

// ---- to the player's own things, the one with most to do first: short_cuts_to_things.cpp
bool Factory(int32_t factoryRefID, bool dryRun);
bool FactoryBeingBuilt(int32_t factoryRefID);
bool Tree(int32_t treeRefID, bool dryRun);
bool Farm(int32_t cropRefID, bool dryRun); // to sow it, 0: anything; without any plot: into the catalogue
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
bool UiLivestock(int32_t livestockRefID, bool dryRun); // into the catalogue; to its ranch's card while there is none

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
bool Npc(int32_t npcRefID); // or to the building in which it works
bool Animal(int32_t animalRefID, bool dryRun);
bool Shellfish(Ref<ShellfishController> ctrl, bool dryRun);
bool WildObject();
bool Fishing(bool dryRun);
bool Site();
bool House(); // inside it: to the button that furnishes it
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
bool UiMultiTown(int32_t townRefID, bool dryRun);                 // at the HUD's button of that area
bool ToMainArea(bool dryRun = false);                             // at the HUD's button of the area with the landmarks
bool ShowArrowAtWarp(bool dryRun);                                // at the room's exit
void ShowArrowOnUI(Ptr<SceneObject> arrowTarget, int rotate = 0); // in degrees. Nothing for what is not shown
}
