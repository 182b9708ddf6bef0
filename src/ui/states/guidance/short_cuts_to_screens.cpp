// The short-cuts that open the catalogue or a screen, or point at a button.
#include "features/events/attendance/login_event_widget.h"
#include "features/main_hud/main_hud_event_menu.h"
#include "features/main_hud/main_hud_r_side_menu.h"
#include "features/main_hud/main_hud_sub_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/missions/mission_center_widget.h"
#include "features/placement/prop_select_widget.h"
#include "features/quests/quest_widget.h"
#include "features/settings/faq_widget.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/lookup.h"
#include "protocol/specialty.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_steps.h"
#include "ui/states/manager/ui_manager.h"

namespace ShortCutHelper {
// ---- the catalogue

static bool LeadToCard(CatalogueTab tab, int32_t itemRef, bool dryRun = false) {
    // Building is done outdoors, so indoors the exit comes first. A dry run outdoors returns true
    // before the catalogue or the camera is touched.
    if (!IsOutdoors()) return ShowArrowAtWarp(dryRun);
    if (dryRun) return true;
    PropSelectWidget::ShowArrowOnShopMenu(tab, itemRef);
    MoveCameraForInstall();
    return true;
}

template<class R> static int32_t FirstIdOf() { // 0: the table is empty
    // The test accepts whatever row it is given, so the search ends at the first.
    auto first = FindRow<R>([](auto&) { return true; });
    return first ? first->ID : 0;
}

bool UiFactory(int32_t factoryRefID, bool dryRun) { return LeadToCard(CatalogueTab::Factory, factoryRefID, dryRun); }
bool UiTree(int32_t treeRefID, bool dryRun) { return LeadToCard(CatalogueTab::FarmTree, treeRefID, dryRun); }
bool UiRanch(int32_t ranchRefID) { return LeadToCard(CatalogueTab::Ranch, ranchRefID); }
bool UiFacility(int32_t facilityRefID) { return LeadToCard(CatalogueTab::Facility, facilityRefID); }
bool UiAquarium() { return LeadToCard(CatalogueTab::Building, FirstIdOf<Blueprint::Aquarium>()); }

bool UiFarm(bool dryRun) {
    int32_t plot = FirstIdOf<Blueprint::Farm>();
    // With an empty table there is no plot to show. The result is then false, in a dry run too,
    // and the catalogue stays closed.
    return plot != 0 && LeadToCard(CatalogueTab::FarmTree, plot, dryRun);
}

bool UiArtifact(int32_t artifactRefID) { return LeadToCard(CatalogueTab::ArtifactShop, artifactRefID); }

static bool OpenScreenOf(const std::string& widgetID) {
    UIManager::Instance().ChangeToGUIView(widgetID, GUIViewOption::Default);
    return true;
}

bool UiSpecialtyMaker(int32_t stuffRefID, bool dryRun) {
    // LeadToCard makes the same test, but the store at the end of this function is opened without
    // it. A dry run outdoors can return true before the search, because both outcomes, card or
    // store, return true.
    if (!IsOutdoors()) return ShowArrowAtWarp(dryRun);
    if (dryRun) return true;
    for (auto& [id, stored] : DataManager::Instance().MyAvatar->Specialty->Items) {
        auto row = stored->SpecialtyRef;
        // The row is tested for null first, because a stored specialty may lack one. Parts that
        // aren't complete are skipped, since the player couldn't place them as a maker.
        bool isWhole = row && row->AssemblyType == Blueprint::SpecialtyAssemblyType::Complete;
        if (isWhole && OrNew(row->Stuff)->ItemRef == stuffRefID) return LeadToCard(CatalogueTab::Deco, row->ID);
    }
    return OpenScreenOf("Prop Store Widget");
}

// ---- screens

static Ptr<MainHUDWidget> OpenHud() { return WidgetManager::Instance().Get<MainHUDWidget>(); } // null: there is none

// The numbers are the tab indexes that OpenFriendsAt passes to the UI manager, so they must match
// the tabs of that screen.
enum class FriendTab { Friends = 0, Help = 5, Hand = 6 };

static bool OpenFriendsAt(FriendTab tab) {
    // The tab and the offset are set before the click is imitated, so that they are in place when
    // the screen opens. The result is true even if there is no HUD to click on.
    UIManager::Instance().SetTabIndex(UITabs::Social, int(tab));
    UIManager::Instance().SetPanelOffset(0, 0);
    if (auto hud = OpenHud()) hud->OnClickFriend();
    return true;
}

bool UiSocial() { return OpenFriendsAt(FriendTab::Friends); }
bool UiSocialHelp() { return OpenFriendsAt(FriendTab::Help); }
bool UiSocialHand() { return OpenFriendsAt(FriendTab::Hand); }
bool UiEvent() { return OpenScreenOf(LoginEventWidget::Id); }
bool UIFAQ() {
    constexpr int32_t GroupOfGuidance = 3012;
    UIManager::Instance().ChangeToGUIView<FAQWidget>(
        GUIViewOption::Default, [](auto screen) { screen->faqGroupID = GroupOfGuidance; });
    return true;
}

// ---- buttons

bool UiPond() {
    constexpr int fromBelow = 180;
    // The area is checked before the room, so a player indoors elsewhere is led to the main area
    // and not to the exit.
    if (!DataManager::Instance().Town->IsMainArea()) return PointToMainArea();
    if (!IsOutdoors()) return ShowArrowAtWarp(/*dryRun=*/false);
    auto hud = OpenHud();
    if (hud) ShowArrowOnUI(hud->GetEventMenu()->GetPondFishingTarget(), fromBelow);
    return bool(hud);
}

bool UiChat() {
    constexpr int fromTheLeft = 90;
    // Asks neither for the area nor for the room, because the button belongs to the HUD and not to
    // the town. Without a HUD the result is false.
    auto hud = OpenHud();
    if (hud) ShowArrowOnUI(hud->GetRSideMenu()->GetChattingTarget(), fromTheLeft);
    return bool(hud);
}

static bool PointAtIfShown(Ptr<SceneObject> button) {
    ShowArrowOnUI(button);
    // Tells the caller whether the button can be seen. UiQuest relies on this to move on to the
    // next slot.
    return button && button->Active();
}

bool UiLuckyShop() { return OpenHud() && PointAtIfShown(OpenHud()->GetPropStoreTarget()); }

bool RoseExchange() {
    if (!OpenHud()) return false;
    auto menu = OpenHud()->GetSubMenu();
    // Toggle switches between open and closed, so it may be called only while the menu is closed.
    // Otherwise it would shut the menu that holds the target of the arrow.
    if (!menu->IsToggleOn()) menu->Toggle();
    ShowArrowOnUI(menu->GetRoseTarget());
    return true;
}

static bool PointAtMissionTab(const char* path) {
    // Doesn't open the mission screen: if it isn't there, the result is false. The path names the
    // tab's place inside the screen, so it has to change along with the names there.
    auto screen = WidgetManager::Instance().Find(MissionCenterWidget::Id);
    if (screen) ShowArrowOnUI(screen->Find(path));
    return bool(screen);
}

bool DailyMission() { return PointAtMissionTab("Child/Tabs/1"); }
bool MissionInviteFriend() { return PointAtMissionTab("Child/Tabs/2"); }

bool UiQuest(bool isTimeQuest) {
    auto panel = WidgetManager::Instance().Get<QuestWidget>();
    if (!panel) return false;
    // A time quest has a single slot and no fallback.
    if (isTimeQuest) return PointAtIfShown(panel->timeOrderSlot);
    auto events = panel->eventQuestSlots->Cells();
    // Tries the main quest, then the side quest, then the first event quest, and stops at the
    // first one shown. The list is tested before front(), which must not be called on an empty
    // list.
    return PointAtIfShown(panel->mainQuestSlot->object) || PointAtIfShown(panel->sideQuestSlot->object) ||
           (!events.empty() && PointAtIfShown(events.front()));
}
}
