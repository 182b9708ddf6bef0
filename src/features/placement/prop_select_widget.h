#pragma once
#include "features/placement/catalogue_choice.h"
#include "features/placement/catalogue_chooser.h"
#include "features/placement/catalogue_strip.h"
#include "ui/framework/buttons/tab_bar.h"

// The catalogue of everything that can be placed in the town: a strip of cards at the bottom of the screen, divided
// into tabs. UIStatePlaceOutdoorReady shows it. It opens where the player last closed it.
class PropSelectWidget final : public CatalogueStrip {
public:
    static constexpr char Id[] = "PropSelect Widget";

    // Opens the catalogue at the beginning of that tab. Clears the player's filters, because they may hide what the
    // player is looking for.
    static void OpenAt(CatalogueTab tab);
    // Calls OpenAt, then scrolls to the item's card, if there is one, and points at it for a moment.
    static void ShowArrowOnShopMenu(CatalogueTab tab, int32_t itemRef);

    void ChangeTabIndex(int tab);                   // `tab`: a CatalogueTab
    Ptr<SceneObject> FindSlot(int32_t refId) const; // the item's card; null: it isn't in view
    // Scrolls to the item's card, which is in view from the next frame on. Returns false if the item has no card.
    bool ScrollToCard(int32_t refId);

    void ChangeTab();
    void OnClickFactoryFunction();
    void OnClickClose() override;
    void OnNavigateBack() override;

protected:
    void OnUpdateView() override;
    void OnFrame() override;
    void OnBeginShrink() override;

private:
    void ResetView();
    void FetchDataToGrids();
    void RefreshAfterResponses();
    void UpdateTabs();
    void MarkTabAsSeen() const;
    void RefreshHud() const;
    Routine PointAt(int32_t itemRef);

    Child<TabBar> tabs{"Child/Tabs"};
    Child<CatalogueChooser> chooser{"Child/Filter"};
    Child<TextLabel> empty{"Child/Empty"};
    Child<SceneObject> hint{"Child/Hint"}, factorySkill{"Child/FactorySkill"}, expandView{"C/ExpandView"};
    CatalogueChoice choice;
};
