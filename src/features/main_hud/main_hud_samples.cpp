/*
 * Registers samples that open the main HUD and its tips with made-up data. Each sample that needs
 * data writes it into the shared DataManager first and shows the widget afterwards, so that the
 * widget finds the data when it opens. The tips share ShowSampleTip, which builds on the same
 * visit as the HUD's own sample.
 */
#include "core/game/server_clock.h"
#include "features/main_hud/main_hud_sub_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "protocol/fish.h"
#include "protocol/specialty.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"

// Changes the existing Town in place, so one has to be there already, but replaces Resident with a
// new object, so nothing from an earlier resident remains.
static void GoOnSampleVisit() {
    auto& data = DataManager::Instance();
    data.Town->ID = 7;
    data.Town->TownRefID = 1;
    data.Town->AvatarRelation = Orvo::AvatarRelation::Friend;
    data.Resident = New<ResidentData>();
    data.Resident->Nickname = "Maple";
    data.Resident->Level = 18;
}

static void ShowSampleTip(const char* widgetID) {
    GoOnSampleVisit();
    // Counted back from the server's clock, so the sample looks the same whenever it is opened.
    DataManager::Instance().MyAvatar->MyHandInfo->LastUpdateAt = ServerClock->Now() - Minutes(3);
    SampleThings::SetOwnedCount(TItem::Crystals(40));
    WidgetManager::Instance().Show(widgetID);
}

SAMPLE("Main HUD Widget") { WidgetManager::Instance().Show<MainHUDWidget>(); }

SAMPLE("Main HUD Widget: the menu is open") {
    auto me = DataManager::Instance().MyAvatar;
    // Both levels get the same value, so the HUD has no difference between them to show.
    me->Level = me->FXLevel = 30;
    me->Keepnet.push_back(New<Orvo::FishKeepnet>());
    auto hud = WidgetManager::Instance().Show<MainHUDWidget>();
    hud->UpdateView();
    // Needs the widget that Show returns, so the menu can only be opened after the HUD is shown.
    hud->ToggleMenu(HudMenuType::MenuBar);
}

SAMPLE("Main HUD Widget: on a visit") {
    GoOnSampleVisit();
    WidgetManager::Instance().Show<MainHUDWidget>();
}

// The text appears twice for two uses: first as the sample's title, then as the ID by which
// WidgetManager finds the widget. Only the second has to match a widget.
SAMPLE("Hudtip Watering") { ShowSampleTip("Hudtip Watering"); }
SAMPLE("Hudtip Fish Feed") { ShowSampleTip("Hudtip Fish Feed"); }
SAMPLE("Hudtip Tree Fertilize") { ShowSampleTip("Hudtip Tree Fertilize"); }
SAMPLE("Hudtip Lemur Game") { ShowSampleTip("Hudtip Lemur Game"); }
SAMPLE("Hudtip Artifact Mixer") { ShowSampleTip("Hudtip Artifact Mixer"); }
SAMPLE("Hudtip Specialty") { ShowSampleTip("Hudtip Specialty"); }
SAMPLE("Hudtip Letter") { ShowSampleTip("Hudtip Letter"); }
SAMPLE("Hudtip Package") { ShowSampleTip("Hudtip Package"); }
SAMPLE("Hudtip Rose") { ShowSampleTip("Hudtip Rose"); }
SAMPLE("Hudtip Daily Gift") { ShowSampleTip("Hudtip Daily Gift"); }
SAMPLE("Hudtip Field Point") { ShowSampleTip("Hudtip Field Point"); }
SAMPLE("Hudtip Interior Point") { ShowSampleTip("Hudtip Interior Point"); }
SAMPLE("Hudtip Heart") { ShowSampleTip("Hudtip Heart"); }
