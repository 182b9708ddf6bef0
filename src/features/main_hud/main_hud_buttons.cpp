// What the HUD's buttons do.
#include "core/locale/string_util.h"
#include "engine/ui/ui_touches.h"
#include "features/achievements/achieve_widget.h"
#include "features/avatar/emotion_widget.h"
#include "features/chat/chat_widget.h"
#include "features/collections/all_category_widget.h"
#include "features/events/attendance/login_event_widget.h"
#include "features/fishing/pond_contest/pond_fishing_widget.h"
#include "features/friends/friend_widget.h"
#include "features/level_up/level_up_widget.h"
#include "features/mail/mail_box_widget.h"
#include "features/main_hud/hud_badge.h"
#include "features/main_hud/main_hud_event_menu.h"
#include "features/main_hud/main_hud_l_side_menu.h"
#include "features/main_hud/main_hud_multi_town_menu.h"
#include "features/main_hud/main_hud_r_side_menu.h"
#include "features/main_hud/main_hud_sub_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/main_hud/shown_town.h"
#include "features/missions/mission_center_widget.h"
#include "features/multi_collect/multi_collect_hud_button.h"
#include "features/placement/place_indoor_widget.h"
#include "features/placement/prop_select_widget.h"
#include "features/rankings/fame_info_widget.h"
#include "features/rankings/ranking_widget.h"
#include "features/settings/setting_widget.h"
#include "features/skills/skill_widget.h"
#include "features/storage/storage_widget.h"
#include "features/towns/town_widget.h"
#include "jobs/session/scene_helper.h"
#include "protocol/achievement.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "requests/quests/daily_mission_requests.h"
#include "requests/social/friend_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/penalties.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/popups/survey_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/games/float_fishing_states.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/indoor/ui_state_place_indoor_ready.h"
#include "ui/states/placement/indoor/ui_state_place_indoor_select.h"
#include "ui/states/placement/ui_state_place_outdoor_ready.h"
#include "ui/states/placement/ui_state_place_outdoor_select.h"
#include "ui/states/screens/avatar_info.h"
#include "ui/states/screens/currency_shops.h"
#include "ui/states/screens/hud_tips.h"
#include "ui/states/views/look_states.h"
#include "ui/states/views/view_states.h"
#include "world/objects/identity.h"

static UIManager& UI() { return UIManager::Instance(); }
static bool IsNormal() { return UI().GetCurrentState() == UIState::Normal; }
// Tutorial is a state of its own here, whereas IsTutorialMode is a separate flag that can be
// checked while the state is Normal. Handlers that use this function also work in the tutorial.
static bool IsNormalOrTutorial() { return IsNormal() || UI().GetCurrentState() == UIState::Tutorial; }
// The strictest of the three checks: the state must be Normal and the tutorial flag must be off.
static bool IsNormalOutsideTutorial() { return IsNormal() && !UI().IsTutorialMode(); }

static void OpenScreen(const std::string& widgetID) { UI().ChangeToGUIView(widgetID, GUIViewOption::Default); }

// ---- menus

static void ToggleAndCloseOther(Ptr<HUDPopUpMenu> menu, Ptr<HUDPopUpMenu> other) {
    // The other menu is closed only if this one is about to open. When this one is being closed,
    // the other is left as it is.
    if (!menu->IsToggleOn() && other->IsToggleOn()) other->Toggle();
    menu->Toggle();
    UITouches->IgnoreClicksUntilCalm(menu->menu, /*pause=*/0.5); // an accidental second tap would undo the first
}

void MainHUDWidget::OnToggleMenu(Ptr<SceneObject> menu) {
    if (menu == menuBar) ToggleMenu(HudMenuType::MenuBar);
    // The menu bar is handled above this check, so it still reacts in this mode, while the two
    // decoration menus don't.
    if (IsDecoFXMode()) return;
    if (menu == fieldDeco) ToggleMenu(HudMenuType::FieldDeco);
    if (menu == homeDeco) ToggleMenu(HudMenuType::HomeDeco);
}

void MainHUDWidget::ToggleMenu(HudMenuType menuType) {
    switch (menuType) {
    case HudMenuType::MenuBar: ToggleAndCloseOther(GetSubMenu(), GetMultiTownMenu()); break;
    // The decoration menus aren't toggled here. Each call starts a new placement state, even if
    // IsMenuOpen already returns true for that menu.
    case HudMenuType::FieldDeco: UI().ChangeState(New<UIStatePlaceOutdoorReady>()); break;
    case HudMenuType::HomeDeco: UI().ChangeState(New<UIStatePlaceIndoorReady>()); break;
    }
    // Runs after every case, so closing the menu bar stops the badge's animation as well.
    BadgeOf(menuType)->StopNewAnimation();
}

bool MainHUDWidget::IsMenuOpen(HudMenuType menuType) const {
    switch (menuType) {
    case HudMenuType::MenuBar: return GetSubMenu()->IsActive();
    // A decoration menu has no toggle of its own to ask, so it counts as open while the widget for
    // choosing things is active.
    case HudMenuType::FieldDeco: return WidgetManager::Instance().IsActive(PropSelectWidget::Id);
    case HudMenuType::HomeDeco: return WidgetManager::Instance().IsActive(PlaceIndoorWidget::Id);
    }
    // Reached only with a value outside the enumeration, since each case above returns.
    return false;
}

void MainHUDWidget::HideSocialMenu() {
    // ToggleMenu would open a closed menu, so the check is what makes this a pure "hide" that can
    // be called at any time.
    if (IsMenuOpen(HudMenuType::MenuBar)) ToggleMenu(HudMenuType::MenuBar);
}

bool MainHUDWidget::CloseMenu() {
    // Closes at most one menu per call, the one with the towns first. The result tells the caller
    // whether there was anything to close.
    if (GetMultiTownMenu()->IsActive())
        OnToggleMultiTownMenu();
    else if (IsMenuOpen(HudMenuType::MenuBar))
        HideSocialMenu();
    else
        return false;
    return true;
}

void MainHUDWidget::OnToggleMultiTownMenu() { ToggleAndCloseOther(GetMultiTownMenu(), GetSubMenu()); }

// ---- travelling

void MainHUDWidget::OnClickMultiTown(Ptr<SceneObject> button) {
    auto town = DataManager::Instance().Town;
    // A button carries the ID of its destination as its name, so the button "12" leads to the area
    // with the ID 12. If no opened town matches, nothing happens.
    for (auto& area : town->OpenedTownRefs)
        if (std::to_string(area->ID) == button->name) return SceneHelper::LeaveTown(town->ID, area->ID);
}

void MainHUDWidget::OnClickBackToMyTown() {
    // Works in the tutorial too, unlike most buttons that change the UI's state.
    if (!IsDecoFXMode() && IsNormalOrTutorial())
        SceneHelper::LeaveTown(DataManager::Instance().MyAvatar->HomeTownID, /*tryVisitHouse=*/false);
}

// ---- changing the UI's state

void MainHUDWidget::OnClickPlaceMode() {
    if (!IsNormalOutsideTutorial()) return;
    // Outdoors and indoors have separate placement states, so the place where the player is now
    // decides which one starts.
    if (DataManager::Instance().IsOutdoor())
        UI().ChangeState(New<UIStatePlaceOutdoorSelect>(nullptr, /*placeButton=*/true));
    else
        UI().ChangeState(New<UIStatePlaceIndoorSelect>(nullptr, /*placeButton=*/true));
}

void MainHUDWidget::OnClickKeepnet() {
    if (IsNormalOutsideTutorial()) UI().ChangeState(UIStateFishingResult::OfKeepnet(/*isFinishNet=*/true));
}

void MainHUDWidget::OnClickCostume() {
    if (IsNormalOrTutorial()) UI().ChangeState(New<UIStateMyCostume>());
}

void MainHUDWidget::OnClickScreenShotShare() {
    if (!IsNormal()) return;
    // The object is deselected while the UI is still in its normal state, before the new state
    // takes over.
    UI().DeselectObject();
    UI().ChangeState(New<UIStateScreenShot>(/*isNameCardMode=*/false));
}

// ---- opening screens

void MainHUDWidget::OnClickPropStore() {
    // Opens only in the player's own town. In the towns of others, a tap does nothing.
    if (!IsDecoFXMode() && IsNormalOrTutorial() && DataManager::Instance().IsInMyTown())
        OpenScreen("Prop Store Widget");
}

void MainHUDWidget::OnClickProfile() {
    // Shows the owner of the town on the screen, who isn't always the player. A town of the kind
    // Npc is left out.
    if (IsNormalOrTutorial() && GetShownTownKind() != ShownTown::Npc)
        Screens::ShowAvatarInfo(DataManager::Instance().Resident->ID);
}

// This handler and the next three don't check the UI's state themselves, in contrast to most of
// those below.
void MainHUDWidget::OnClickLevel() { LevelUpWidget::ShowPreview(); }
void MainHUDWidget::OnClickAddMultiTown() { OpenScreen(TownWidget::Id); }
void MainHUDWidget::OnClickSetting() { OpenScreen(SettingWidget::Id); }
void MainHUDWidget::OnClickSkill() { OpenScreen(SkillWidget::Id); }

void MainHUDWidget::OnClickSurvey() {
    // The button can outlast the survey, so support is checked at the tap, and an alert replaces
    // the screen if it is gone.
    if (DataManager::Instance().MyAvatar->IsSupportedSurvey())
        OpenScreen(SurveyWidget::Id);
    else
        WidgetManager::Instance().Alert(AlertMessageType::Info, "Survey_Expired");
}

void MainHUDWidget::OnClickRanking() {
    if (IsNormalOutsideTutorial()) OpenScreen(RankingWidget::Id);
}

void MainHUDWidget::OnClickLoginEvent() {
    if (IsNormalOutsideTutorial()) OpenScreen(LoginEventWidget::Id);
}

void MainHUDWidget::OnClickMissionCenter() {
    if (IsNormalOutsideTutorial()) OpenScreen(MissionCenterWidget::Id);
}

void MainHUDWidget::OnClickRandomBox() {
    if (IsNormalOutsideTutorial()) OpenScreen("RandomBox Widget");
}

void MainHUDWidget::OnClickPondFishing() {
    if (!IsNormalOutsideTutorial()) return;
    // The tab is read from the event menu at the moment of the tap and copied into the callback,
    // which hands it to the screen. A later change in the menu has no effect on it.
    UI().ChangeToGUIView<PondFishingWidget>(
        GUIViewOption::Default, [tab = GetEventMenu()->GetStartTab()](auto screen) { screen->startTab = tab; });
}

void MainHUDWidget::OnClickMailBox() {
    if (IsNormalOutsideTutorial()) OpenScreen(MailBoxWidget::Id);
}

void MainHUDWidget::OnClickNotice() {
    if (!IsNormalOutsideTutorial()) return;
    // Set only after the state check, so a tap that opens nothing doesn't mark the notice as
    // opened. Otherwise this does the same as OnClickMailBox.
    DataManager::Instance().GameSession->NoticeOpened = true;
    OpenScreen(MailBoxWidget::Id);
}

void MainHUDWidget::OnClickFriend() {
    if (IsNormalOrTutorial()) FriendWidget::Open();
}

void MainHUDWidget::OnClickCollection() {
    if (IsNormalOrTutorial()) OpenScreen(AllCategoryWidget::Id);
}

void MainHUDWidget::OnClickStorage() {
    if (IsNormalOutsideTutorial()) OpenScreen(StorageWidget::Id);
}

void MainHUDWidget::OnClickAchieve() {
    // Checks the state but not the tutorial flag, so this works in tutorial mode as long as the
    // state is Normal. The same holds for the handlers below that use IsNormal alone.
    if (IsNormal()) OpenScreen(AchieveWidget::Id);
}

void MainHUDWidget::OnClickRoseInfo() {
    if (IsNormal()) OpenScreen("Rose Info Widget");
}

void MainHUDWidget::OnClickFameInfo() {
    // Shown through the widget manager directly, not as a GUI view like the screens above.
    if (IsNormal()) WidgetManager::Instance().Show<FameInfoWidget>();
}

void MainHUDWidget::OnClickAddHeart() {
    if (IsNormal()) Screens::BrowseMoneyShop(Blueprint::MultiShopType::HeartShop);
}

void MainHUDWidget::OnClickAddCoin() {
    if (IsNormal()) Screens::BrowseMoneyShop(Blueprint::MultiShopType::CoinShop);
}

void MainHUDWidget::OnClickAddCrystal() {
    if (IsNormal()) Screens::BrowseMoneyShop(Blueprint::MultiShopType::CrystalShop);
}

static void CollectAll(Ptr<SceneObject> button) {
    // A tip that is still open blocks collecting, just as it blocks opening another tip.
    if (IsNormalOutsideTutorial() && !Screens::IsActiveHudTips())
        button->Get<MultiCollectHudButton>()->OpenScreenOrAlert();
}

void MainHUDWidget::OnClickFactoryCollect() { CollectAll(GetLSideMenu()->GetFactoryCollectTarget()); }
void MainHUDWidget::OnClickFarmCollect() { CollectAll(GetLSideMenu()->GetFarmCollectTarget()); }

// ---- befriending the town's owner

void MainHUDWidget::OnClickAddFriend() {
    auto owner = DataManager::Instance().Resident;
    // If this fails, the player isn't asked at all.
    if (!NetworkHelper::CanAddFriendOrAlert(owner->ID)) return;
    // The callback keeps the ID and not the owner, because the answer comes later, when Resident
    // may already be someone else. The request then still concerns the person named in the
    // question.
    QuestionWidget::Ask(object, StringUtil::GetUIString("Question_AddFriend", owner->Nickname),
        [id = owner->ID] { NetworkHelper::SendFriendAdd(id); });
}

void MainHUDWidget::OnClickDelFriend() {
    if (UI().GetCurrentState() == UIState::GUIView) return; // the owner's profile is opening, which has the same button
    auto owner = DataManager::Instance().Resident;
    // Uses the ID from the time of the question, for the same reason as in OnClickAddFriend.
    QuestionWidget::AskToDestroy(object, StringUtil::GetUIString("Question_RemoveFriend", owner->Nickname),
        [id = owner->ID] { NetworkHelper::SendFriendRemove(id); });
}

// ---- chat

void MainHUDWidget::OnClickEmotion() {
    if (IsNormalOutsideTutorial()) WidgetManager::Instance().Show<EmotionWidget>();
}

// Reports that the player has opened the chat, in case that is one of the day's missions.
static void SendDailyMissionAction() {
    constexpr auto Chatting = Blueprint::DailyMissionAction::ChatChannel;
    auto isOpenChatMission = [](auto& line) {
        auto row = Row<Blueprint::DailyMissionLine>(line->DailyMissionLineRef);
        // A line whose row isn't in the table is skipped. With a goal of 1, a line at 0 is still
        // open, while one at 1 has reached its goal and causes no request.
        return row && row->Action == Chatting && line->LineState != Orvo::DailyMissionLineState::Closed &&
               line->LineValue < row->GoalValue;
    };
    auto& data = DataManager::Instance();
    // Opening the chat in another town isn't reported. Without an open chat mission, nothing is
    // sent either, however often the chat is opened.
    if (data.IsInMyTown() && std::ranges::any_of(data.MyAvatar->DailyMission->LineList, isOpenChatMission))
        NetworkHelper::SendDailyMissionAction(Chatting);
}

void MainHUDWidget::OnClickChatting() {
    // Pond fishing is the one state besides Normal in which the chat can be opened.
    if (UI().IsTutorialMode() || !(IsNormal() || UI().GetCurrentState() == UIState::PondFishing)) return;
    // OnClickEmotion makes its own, stricter check, so during pond fishing this shows nothing.
    // Returning here also skips the report for the daily mission.
    if (Penalties::IsPenaltyBlock(Blueprint::PenaltyLimitActionType::ChatSend)) return OnClickEmotion();

    auto button = GetRSideMenu();
    // The tab has to be chosen before the widget is shown, so that the chat opens on the channel
    // marked on the button. If neither channel is marked, the tab index isn't touched.
    if (button->MarkedChannel() == MainHUDRSideMenu::Channel::Town) UI().SetTabIndex(UITabs::Chat, ChatWidget::TownTab);
    if (button->MarkedChannel() == MainHUDRSideMenu::Channel::Guild)
        UI().SetTabIndex(UITabs::Chat, ChatWidget::GuildTab);
    if (DataManager::Instance().MyAvatar->IsParentControlValue(Orvo::ParentControlMode::ProtectChat)) {
        // Shown directly and not through OnClickEmotion, whose check would refuse it during pond
        // fishing.
        WidgetManager::Instance().Show<EmotionWidget>();
    } else {
        WidgetManager::Instance().Show<ChatWidget>();
        // Only this branch updates the time, the icon and the arrow, because in the other one the
        // player hasn't seen the chat.
        button->UpdateLastChatTime();
        button->UpdateNewChatIcon();
        WidgetManager::Instance().Hide(ArrowWidget::OnWidget);
    }
    // Both branches get here, so a player with protected chat also makes progress in the mission
    // by opening the emotions.
    SendDailyMissionAction();
}

// ---- tips

static void ShowPointTip(const std::string& widgetID) {
    // Differs from ShowTipBeside in two ways: the tip keeps its own position, and the tutorial
    // flag doesn't matter. In both, only one tip can be open at a time.
    if (IsNormal() && !Screens::IsActiveHudTips()) WidgetManager::Instance().Show(widgetID);
}

// Places the tip beside the last column of icons, so that it covers none of them.
static void ShowTipBeside(Ptr<SceneObject> icon, const std::string& widgetID) {
    constexpr float xGap = 200;
    if (!IsNormalOutsideTutorial() || Screens::IsActiveHudTips()) return;
    // Takes the rightmost of the icon's siblings, not the icon that was tapped. The list can't be
    // empty, since it contains the icon itself, and local positions can be compared because all of
    // them share a parent.
    auto lastColumn = std::ranges::max(icon->Parent()->Children(), {}, [](auto& other) { return other->position.x; });
    WidgetManager::Instance().Show(widgetID)->object->position = {
        // If the last column is at x = -600 on the screen, the tip goes to -400. Its height is
        // always 0, whichever row the icon is in.
        GUIUtil::UIWorldToUIScreenPoint(lastColumn->WorldPosition()).x + xGap, 0, 0};
}

void MainHUDWidget::OnClickHeart() { ShowPointTip("Hudtip Heart"); }
void MainHUDWidget::OnClickFieldPoint() { ShowPointTip("Hudtip Field Point"); }
void MainHUDWidget::OnClickInteriorPoint() { ShowPointTip("Hudtip Interior Point"); }
// The target serves only to find its column. Icons with the same parent therefore open their tips
// at the same place, and a new tip needs no position of its own.
void MainHUDWidget::OnClickWatering() { ShowTipBeside(GetLSideMenu()->GetWaterTarget(), "Hudtip Watering"); }
void MainHUDWidget::OnClickSpecialty() { ShowTipBeside(GetLSideMenu()->GetSpecialtyTarget(), "Hudtip Specialty"); }
void MainHUDWidget::OnClickFeed() { ShowTipBeside(GetLSideMenu()->GetFeedTarget(), "Hudtip Fish Feed"); }
void MainHUDWidget::OnClickLetter() { ShowTipBeside(GetLSideMenu()->GetLetterTarget(), "Hudtip Letter"); }
void MainHUDWidget::OnClickRose() { ShowTipBeside(GetLSideMenu()->GetRoseTarget(), "Hudtip Rose"); }
void MainHUDWidget::OnClickPackage() { ShowTipBeside(GetLSideMenu()->GetPackageTarget(), "Hudtip Package"); }
void MainHUDWidget::OnClickDailyGift() { ShowTipBeside(GetLSideMenu()->GetDailyGiftTarget(), "Hudtip Daily Gift"); }
void MainHUDWidget::OnClickLemurGame() { ShowTipBeside(GetLSideMenu()->GetLemurGameTarget(), "Hudtip Lemur Game"); }

void MainHUDWidget::OnClicTreeFertilize() {
    ShowTipBeside(GetLSideMenu()->GetFertilizeTarget(), "Hudtip Tree Fertilize");
}

void MainHUDWidget::OnClickArtifactMixer() {
    ShowTipBeside(GetLSideMenu()->GetArtifactMixerTarget(), "Hudtip Artifact Mixer");
}
