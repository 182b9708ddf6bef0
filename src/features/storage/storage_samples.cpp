/*
 * Registers samples that open the storage screens with made-up stock. Each one calls
 * FillSampleStores before it opens its screen, because the screens read the stores and their
 * grades while they draw. The samples then differ in the tab, the pieces owned, the resident or
 * the fields set on the widget.
 */
#include "features/rewards/storage_info_widget.h"
#include "features/storage/storage_upgrade_widget.h"
#include "features/storage/storage_widget.h"
#include "protocol/artifact.h"
#include "protocol/factory.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "ui/framework/items/storage_fill.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/messages.h"

// Fills a silo and a barn of the third grade with some of each kind of goods up to level 10.
static void FillSampleStores() {
    // The grade goes in together with its capacity, because the store keeps the two separately and
    // the screens read both.
    for (auto [id, grade] : Table<Blueprint::WareHouse>()) {
        if (grade->Grade != 3) continue;
        auto store = SiloOrBarn(grade->Type == Blueprint::StuffType::Silo);
        store->SetWareHouseRef(id);
        store->SetCapacity(grade->Capacity);
    }
    for (auto [id, goods] : Table<Blueprint::Stuff>()) {
        if (goods->LevLimit > 10) continue;
        // Gives counts from 1 to 4 that vary with the id: 8 gives 1, and 11 gives 4.
        int count = 1 + id % 4;
        auto store = SiloOrBarn(goods->Type == Blueprint::StuffType::Silo);
        SampleThings::SetOwnedCount({TItemType::Stuff, id, count});
        // The count is added to the total that is already there, so this function expects stores
        // that start out empty. Running it twice would count the goods twice.
        store->SetTotalCount(store->TotalCount() + count);
        store->ResetFX();
    }
}

static void OpenSampleStorage(StorageWidget::Tab tab) {
    // The tab must be set before the screen opens, because StorageWidget::OnStart reads it from
    // the manager.
    UIManager::Instance().SetTabIndex(UITabs::Storage, tab);
    UIManager::Instance().ChangeToGUIView<StorageWidget>(GUIViewOption::Default);
}

SAMPLE("Storage Widget") {
    FillSampleStores();
    OpenSampleStorage(StorageWidget::TabIndexStuff);
}

// Sets no pieces, so the piece tab has only its hint to show, provided that the avatar owns none.
SAMPLE("Storage Widget: empty") {
    FillSampleStores();
    OpenSampleStorage(StorageWidget::TabIndexPiece);
}

SAMPLE("Storage Widget: pieces") {
    FillSampleStores();
    auto me = DataManager::Instance().MyAvatar;
    for (auto [id, maker] : Table<Blueprint::Specialty>()) me->Specialty->SetCount(id, 1);
    // The counts run from 0 to 6, to show different stages of collecting. An id of 14 gets 0, and
    // its slot is drawn blank.
    for (auto [id, decoration] : Table<Blueprint::Artifact>()) me->Artifact->SetCount(id, id % 7);
    OpenSampleStorage(StorageWidget::TabIndexPiece);
}

SAMPLE("Storage Widget: for a parcel") {
    FillSampleStores();
    DataManager::Instance().Resident = New<ResidentData>();
    // The stores hold goods up to level 10, so those with a limit from 6 to 10 appear greyed out.
    DataManager::Instance().Resident->Level = 5;
    WidgetManager::Instance().Show<StorageWidget>([](auto screen) {
        // Both fields steer OnStart: the milk's storage type is Stuff, so the screen starts on the
        // barn's tab with the milk selected.
        screen->isPackageMode = true;
        screen->packageSlotData = New<StorageCellData>(StorageType::Stuff, SampleThings::Milk, /*totalCount=*/2);
    });
}

// isSeed keeps its default, so this shows the barn on its way up from grade 3.
SAMPLE("Storage Upgrade Widget") {
    FillSampleStores();
    SampleThings::SetOwnedCount(TItem::Crystals(50));
    WidgetManager::Instance().Show<StorageUpgradeWidget>();
}

SAMPLE("Storage Full Widget") {
    DataManager::Instance().Resident = New<ResidentData>(); // the stall, which the popup can open, needs an owner
    FillSampleStores();
    DataManager::Instance().MyAvatar->Level = 20;
    auto silo = SiloOrBarn(/*isSeed=*/true);
    silo->SetTotalCount(silo->Capacity());
    Screens::StorageFull(Blueprint::StuffType::Undefined);
}

SAMPLE("Storage Info Widget") {
    FillSampleStores();
    StorageInfoWidget::FindOrShow()->AddFX(/*isSeed=*/true, /*fxID=*/0);
    SiloOrBarn(/*isSeed=*/true)->FxTotalCount += 20;
}
