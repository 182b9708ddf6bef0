#pragma once
#include "state/town/prop_manage_data.h"
#include "ui/states/placement/placeable_kind.h"

// The tab and the filters that the player has chosen in the outdoor catalogue. The UIManager remembers them.
struct CatalogueChoice {
    CatalogueTab currentTabIndex = CatalogueTab::Deco;
    CatalogueCategory currentCategory = CatalogueCategory::All;     // the filter for the storage
    CatalogueCategory currentArtifactType = CatalogueCategory::All; // the filter for the artifact shop
    bool isThemeFilter = false;                                     // the storage is filtered by theme, not by category
    int32_t currentTheme = 0;                                       // a row of ThemeFilter; 0: all
    int currentThemePage = 0;                                       // the page of the list of themes, from 0

    static CatalogueChoice Remembered();
    void Remember() const;

    PropManageData::PropInfos Entries() const; // in the order in which they are shown

    static bool IsTabShown(CatalogueTab tab); // whether the player has access to the tab
    static int32_t CountNewItems(CatalogueTab tab);
};
