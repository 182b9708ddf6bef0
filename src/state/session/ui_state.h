#pragma once
#include "engine/object/enum_type.h"

// The IDs of the UI's states: what the player is doing on the screen. Several classes in ui/states/ can share an ID.
NAMED_ENUM(UIState, Idle, Transition, TransitionPre, TransitionPost, Normal, Cinematic, Tutorial, TownLeave, GUIView,
    FullScreenView, Dialog, Emotion, BirdsEyeView, SelectMultiTarget, FocusTargetAndMoveTo, ChangeAvatar, MyCostume,
    TryOn, BeautyShop, PlaceOutdoorReady, PlaceOutdoor, PlaceOutdoorSelect, PlaceIndoorReadey, PlaceIndoor,
    PlaceIndoorSelect, TreeHarvest, TreeCut, TreePlant, CropSeed, CropHarvest, LivestockFeed, LivestockGather,
    WildGather, FishingFloatThrow, FishingResult, PondFishing, DisplayFurnitre, KickAnimal, FarmWater, ScreenShot,
    WaterTank, CraftShop, TreeWater, LemurGameReady, LemurGame)
