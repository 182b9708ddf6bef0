/*
 * Samples that show the town screens in chosen situations. Each one first changes the player's
 * data, such as the level, the owned items or the opened towns, and then opens the screen, so that
 * the first drawing already has those values. The small functions at the top hold the steps that
 * several samples share.
 */
#include "core/locale/string_util.h"
#include "features/towns/field_point_lock_widget.h"
#include "features/towns/map_names_widget.h"
#include "features/towns/site_widget.h"
#include "features/towns/town_name_widget.h"
#include "features/towns/town_widget.h"
#include "protocol/farm.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/site_data.h"
#include "state/town/town_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace {
constexpr int FirstSite = 1013, Shovel = 21107, Saw = 21108, MainTown = 1, SecondTown = 2;

void ShowFirstSite() {
    // Built from the table row alone, so no town has to contain this lot.
    auto site = New<SiteData>(Row<Blueprint::FieldSlot>(FirstSite));
    UIManager::Instance().ChangeToGUIView<SiteWidget>(
        GUIViewOption::Default, [site](auto screen) { screen->SetSite(site); });
}

// Sets exactly the required level, which is enough because TownSlot only refuses a lower one.
void ReachSecondTown() { DataManager::Instance().MyAvatar->Level = Row<Blueprint::Town>(SecondTown)->LevLimit; }
void Open(int town) { DataManager::Instance().Town->OpenedTownRefs.Add(Row<Blueprint::Town>(town)); }
void ShowTowns() { UIManager::Instance().ChangeToGUIView<TownWidget>(GUIViewOption::Default); }
}

SAMPLE("Field Point Lock Widget") {
    WidgetManager::Instance().Show<FieldPointLockWidget>()->SetLimit(12000, StringUtil::GetUIString("FieldProp_Site"));
}

// Sets no count for the saw, unlike the next sample, so that the purchase of missing materials can
// be seen.
SAMPLE("Site Widget") {
    SampleThings::SetOwnedCount({TItemType::Stuff, Shovel, 3});
    ShowFirstSite();
}

SAMPLE("Site Widget: all is there") {
    SampleThings::SetOwnedCount({TItemType::Stuff, Shovel, 3});
    SampleThings::SetOwnedCount({TItemType::Stuff, Saw, 1});
    ShowFirstSite();
}

SAMPLE("TownWidget") {
    ReachSecondTown();
    Open(MainTown);
    ShowTowns();
}

// Leaves the level as it is, so that the cells can show the level they require.
SAMPLE("TownWidget: too early") { ShowTowns(); }

// The level is reached but no town is opened here, so TownSlot goes on to name the town that must
// come first.
SAMPLE("TownWidget: another one first") {
    ReachSecondTown();
    ShowTowns();
}

SAMPLE("TownWidget: just added") {
    auto town = Row<Blueprint::Town>(SecondTown);
    ReachSecondTown();
    Open(SecondTown);
    // It also means that the panel's visit button only closes the panel, since LeaveForTown
    // ignores the current town.
    DataManager::Instance().Town->TownRefID = SecondTown; // puts the player there, because a sample can't load the town
    UIManager::Instance().ChangeToGUIView<TownWidget>(
        GUIViewOption::Default, [town](auto screen) { screen->ShowTownAddedView(town); });
}

SAMPLE("TownName Widget") {
    // Appears in the suggested name if the town has none yet.
    DataManager::Instance().MyAvatar->Nickname = "Maple";
    UIManager::Instance().ChangeToGUIView<TownNameWidget>(GUIViewOption::Default);
}

SAMPLE("Map Names Widget") { WidgetManager::Instance().Show<MapNamesWidget>(); }
