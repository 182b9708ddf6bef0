/*
 * Turns the chosen tab and filters into the entries of the outdoor catalogue. Remembered and
 * Remember carry the choice through the UIManager as plain integers, so both must use the same key
 * for the same field. Entries takes one of two paths: things being moved are grouped from the
 * session's data, while the other tabs pass the entries of each kind through IsChosen and sort
 * what is left.
 */
#include "features/placement/catalogue_choice.h"
#include "protocol/lookup.h"
#include "protocol/shop.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/moving_prop_data.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"
#include <algorithm>

using PropInfos = PropManageData::PropInfos;

CatalogueChoice CatalogueChoice::Remembered() {
    auto& ui = UIManager::Instance();
    CatalogueChoice choice{.currentTabIndex = CatalogueTab(ui.GetTabIndex(UITabs::Props)),
        .currentCategory = CatalogueCategory(ui.GetTabIndex(UITabs::FieldProps)),
        .currentArtifactType = CatalogueCategory(ui.GetTabIndex(UITabs::ArtifactShop)),
        .isThemeFilter = ui.GetTabIndex(UITabs::PropsType) != 0,
        .currentTheme = ui.GetTabIndex(UITabs::ThemeFilter),
        .currentThemePage = ui.GetTabIndex(UITabs::ThemeFilterPage)};
    // The remembered tab may not be available now, so the choice falls back to the storage, which
    // is always shown.
    if (choice.currentTabIndex == CatalogueTab::Moving && !IsTabShown(CatalogueTab::Moving))
        choice.currentTabIndex = CatalogueTab::Deco;
    return choice;
}

void CatalogueChoice::Remember() const {
    auto& ui = UIManager::Instance();
    ui.SetTabIndex(UITabs::Props, int(currentTabIndex));
    ui.SetTabIndex(UITabs::FieldProps, int(currentCategory));
    ui.SetTabIndex(UITabs::ArtifactShop, int(currentArtifactType));
    ui.SetTabIndex(UITabs::PropsType, isThemeFilter);
    ui.SetTabIndex(UITabs::ThemeFilter, currentTheme);
    ui.SetTabIndex(UITabs::ThemeFilterPage, currentThemePage);
}

bool CatalogueChoice::IsTabShown(CatalogueTab tab) {
    using enum Blueprint::PermitActionType;
    switch (tab) {
    // Moving needs a second area: with one opened area the tab is hidden, with two it is shown.
    case CatalogueTab::Moving: return DataManager::Instance().Town->OpenedTownRefs.size() > 1;
    case CatalogueTab::Building: return BlueprintStorage::CheckActionPermitLevel(SpecialBuildingTab);
    case CatalogueTab::Facility: return BlueprintStorage::CheckActionPermitLevel(FacilityTab);
    case CatalogueTab::ArtifactShop: return BlueprintStorage::CheckActionPermitLevel(FieldPropTab);
    default: return true;
    }
}

// Several kinds can share a tab, so their counts are added up. A tab without kinds gives 0.
int32_t CatalogueChoice::CountNewItems(CatalogueTab tab) {
    int32_t count = 0;
    for (auto kind : PlaceableKind::All())
        if (kind->traits.tab == tab) count += DataManager::Instance().PropInfo->GetNewCount(kind->traits.type);
    return count;
}

// ---- the entries

// Returns the things that are being moved to another area. Those with the same table row and old area share an entry.
static PropInfos MovingEntries() {
    PropInfos groups;
    for (auto& [id, moving] : DataManager::Instance().GameSession->MovingProps->Infos) {
        auto known = std::ranges::find_if(groups, [&](auto& group) {
            return group->idType == id.Type && group->refId == moving->RefID && group->townRef == moving->TownRef;
        });
        if (known == groups.end()) {
            auto group = New<PropInfoData>();
            group->idType = id.Type;
            group->refId = moving->RefID;
            group->townRef = moving->TownRef;
            // The number of the first thing found stands for the whole group.
            group->propId = id.No;
            known = groups.insert(groups.end(), group);
        }
        // Three things of the same type and row from area 2 and one from area 3 make two entries,
        // with the counts 3 and 1.
        ++(*known)->movingCount;
    }
    // The sort is stable, so entries from the same area stay in the order in which they were
    // found.
    std::ranges::stable_sort(groups, {}, [](auto& group) { return group->townRef; });
    return groups;
}

static bool BelongsToTheme(int32_t refId, int32_t themeID) {
    auto theme = Row<Blueprint::ThemeFilter>(themeID);
    // A theme without a row matches nothing, and the test must come first because the search reads
    // the theme's shop.
    return theme && FindRow<Blueprint::ThemeShopExchange>([&](auto& exchange) {
        bool isForSale = exchange.RewardItemID == 0; // otherwise pieces (ItemID) are exchanged for the reward
        // A row with ItemID 5 and RewardItemID 0 matches thing 5. With RewardItemID 9 it matches
        // thing 9, but not the pieces numbered 5.
        return exchange.ThemeShop == theme->ThemeShop && refId == (isForSale ? exchange.ItemID : exchange.RewardItemID);
    });
}

static bool IsChosen(const CatalogueChoice& choice, const PlaceableKind& kind, int32_t refId) {
    auto isOf = [&](CatalogueCategory wanted) {
        return wanted == CatalogueCategory::All || wanted == kind.Category(refId);
    };
    // Outside the storage, a thing must belong to the tab and be listed. Only the artifact shop
    // then filters by category as well.
    if (choice.currentTabIndex != CatalogueTab::Deco) {
        if (kind.traits.tab != choice.currentTabIndex || !kind.IsListed(refId)) return false;
        return choice.currentTabIndex != CatalogueTab::ArtifactShop || isOf(choice.currentArtifactType);
    }
    // The storage accepts things of every kind, whatever their own tab is, as long as at least one
    // is stored.
    if (kind.StoredCount(refId) < 1) return false;
    if (!choice.isThemeFilter) return isOf(choice.currentCategory);
    if (kind.Category(refId) == CatalogueCategory::Facility) return false; // facilities have no themes
    return choice.currentTheme == 0 || BelongsToTheme(refId, choice.currentTheme);
}

PropInfos CatalogueChoice::Entries() const {
    if (currentTabIndex == CatalogueTab::Moving) return MovingEntries();
    PropInfos entries;
    for (auto kind : PlaceableKind::All())
        for (auto& entry : DataManager::Instance().PropInfo->GetPropDataList(kind->traits.type))
            if (IsChosen(*this, *kind, entry->refId)) entries.push_back(entry);
    // Negating the key reverses an ascending sort: keys 1, 2, 3 become -1, -2, -3, so 3 comes
    // first. Equal keys keep the order in which they were collected.
    int order = currentTabIndex == CatalogueTab::Deco ? -1 : 1; // the storage is sorted in reverse
    std::ranges::stable_sort(entries, {}, [order](auto& entry) { return order * entry->sortKey; });
    return entries;
}
