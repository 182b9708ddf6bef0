/*
 * Puts the main HUD through level changes, visits to other towns, scene changes, flying rewards
 * and passing time, and reads back what it shows. The fixture opens the HUD for each test. A test
 * then writes to the player's or the town's data, marks a part of the view as dirty, announces an
 * event or lets time pass, and runs frames before it compares active names, texts, positions and
 * layer depths. Many parts are redrawn only after such a signal, and slides must come to rest
 * before their positions are compared exactly.
 */
#include "core/config/game_config.h"
#include "core/events/timer_manager.h"
#include "core/events/world_event_manager.h"
#include "core/game/server_clock.h"
#include "core/game/world_scene_data.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/touch_box.h"
#include "features/main_hud/main_hud_event_menu.h"
#include "features/main_hud/main_hud_money.h"
#include "features/main_hud/main_hud_multi_town_menu.h"
#include "features/main_hud/main_hud_r_side_menu.h"
#include "features/main_hud/main_hud_stats.h"
#include "features/main_hud/main_hud_sub_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/fish.h"
#include "protocol/gacha.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "protocol/town.h"
#include "records.h"
#include "screen_test.h"
#include "state/games/pond_fishing_data.h"
#include "state/session/player_local_data.h"
#include "state/social/chat_data.h"
#include "state/town/house_data.h"
#include "state/town/resident_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/new_clothes.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/tip_icon_manager.h"

namespace {
// A player at the highest level, at home and in normal play.
struct HUDTest : ScreenTest {
    static constexpr int64_t Neighbour = 7;
    static constexpr float Raised = 140;
    DataManager& data = DataManager::Instance();
    Ptr<MainHUDWidget> hud;

    HUDTest() {
        me->Level = 30;
        data.Resident = New<ResidentData>();
        data.Town->TownRefID = 1;
        // The state is set before the HUD is shown, so that the HUD is built for normal play from
        // the start. The run afterwards lets its opening slide finish.
        UIManager::Instance().ChangeState(New<UIStateBase>(UIState::Normal));
        hud = WidgetManager::Instance().Show<MainHUDWidget>();
        Run(0.6f);
    }

    std::string Text(const char* path) { return TextOf(hud->Find(path)); }
    bool IsOn(const std::string& path) { return hud->Find(path)->Active(); }
    // Returns the names whose objects are active, anywhere on the HUD.
    std::string Shown(const Texts& names) {
        // The result follows the order of `names`, not the order on screen, so expected strings
        // must list the names in the same order as the query.
        std::string shown;
        for (auto& name : names)
            if (hud->object->First([&](SceneObject& o) { return o.name == name && o.Active(); }))
                shown += (shown.empty() ? "" : " ") + name;
        return shown;
    }
    // The dirty mark alone changes nothing visible; the view is rebuilt in the frames that follow.
    // Data therefore has to be changed before this call.
    void Refresh() {
        MainHUDWidget::SetDirtyView();
        RunFrames(2);
    }
    void GoTo(int64_t town, IdentifierType room = IdentifierType::Undefined) {
        data.Town->ID = town;
        // The house owns interior 1 of type HouseInterior. The scene's interior equals it only if
        // that room type is passed; with other types the player stands in a room that isn't this
        // house, and with Undefined outdoors.
        data.AddHouse(1)->InteriorId = {IdentifierType::HouseInterior, 1};
        data.SceneInfo->InteriorID = {room, room == IdentifierType::Undefined ? 0 : 1};
        Refresh();
    }
    // Sends the event and flushes the queue right away, so its handlers have run before the test
    // goes on.
    static void Announce(E_WORLD_EVENT event) {
        WorldEventManager::Instance().SendEvent(event);
        WorldEventManager::Instance().FlushEvents();
    }
    // Sets the clock forward instead of simulating the whole span, then lets the timers that have
    // become due run, and finally gives the HUD two frames to redraw.
    static void Pass(TimeSpan time) {
        LocalClock::Set(LocalClock::Now() + time);
        TimerManager::Instance().Update();
        RunFrames(2);
    }
    static bool HasTip(Blueprint::TipIconType tip) { return TipIconManager::Instance().Tips.at(tip).Active; }
};

TEST_F(HUDTest, MoneyCountsUpGraduallyAndDropsImmediately) {
    auto money = hud->Get<MainHUDMoney>();
    me->Money->FxCoin = 1000;
    money->Show();
    EXPECT_EQ(Text("RT/V/Coin/Number"), "1,000");
    me->Money->FxCoin = 1005;
    // A single short frame leaves the number on its way from 1,000 to 1,005. The later fall from
    // 1,005 to 7 is complete after a frame of the same length.
    Scene::RunFrame(0.05f);
    EXPECT_EQ(Text("RT/V/Coin/Number"), "1,003");
    Run(0.2f);
    EXPECT_EQ(Text("RT/V/Coin/Number"), "1,005");
    me->Money->FxCoin = 7;
    Scene::RunFrame(0.05f);
    EXPECT_EQ(Text("RT/V/Coin/Number"), "7");
}

TEST_F(HUDTest, ANewLevelFillsTheBarFirst) {
    me->Stat->FxExp = 90;
    me->Stat->FxMaxExp = 100;
    hud->Get<MainHUDStats>()->Show(true, true, false);
    // The level, the points and the maximum all change before the next frame. The bar must still
    // finish the old level at 100/100, then start the new one at 0/300, and only then count up to
    // 20.
    me->FXLevel = 3;
    me->Stat->FxExp = 20;
    me->Stat->FxMaxExp = 300;
    Scene::RunFrame(0.05f);
    EXPECT_EQ(Text("LT/H/Profile/Gauge/Rate"), "100/100");
    Scene::RunFrame(0.05f);
    EXPECT_EQ(Text("LT/H/Profile/Gauge/Rate"), "0/300");
    Run(0.2f);
    EXPECT_EQ(Text("LT/H/Profile/Gauge/Rate"), "20/300");
    EXPECT_EQ(Text("LT/H/Profile/Gauge/Lv/Value"), "3");
}

TEST_F(HUDTest, EachPlaceHasItsButtons) {
    using enum IdentifierType;
    constexpr int64_t Home = 0, NpcTown = GameConfig::Contents::NpcTownID;
    // Each row gives the exact set of buttons for one place, so a button that appears where it
    // shouldn't fails the test just like a missing one.
    struct {
        int64_t town;
        IdentifierType room;
        const char* shown;
    } places[] = {
        {Home, Undefined, "Profile FieldPoint Add ViewButton Ranking PropShop FieldDeco MailBox Edit 3-Rose"},
        {Home, HouseInterior, "Profile InteriorPoint Add Ranking PropShop HomeDeco MailBox Edit 3-Rose"},
        {Home, ShopInterior, "Profile FieldPoint Add Ranking MailBox 3-Rose"},
        {Neighbour, Undefined, "ResidentProfile ViewButton MyTown 3-Rose 1-Water 4-Feed"},
        {Neighbour, HouseInterior, "ResidentProfile InteriorPoint MyTown 3-Rose"},
        {Neighbour, AquariumInterior, "ResidentProfile MyTown 3-Rose 4-Feed"},
        {NpcTown, Undefined, "ResidentProfile ViewButton MyTown"},
    };
    for (auto [town, room, shown] : places) {
        GoTo(town, room);
        EXPECT_EQ(Shown({"Profile", "ResidentProfile", "FieldPoint", "InteriorPoint", "Add", "ViewButton", "Ranking",
                      "PropShop", "FieldDeco", "HomeDeco", "MyTown", "MailBox", "Edit", "3-Rose", "1-Water", "4-Feed"}),
            shown);
    }
}

TEST_F(HUDTest, ALevelUnlocksButtonsAndNothingChangesDuringASceneTransition) {
    const Texts buttons{"MissionCenter", "Ranking", "PropShop"};
    me->Level = 4;
    Refresh();
    EXPECT_EQ(Shown(buttons), "");
    me->Level = 5;
    Announce(E_WORLD_EVENT::PLAYER_LEVEL_UP);
    RunFrames(1);
    EXPECT_EQ(Shown(buttons), "MissionCenter");

    // Between this event and SCENE_CHANGED even an explicit refresh must leave the HUD alone: the
    // new level's button stays hidden and the coins stay at 0. SCENE_CHANGED then catches up on
    // all of it without another refresh.
    Announce(E_WORLD_EVENT::SCENE_BEFORE_CHANGING);
    me->Level = 6;
    me->Money->FxCoin = 5;
    Refresh();
    EXPECT_EQ(Shown(buttons), "MissionCenter");
    EXPECT_EQ(Text("RT/V/Coin/Number"), "0");
    me->FameRefID = 3;
    Announce(E_WORLD_EVENT::SCENE_CHANGED);
    RunFrames(1);
    EXPECT_EQ(Shown(buttons), "MissionCenter Ranking");
    EXPECT_EQ(hud->Find("LT/V/TGrid/Ranking/Icon")->Get<SpriteView>()->spriteName, "FameIcon3_50");
    EXPECT_EQ(Text("RT/V/Coin/Number"), "5");
}

TEST_F(HUDTest, TheOwnersCardShowsTheRelationToThePlayer) {
    // The relation is a pair of bits, so 3 is both 1 and 2 together. Only then does the card also
    // show Favor.
    for (auto [bits, sprite] : {std::pair(0, ""), {1, "Frd_03I"}, {2, "Frd_02You"}, {3, "Frd_04We"}}) {
        data.Town->AvatarRelation = Orvo::AvatarRelation(bits);
        GoTo(Neighbour);
        auto relation = hud->Find("LT/H/ResidentProfile/Relation");
        EXPECT_EQ(relation->Active() ? std::string(relation->Get<SpriteView>()->spriteName) : "", sprite);
        EXPECT_EQ(IsOn("LT/H/ResidentProfile/Favor"), bits == 3);
    }
}

TEST_F(HUDTest, ASlideThatIsReversedHalfwayTakesHalfAsLong) {
    auto group = hud->Find("LT/H");
    hud->ShrinkAll();
    // Five frames of 0.05 s make 0.25 s, which brings the group halfway to its hidden position of
    // -300. The way back from -150 must take the same 0.25 s and not the time of a full slide.
    RunFrames(5, 0.05f);
    EXPECT_NEAR(group->position.x, -150, 1);
    hud->ExpandAll();
    RunFrames(5, 0.05f);
    EXPECT_NEAR(group->position.x, 0, 1);
    EXPECT_FALSE(IsOn("B/V")) << "only during a contest";

    hud->ShrinkBottom(/*expandOthers=*/true);
    Run(0.6f);
    EXPECT_EQ(Shown({"Profile", "Coin", "FieldDeco", "MenuBar", "Chat"}), "Profile Coin");
    // The second call follows while the first slide has only begun. If that slide went on, it
    // would pull the group back towards 0.
    hud->ExpandAll();
    hud->HideAll();
    Run(0.6f);
    EXPECT_EQ(group->position.x, -300) << "the running slide has been cancelled";
}

TEST_F(HUDTest, TheOpenMenuReturnsWithTheHudButClosesOnARefresh) {
    auto storage = hud->GetSubMenu()->GetStorageTarget();
    auto column = hud->Find("RBSafe/H/Panel/Grid"), chat = hud->Find("RSafe/H/Chat");
    // Waits until everything is at rest and returns the height of the storage button, the height
    // of the column and the horizontal position of the chat, which all move when the menu opens or
    // closes.
    auto places = [&] {
        Run(0.8f);
        return std::tuple(storage->position.y, column->position.y, chat->position.x);
    };
    const std::tuple open{Raised, -80.f, 135.f}, closed{0.f, -240.f, -25.f};
    Click(hud->GetMenuBarTarget());
    EXPECT_EQ(places(), open);
    // Shrinking closes the menu but remembers that it was open, so expanding the HUD opens it
    // again without a click.
    hud->ShrinkAll();
    EXPECT_EQ(places(), closed);
    hud->ExpandAll();
    EXPECT_EQ(places(), open);

    me->Keepnet.push_back(New<Orvo::FishKeepnet>());
    // This redraws the buttons of the menu only, so a new one can appear while the menu stays
    // open. The full refresh further down closes it.
    MainHUDWidget::SetDirtySubMenu();
    EXPECT_EQ(places(), open);
    EXPECT_TRUE(hud->GetSubMenu()->GetFishKeepnetTarget()->Get<Element>()->IsVisible());
    Refresh();
    EXPECT_EQ(places(), closed);
}

TEST_F(HUDTest, AButtonStaysRaisedOverAllScreensUntilItsLastRewardHasLanded) {
    auto menu = hud->GetSubMenu();
    auto storage = menu->GetStorageTarget();
    auto state = [&] {
        Run(1);
        bool isTouchable = storage->Find("BG")->Get<TouchBox>()->Enabled();
        return std::tuple(storage->position.y, menu->subMenu->Get<LayerPanel>()->depth, isTouchable);
    };
    // Attachments are counted for each button: two minus one leaves one, so the button stays
    // raised, in front and untouchable. A refresh in the meantime must not lose that count.
    menu->AttachSubMenuFX(storage);
    menu->AttachSubMenuFX(storage);
    menu->DetachSubMenuFX(storage);
    EXPECT_EQ(state(), std::tuple(Raised, 299, false));
    Refresh();
    EXPECT_EQ(state(), std::tuple(Raised, 299, false));
    menu->DetachSubMenuFX(storage);
    EXPECT_EQ(state(), std::tuple(0.f, -10, true));

    menu->AttachSubMenuFX(storage);
    // The menu is opened while the button is attached. When the last reward lands, the button goes
    // back to its usual depth and can be touched again, but stays raised because the menu is now
    // open.
    menu->Toggle();
    menu->DetachSubMenuFX(storage);
    EXPECT_EQ(state(), std::tuple(Raised, -10, true));
}

TEST_F(HUDTest, ButtonsAreRaisedInTheCornerWhileAScreenHidesTheOthers) {
    auto menu = hud->GetSubMenu();
    auto storage = menu->GetStorageTarget(), clothes = menu->GetClothBagTarget();
    auto place = [](Ptr<SceneObject> button) { return GUIUtil::UIWorldToUIScreenPoint(button->WorldPosition()).x; };
    // Screen positions are measured from the middle, so half the width of the safe area is its
    // right edge.
    const float usual = place(storage), corner = WidgetManager::Instance().GetSafeRect({}).w / 2;
    // The HUD is still expanded here, so the button only rises and keeps its horizontal place.
    // Once the HUD has been shrunk, the same call moves it to the corner.
    menu->AttachSubMenuFX(storage);
    EXPECT_EQ(place(storage), usual) << "beside the others";
    menu->DetachSubMenuFX(storage);
    Run(1);
    hud->ShrinkAll();
    Run(0.6f);
    menu->AttachSubMenuFX(storage);
    menu->AttachSubMenuFX(clothes);
    Refresh();
    // The first button stands within 120 units of the edge and the second more than 90 further in,
    // so they don't cover each other.
    EXPECT_GT(place(storage), corner - 120);
    EXPECT_LT(place(clothes), place(storage) - 90);
    menu->DetachSubMenuFX(storage);
    Run(1);
    // Each button returns as soon as its own rewards have landed, but the menu they share stays in
    // front until the last button is detached.
    EXPECT_EQ(place(storage), usual);
    EXPECT_EQ(menu->subMenu->Get<LayerPanel>()->depth, 299) << "a reward is still flying to the clothes";
    menu->DetachSubMenuFX(clothes);
    Run(1);
    EXPECT_EQ(menu->subMenu->Get<LayerPanel>()->depth, -10);

    menu->AttachSubMenuFX(storage);
    EXPECT_GT(place(storage), corner - 120);
    // The second call comes while the first slide is still running. The button is still attached,
    // and yet it must end up in its usual place, even with a refresh in between.
    for (int time = 0; time < 2; ++time) {
        hud->ExpandAll();
        Run(0.1f);
    }
    Refresh();
    Run(0.4f);
    EXPECT_EQ(place(storage), usual) << "the corner has its own buttons again";
}

TEST_F(HUDTest, TheHudsCornerAppearsDisabledWhileDecorationsFlyToIt) {
    GoTo(Neighbour);
    auto corner = hud->GetLBTarget();
    hud->ShrinkAll();
    Run(0.6f);
    hud->AttachDecoFX();
    hud->AttachDecoFX();
    // One of two attachments remains, which is enough to keep the corner on screen at x 0 although
    // the rest of the HUD is shrunk.
    hud->DetachDecoFX();
    Run(0.6f);
    EXPECT_EQ(std::tuple(corner->position.x, corner->Get<LayerPanel>()->depth), std::tuple(0.f, 299));
    EXPECT_TRUE(IsOn("LB/H/DecoFX"));
    // The corner is visible but must not react, so this call leaves the state at Normal instead of
    // opening the decoration mode.
    hud->OnToggleMenu(hud->GetFieldDecoTarget());
    EXPECT_EQ(UIManager::Instance().GetCurrentState(), UIState::Normal);
    hud->DetachDecoFX();
    Run(0.6f);
    // The HUD is still shrunk, so after the last detachment the corner slides out again to -300.
    EXPECT_EQ(std::tuple(corner->position.x, corner->Get<LayerPanel>()->depth), std::tuple(-300.f, -10));
    EXPECT_FALSE(IsOn("LB/H/DecoFX"));
}

TEST_F(HUDTest, TheRowOfTownsShowsTheOtherOpenTownsAndHowToGetAnother) {
    auto row = [&] {
        MainHUDWidget::SetDirtyMultiTown();
        RunFrames(1);
        return Shown({"MultiTown", "1", "2", "Plus"});
    };
    data.Town->OpenedTownRefs.Add(Row<Blueprint::Town>(1));
    // Level 20 is the threshold: one level below it the whole row is hidden, and from it on Plus
    // is offered even if no second town is open.
    me->Level = 19;
    EXPECT_EQ(row(), "");
    me->Level = 20;
    EXPECT_EQ(row(), "MultiTown Plus");
    data.Town->OpenedTownRefs.Add(Row<Blueprint::Town>(2));
    // Town 1 is open too, but the player is in it, so it isn't listed among the others.
    EXPECT_EQ(row(), "MultiTown 2 Plus");
    EXPECT_EQ(hud->GetMultiTownTarget(2)->name, "MultiTown");
    hud->OnToggleMultiTownMenu();
    GoTo(Neighbour);
    // Plus disappears in a neighbour's town, while the player's other town can still be reached.
    EXPECT_EQ(row(), "MultiTown 2");
    EXPECT_EQ(hud->GetMultiTownTarget(2)->name, "2") << "the row has opened again";
}

TEST_F(HUDTest, BadgesShowWhatIsWaiting) {
    // Collects the parents of all active marks in the order of the object tree, each followed by a
    // space. The wait lets badges finish appearing or disappearing first.
    auto shown = [&] {
        Run(0.5f);
        std::string marked;
        hud->object->ForEach([&](SceneObject& o) {
            if (o.name == "New" && o.Active()) marked += o.Parent()->name + " ";
        });
        return marked;
    };
    auto badges = [&] {
        MainHUDWidget::SetDirtyNewIcon();
        return shown();
    };
    EXPECT_EQ(badges(), "");
    me->MailBox->Items.push_back(New<Orvo::Mail>());
    // The mailbox lies inside the menu, so the menu bar carries a badge as well.
    EXPECT_EQ(badges(), "MailBox MenuBar ");
    me->MailBox->Items.clear();
    // Starts the removal of the menu's badge, and the new hat marked right after needs the same
    // badge again. The check uses shown() and not badges(), since marking the hat has to update
    // the view by itself.
    hud->UpdateNewIconButtons();
    auto hat = FindRow<Blueprint::Equipment>([](auto& row) { return row.Socket == Blueprint::Socket::HeadAcc; });
    NewClothes::MarkAsNew(hat->ID);
    EXPECT_EQ(shown(), "MenuBar 5-ClothBag ") << "a disappearing badge returns";
    NewClothes::ResetNewIcon();

    AddRow<Blueprint::DailyMissionStep>(1, "'Point':10");
    // 10 points reach the first step, whose reward is then waiting. Setting RewardedStepRef to 1
    // further down marks it as taken and clears the badge.
    me->DailyMission->MissionPoint = 10;
    data.Local->Set(PlayerLocalData::Key::Timestamp_RankingExpired, ServerClock->Now() + Minutes(1));
    EXPECT_EQ(badges(), "MissionCenter ");
    me->DailyMission->RewardedStepRef = 1;
    // The ranking's time was set one minute ahead, so two minutes take the clock past it.
    Pass(Minutes(2));
    EXPECT_EQ(badges(), "Ranking ");
    me->SocialMailBox->Items.push_back(New<Orvo::SocialMail>());
    EXPECT_NE(badges().find("MenuBar"), std::string::npos);
    me->SocialMailBox->Items.clear();
    EXPECT_EQ(badges(), "Ranking ") << "a badge can disappear several times";
}

TEST_F(HUDTest, TipsAndBadgesShowBoxesOnceReadyAndNoticesUntilTheyEnd) {
    using enum Blueprint::TipIconType;
    auto menu = hud->GetSubMenu();
    auto isMarked = [](Ptr<SceneObject> button) { return button->Find("New")->ActiveSelf(); };
    auto ofBox = [&] { return std::pair(HasTip(RandomBox), isMarked(menu->GetRandomBoxTarget())); };
    auto ofNotice = [&] { return std::pair(HasTip(NewNotice), isMarked(menu->GetMailBoxTarget())); };
    const std::pair shown(true, true), hidden(false, false);
    auto box = New<Orvo::RandomBox>(), laterBox = New<Orvo::RandomBox>();
    auto notice = New<Orvo::NoticeMail>();
    // The box and the notice share one moment with opposite effects: after five minutes the box
    // becomes ready and the notice ends. Passing six minutes must switch both the tips and the
    // badges, without a refresh.
    box->ExpireAt = notice->EndAt = ServerClock->Now() + Minutes(5);
    // This box is still 54 minutes from being ready after the jump, so its mark can't be the one
    // that is seen.
    laterBox->ExpireAt = ServerClock->Now() + Minutes(60);
    me->RandomBoxList = {box, laterBox};
    me->NoticeMailBox->Items.push_back(notice);
    Refresh();
    EXPECT_EQ(std::pair(ofBox(), ofNotice()), std::pair(hidden, shown));
    Pass(Minutes(6));
    EXPECT_EQ(std::pair(ofBox(), ofNotice()), std::pair(shown, hidden));

    notice->EndAt = ServerClock->Now() + Days(7);
    Refresh();
    EXPECT_EQ(ofNotice(), shown);
    // A notice counts as read when its id is stored together with its end. The tip and the badge
    // then go, although the notice runs for another week.
    std::map<int64_t, DateTime> read{{notice->NoticeMailId, notice->EndAt}};
    data.Local->SetDictionary(PlayerLocalData::Key::Notice_Mail_Data, read);
    Refresh();
    EXPECT_EQ(ofNotice(), hidden);
    Destroy(hud->object);
    RunFrames(2);
    // After this time, an error is logged for each destroyed component that something still refers to, such as a timer.
    Scene::RunFrame(float(Scene::holdSeconds) + 1);
}

TEST_F(HUDTest, TheChatButtonShowsTheMarkOfOneChannelUntilItIsOpened) {
    auto marks = [&] {
        hud->GetRSideMenu()->UpdateNewChatIcon();
        return Shown({"NewT", "NewF", "NewG", "Dot"});
    };
    // The town's chat has news from the start but doesn't count until its group state is switched
    // on. The marks then show an order of precedence: town before guild, and guild before global,
    // with one channel's mark at a time.
    data.GlobalChat->lastUpdatedAt = data.TownChat->lastUpdatedAt = LocalClock::Now();
    EXPECT_EQ(marks(), "NewG Dot") << "the town's chat is disabled";
    data.GuildChat->lastUpdatedAt = LocalClock::Now();
    EXPECT_EQ(marks(), "NewF Dot");
    me->ParentControlMode = Orvo::ParentControlMode::ProtectChat;
    Refresh();
    EXPECT_EQ(Shown({"NewF", "Dot"}), "") << "parental control has locked the chat";
    me->ParentControlMode = Orvo::ParentControlMode::None;
    data.Town->ChatGroupState = Orvo::ChatGroupState::On;
    EXPECT_EQ(marks(), "NewT Dot");

    // The mission asks for one visit to the chat, so the click below has to report that action to
    // the server as well as open the chat.
    AddRow<Blueprint::DailyMissionLine>(4, "'GoalValue':1")->Action = Blueprint::DailyMissionAction::ChatChannel;
    me->DailyMission->LineList.push_back(MakeRecord<Orvo::DailyMissionLine>("'DailyMissionLineRef':4"));
    hud->OnClickChatting();
    DeliverResponses();
    // Three channels had news, but opening the chat clears the mark whichever of them it stood
    // for.
    EXPECT_EQ(marks(), "");
    EXPECT_EQ(UIManager::Instance().GetTabIndex(UITabs::Chat), 1);
    EXPECT_EQ(sent, Texts{"Orvo.DailyMissionActionReq {DailyMissionAction: ChatChannel}"});
}

TEST_F(HUDTest, ThePondsButtonShowsTheStateOfTheContest) {
    auto pond = data.Town->PondFishing;
    auto look = [&] {
        RunFrames(2);
        return Shown({"Idle", "Open", "Joined", "Ranked", "Reward"});
    };
    // Without a contest in the data the button invites the player to open one. A contest without a
    // record of the player's own shows as Joined, and one with a record as Ranked.
    EXPECT_EQ(look(), "Open");
    auto contest = New<Orvo::PondFishingContest>();
    contest->WillCloseAt = ServerClock->Now() + Minutes(10);
    contest->WillNextOpenAt = ServerClock->Now() + Minutes(60);
    pond->SetContest(contest);
    EXPECT_EQ(look(), "Joined");
    EXPECT_EQ(Text("LT/V/TGrid/PondFishing/Joined/Time"), "9m 59s");
    auto second = MakeRecord<Orvo::PondFishingPlayer>("'Rank':2,'FishSizeList':[30]");
    pond->Contest.Get()->MyRecord = New<PondFishingPlayerData>(second);
    EXPECT_EQ(look(), "Ranked");
    EXPECT_EQ(Text("LT/V/TGrid/PondFishing/Ranked/Rank"), "No. 2");
    EXPECT_EQ(Text("LT/V/TGrid/PondFishing/Ranked/Time"), "9m 59s") << "even within the same second";
    // The rank is changed inside the existing record, and no frame runs before the check. Playing
    // the effect must therefore update the text itself.
    pond->Contest.Get()->MyRecord->Rank = 1;
    hud->GetEventMenu()->PlayPondFishingRecordEffect();
    EXPECT_EQ(Text("LT/V/TGrid/PondFishing/Ranked/Rank"), "No. 1");
    // The rank changes while the HUD is held still for the scene change, so the new number has to
    // be picked up when the scene has changed, even though the button stays in the same Ranked
    // state.
    Announce(E_WORLD_EVENT::SCENE_BEFORE_CHANGING);
    pond->Contest.Get()->MyRecord->Rank = 3; // in the contest of another town
    Announce(E_WORLD_EVENT::SCENE_CHANGED);
    EXPECT_EQ(look(), "Ranked");
    EXPECT_EQ(Text("LT/V/TGrid/PondFishing/Ranked/Rank"), "No. 3");
    // Eleven minutes take the clock past the close at 10 but not to the next opening at 60, which
    // leaves the button idle.
    Pass(Minutes(11));
    EXPECT_EQ(look(), "Idle");
    GoTo(GameConfig::Contents::NpcTownID);
    EXPECT_EQ(look(), "");
    // The button is hidden in this town, but a waiting reward brings it back, together with its
    // badge.
    pond->JoinState = PondFishingContestJoinState::HasReward;
    EXPECT_EQ(look(), "Reward");
    EXPECT_TRUE(IsOn("LT/V/TGrid/PondFishing/New"));
}

TEST_F(HUDTest, HoldingTheViewButtonSwapsItAndIsNotATap) {
    auto button = hud->GetViewButtonTarget();
    // Releasing a held button also produces a click, so the helper sends one after the release.
    // That click must not count as a tap, and the UI state has to remain Normal after both holds.
    auto hold = [&](float seconds) {
        button->Send("OnPress", true);
        Run(seconds);
        button->Send("OnPress", false);
        Click(button);
        Run(1);
        return Shown({"Compass", "BirdsEyeView"});
    };
    EXPECT_EQ(hold(0.8f), "Compass");
    EXPECT_EQ(hold(2.5f), "BirdsEyeView");
    EXPECT_EQ(UIManager::Instance().GetCurrentState(), UIState::Normal);
}
}
