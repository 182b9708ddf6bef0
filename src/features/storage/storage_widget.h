#pragma once
#include "features/storage/package_item_choice.h"
#include "features/storage/storage_expand_complete.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows what is in the silo and the barn, and the player's pieces. The player can also upgrade the silo and the barn
// here. It opens with the last tab used. For the parcel screen, it lets the player choose what to send.
class StorageWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Storage Widget";
    enum Tab { TabIndexSeed, TabIndexStuff, TabIndexPiece };

    // Opens the screen as a GUI view with only the tab of the silo or the barn.
    static void OpenSiloOrBarn(bool isSeed, bool startAsExpandView);

    // Set by the code that opens the screen.
    bool hideTab = false;           // shows only the current tab
    bool startAsExpandView = false; // also opens the upgrade screen
    bool isPackageMode = false;
    Ref<StorageCellData> packageSlotData; // selected for the parcel; may be null

    void UpdateItemView();
    void UpdateStorageUpgrade() { UpdateItemView(); }
    void ShowExpandCompleteView(bool isSeed) { expandComplete->Play(isSeed); }

    void OnClickTab();
    void OnClickExpandUpgradeView();
    void OnClickSendPackage();
    void ShowDiamondShop();
    void OnClickClose() override;

protected:
    void OnStart() override;
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    void UpdateTabs();
    void ShowUsage(Ptr<SlideBar> gauge, bool isSeed);
    void UpdateUpgradeButton();
    void RefreshSlots();
    std::vector<Ref<StorageCellData>> GoodsCells(bool isSeed);
    void UpdatePackageItem(Ref<StorageCellData> data);
    void MarkChosen(Ptr<UIReuseGrid> grid); // marks what is selected for the parcel, and refreshes the list
    void ReturnToPackage(Ref<StorageCellData> chosen);
    bool IsSeedTab() const { return tabs->Current() == TabIndexSeed; }

    Child<TWidgetTitle> title{"Child/Title"};
    Child<SpriteView> emblem{"Child/Emblem/Icon"};
    Child<TabBar> tabs{"Child/Tab"};
    Child<SceneObject> list{"Child/Panel"}, packageList{"Child/PackagePanel"};
    Child<SlideBar> seedUsage{"Child/Usage/Silo"}, stuffUsage{"Child/Usage/Barn"};
    Child<GridLayout> usages{"Child/Usage"};
    Child<SceneObject> expand{"Child/Expand"}, help{"Child/Help"}, crystals{"Child/Crystals"};
    Child<PackageItemChoice> packageSelectItem{"Child/Package"};
    Child<StorageExpandComplete> expandComplete{"ExpandComplete"};
};
