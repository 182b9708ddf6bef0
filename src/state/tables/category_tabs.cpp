/*
 * Converts between the tab numbers of the clothes, furniture and artifact categories and the
 * categories themselves, and gives each tab's icon. Each kind has one array, and the position in
 * it defines the tab number, counted from 1. TabAt and TabOf do the lookups in both directions for
 * all three, so a number and its category can't disagree.
 */
#include "state/tables/category_tabs.h"

namespace DataHelper {
using Blueprint::ArtifactType, Blueprint::FurnitureFillterType, Blueprint::Socket;

namespace {
// The defaults are what TabAt returns for an unknown tab. The icon is an empty text and not null,
// because the callers turn it into a std::string.
template<class Category> struct CategoryTab {
    Category category = {};
    const char* icon = "";
};
}

// Reordering the rows renumbers the tabs. The numbers in the icon names don't follow the tab
// numbers: tab 3 has the icon ending in 4ic.
static constexpr CategoryTab<Socket> clothTabs[] = {
    {Socket::Body, "BtBg_06_LockBg003_1ic"},
    {Socket::HeadAcc, "BtBg_06_LockBg003_2ic"},
    {Socket::BodyAcc, "BtBg_06_LockBg003_4ic"},
};
static constexpr CategoryTab<FurnitureFillterType> furnitureTabs[] = {
    {FurnitureFillterType::Furniture, "BtBg_06_LockBg004_1ic"},
    {FurnitureFillterType::WallFurniture, "BtBg_06_LockBg004_2ic"},
    {FurnitureFillterType::Linoleum, "BtBg_06_LockBg004_3ic"},
    {FurnitureFillterType::Wallpaper, "BtBg_06_LockBg004_4ic"},
    {FurnitureFillterType::Window, "BtBg_06_LockBg004_5ic"},
    {FurnitureFillterType::Partition, "BtBg_06_LockBg004_6ic"},
};
static constexpr CategoryTab<ArtifactType> artifactTabs[] = {
    {ArtifactType::Building, "BtBg_06_LockBg002_8ic"},
    {ArtifactType::Deco, "BtBg_06_LockBg002_6ic"},
    {ArtifactType::Prop, "BtBg_06_LockBg002_4ic"},
    {ArtifactType::FloorTile, "BtBg_06_LockBg002_3ic"},
    {ArtifactType::Fence, "BtBg_06_LockBg002_5ic"},
    {ArtifactType::Plant, "BtBg_06_LockBg002_7ic"},
    {ArtifactType::NamePlate, "BtBg_06_LockBg002_9ic"},
};

// N comes from the array, so a new row extends the range by itself. For the six furniture tabs, 6
// gives Partition, while 0 and 7 give the defaults.
template<class Category, int N> static CategoryTab<Category> TabAt(const CategoryTab<Category> (&tabs)[N], int tab) {
    return 1 <= tab && tab <= N ? tabs[tab - 1] : CategoryTab<Category>();
}

// The reverse of TabAt: HeadAcc is at index 1 and gives 2. The result 0 means that the category
// has no tab.
template<class Category, int N> static int TabOf(const CategoryTab<Category> (&tabs)[N], Category category) {
    for (int i = 0; i < N; ++i)
        if (tabs[i].category == category) return i + 1;
    return 0;
}

Socket ConvertNumToClothSocket(int tab) { return TabAt(clothTabs, tab).category; }
std::string ConvertNumToClothIconName(int tab) { return TabAt(clothTabs, tab).icon; }
int ConvertClothSocketToNum(Socket type) { return TabOf(clothTabs, type); }

FurnitureFillterType ConvertNumToFurnitureType(int tab) { return TabAt(furnitureTabs, tab).category; }
std::string ConvertNumToFurnitureIconName(int tab) { return TabAt(furnitureTabs, tab).icon; }
int ConvertFurnitureTypeToNum(FurnitureFillterType type) { return TabOf(furnitureTabs, type); }

ArtifactType ConvertNumToArtifactType(int tab) { return TabAt(artifactTabs, tab).category; }
std::string ConvertNumToArtifactIconName(int tab) { return TabAt(artifactTabs, tab).icon; }
int ConvertArtifactTypeToNum(ArtifactType type) { return TabOf(artifactTabs, type); }
}
