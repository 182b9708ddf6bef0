/*
 * Marks the view as stale when the watched data changes, and refills it in the next state update.
 * Several changes before that update thus cost one refresh.
 */
#include "features/dwellers/dweller_screen.h"
#include "engine/object/component_type.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/ui_state_gui_view.h"

COMPONENT(DwellerScreen, PopupBaseType1)

void DwellerScreen::OnStart() {
    PopupBaseType1::OnStart();
    // ShouldClose compares this with the current state, so the screen closes once the player has
    // moved to another one.
    openedIn = UIManager::Instance().GetUIStateBase();
}

void DwellerScreen::OnSetupView() {
    PopupBaseType1::OnSetupView();
    // A screen that is itself the current GUI view has nothing behind it, so it needs no
    // backscreen.
    if (UIStateGUIView::CurrentWidgetID() != ID) UseBackscreen();
    auto watch = [this](auto& changes) { changes.Subscribe(this, [this](auto) { viewIsStale = true; }); };
    auto& data = DataManager::Instance();
    watch(data.Town->DwellerUpdatedAt);
    watch(data.MyAvatar->Ticket->ChangedAt);
    watch(data.MyAvatar->Stuff->ChangedAt);
    watch(data.MyAvatar->Seed->ChangedAt);
}

void DwellerScreen::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    // Cleared before Refresh, so a change that arrives during the refresh isn't lost.
    viewIsStale = false;
    Refresh();
}

void DwellerScreen::OnUpdateState() {
    PopupBaseType1::OnUpdateState();
    if (!viewIsStale) return;
    viewIsStale = false;
    Refresh();
}

bool DwellerScreen::ShouldClose() const { return openedIn != Ptr<UIStateBase>(UIManager::Instance().GetUIStateBase()); }
