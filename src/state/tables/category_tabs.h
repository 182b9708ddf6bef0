// The tabs of the screens that list clothes, furniture or artifacts by category. They are numbered from 1; tab 0 shows
// all. What has no tab, and a number that is none, give 0 or the empty name.
#pragma once
#include "protocol/names.h"

namespace DataHelper {
Blueprint::Socket ConvertNumToClothSocket(int tab);
std::string ConvertNumToClothIconName(int tab);
int ConvertClothSocketToNum(Blueprint::Socket type);

Blueprint::FurnitureFillterType ConvertNumToFurnitureType(int tab);
std::string ConvertNumToFurnitureIconName(int tab);
int ConvertFurnitureTypeToNum(Blueprint::FurnitureFillterType type);

Blueprint::ArtifactType ConvertNumToArtifactType(int tab);
std::string ConvertNumToArtifactIconName(int tab);
int ConvertArtifactTypeToNum(Blueprint::ArtifactType type);
}
