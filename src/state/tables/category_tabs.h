// The tabs of the screens that list clothes, furniture or artifacts by category. They are numbered from 1, and tab 0
// shows everything. A category without a tab, or an invalid tab number, yields 0 or an empty name.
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
