// The kinds of asset bundles. Their file names start with these names, in lower case and with _ between words.
#pragma once
#include "engine/object/enum_type.h"

NAMED_ENUM(E_BUNDLE_TYPE, GameData = 0, Animal = 1, BlueprintData = 2, CharacterAnimation = 6, CharacterFaceParts = 7,
    CharacterEquipment = 8, CharacterHairParts = 9, Scaffolding = 11, BuildingExterior = 12, Interior = 13,
    Factory = 15, FieldDeco = 16, Furniture = 17, World = 20, Prop = 21, FX = 22, SoundMusic = 23, UtilityObject = 24,
    GUITex = 25, GUITexFullscreen = 26, GUITexItem = 27, Max = 28)
