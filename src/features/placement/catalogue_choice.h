#pragma once
#include "state/town/prop_manage_data.h"
#include "ui/states/placement/placeable_kind.h"

// What the player looks at in the outdoor catalogue. The UIManager remembers it from one opening to the next.
struct CatalogueChoice {
    CatalogueTab currentTabIndex = CatalogueTab::Deco;
    CatalogueCategory currentCategory = CatalogueCategory::All;     // of what is in storage
    CatalogueCategory currentArtifactType = CatalogueCategory::All; // of what the artifact shop sells
    bool isThemeFilter = false;                                     // the storage is sorted by theme, not by category
    int32_t currentTheme = 0;                                       // a row of ThemeFilter; 0: all
    int currentThemePage = 0;                                       // from 0

    static CatalogueChoice Remembered();
    void Remember() const;

    PropManageData::PropInfos Entries() const; // in the order in which they are shown

    static bool IsTabShown(CatalogueTab tab); // to this player
    static int32_t NewCountOf(CatalogueTab tab);
};
