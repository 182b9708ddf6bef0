/*
 * Checks the path from a touch on a thing in the world to the action that runs. Offer registers a
 * deed for a kind of thing, a tap selects the thing, and then either an immediate deed runs or a
 * menu with buttons opens. The tests read that menu through Buttons and Info and compare the
 * actions that ran through the log. Further tests cover dragged tools, long presses, live menu
 * contents and selection by a quest.
 */
#include "characters/npcs/npc.h"
#include "characters/npcs/npc_data.h"
#include "characters/npcs/npc_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/render/screen.h"
#include "features/rewards/floating_message.h"
#include "foundation/text/format.h"
#include "protocol/farm.h"
#include "protocol/ranch.h"
#include "protocol/text.h"
#include "records.h"
#include "state/avatar/storage_data.h"
#include "state/changes/asset_basket_data.h"
#include "state/games/lemur_game_data.h"
#include "state/production/farm_data.h"
#include "state/production/ranch_data.h"
#include "state/production/tree_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/tables/skip_prices.h"
#include "ui/framework/overlays/long_press_widget.h"
#include "ui/states/screens/quest_screens.h"
#include "ui/states/touch_test.h"
#include "ui/states/working/work_state_base.h"
#include "world/grid/grid_overlays.h"
#include "world/objects/object_controller.h"

namespace {
class TargetActionTest : public TouchTest {
protected:
    using enum ActionButtonID;
    static constexpr auto House = IdentifierType::House, Tree = IdentifierType::Tree, Prop = IdentifierType::Prop;
    static constexpr int32_t Wheat = 20101;

    // Lists the buttons in the order of the menu. With no active button it returns an empty list
    // without touching Menu(), which can be null.
    Texts Buttons() const {
        Texts names;
        if (ui.ActionCtrl->IsButtonActive())
            for (auto& button : Menu()->Find("Child/Buttons")->Children()) names.push_back(button->name);
        return names;
    }
    // Skips hidden and empty labels, so an expected list contains just what the player can read,
    // in the order of the hierarchy.
    static Texts TextsOn(Ptr<SceneObject> widget) {
        Texts texts;
        for (auto& label : widget->GetAllInChildren<TextLabel>(/*activeOnly=*/true))
            if (!label->text.empty()) texts.push_back(label->text);
        return texts;
    }
    // Searches the whole UI for a label with exactly this text, so a partial match doesn't count.
    bool IsTold(const std::string& text) const {
        return std::ranges::count(TextsOn(widgets.GetUIRoot()->object), text) > 0;
    }
    // Needs an open menu, because Menu() is used without a check.
    Texts Info() const { return TextsOn(Menu()->Find("Child/Info")); }
};

// Harvests trees. Each of them adds `fruit` items to the silo.
struct TreeWork final : WorkStateBase {
    // The log is kept by reference and must outlive the state. In the initializer the outer name
    // is the member and the inner one the parameter.
    explicit TreeWork(Texts& log, Ptr<SceneObject> first) : WorkStateBase(UIState::TreeHarvest, first), log(log) {}
    Texts& log;
    std::map<InstanceID, Ref<ObjectController>> trees;
    // Zero means that the trees never fill the silo; a test raises it to force that case.
    int32_t fruit = 0;

    Ref<ObjectController> FindController(Ptr<SceneObject> thing) const override { return At(trees, IdOfThing(thing)); }
    Yield OnCheckStorage(Ptr<SceneObject>) const override { return {Blueprint::StuffType::Silo, fruit}; }
    void OnAddTarget(Ptr<SceneObject> thing) override { log.push_back(IdOfThing(thing).ToString()); }
    void BeginWork() override { log.push_back("work"); }
};
}

TEST_F(TargetActionTest, ATapShowsTheActionsOfAThingAndEachButtonRunsItsOwn) {
    // The upgrade is offered first but appears second in the menu, so the order of offering
    // doesn't decide the order of the buttons. HouseSelect runs at once and gets no button.
    Offer(HouseUpgrade, House, [](Deed& deed) { deed.SetActionActiveFromLevel(7); });
    Offer(BuildingEnter, House);
    Offer(HouseSelect, House, &AtOnce);
    auto house = NewThing(House, 2);
    // The same steps must work with the mouse and with a finger. The second pass needs the
    // deselection at the end of the first.
    for (int pointer : {Touch::Mouse, Finger}) {
        Tap(house, pointer);
        Run(2);
        ASSERT_EQ(Buttons(), (Texts{"BuildingEnter", "HouseUpgrade"}));
        EXPECT_EQ(Info(), Texts{"My House"});
        EXPECT_EQ(TextsOn(Menu()->GetButton(HouseUpgrade)), Texts{"Lv. 7"});
        // Distances are in pixels: the button has to appear near its house.
        EXPECT_LT(Length(PixelOf(Menu()->GetButton(BuildingEnter)) - PixelOf(house)), 220);
        EXPECT_GE(scene.CameraController->currentSetting.zoomRate.value, 1.6f);
        EXPECT_FALSE(ui.IsAllowAvatarMove());

        // The locked button only explains itself. The menu has to stay open, since the next tap
        // goes to another of its buttons.
        Tap(Menu()->GetButton(HouseUpgrade), pointer);
        EXPECT_EQ(TakeLog(), Texts());
        EXPECT_TRUE(IsTold("Opens at level 7"));
        Tap(Menu()->GetButton(BuildingEnter), pointer);
        EXPECT_EQ(TakeLog(), Texts{"BuildingEnter House(1)"});
        EXPECT_EQ(Buttons(), Texts());
        EXPECT_FALSE(widgets.IsActive("BackscreenEmpty"));
        ui.DeselectObject();
    }
}

TEST_F(TargetActionTest, EveryKindOfButtonHasAnIcon) {
    // Covers the values from 1 up to, but not including, Max. A button added before Max is checked
    // without a change here.
    for (int id = 1; id < int(Max); ++id) {
        auto row = Row<Blueprint::TargetAction>(Name(ActionButtonID(id)));
        ASSERT_TRUE(row) << Name(ActionButtonID(id));
        EXPECT_TRUE(ResourceHelper::GetActionButtonTexture(row->Name));
    }
}

TEST_F(TargetActionTest, TheMenuStaysOnTheScreenWhereverItsThingIs) {
    for (auto id : {Talk, QuestTalk, TimeTalk, Makeover}) Offer(id, Prop);
    auto thing = NewThing(Prop);
    Tap(thing);
    // The camera looks 30 units past the thing in different directions, which pushes the thing
    // away from the middle of the screen. The menu's corners must stay inside it, with one pixel
    // allowed for rounding.
    for (Vec3 away : {Vec3{30, 0, 30}, Vec3{-30, 0, -30}, Vec3{30, 0, -30}}) {
        LookAt(thing->position + away);
        for (auto& corner : Menu()->Find("Child/Background")->Get<Element>()->WorldCorners()) {
            Vec2 pixel = widgets.GetUIRoot()->ToScreen(corner);
            EXPECT_TRUE(pixel.x > -1 && pixel.y > -1 && pixel.x < Screen->width + 1 && pixel.y < Screen->height + 1);
        }
    }
}

TEST_F(TargetActionTest, AnImmediateActionNeedsNoMenuAndADragIsNotATap) {
    // The first deed throws while it is being set up. That must cost one logged error and leave
    // the other deeds of the same tree working.
    Offer(TreeSelect, Tree, [](Deed&) { throw std::runtime_error("broken"); });
    Offer(TreeCut, Tree, &AtOnce);
    Offer(TreeHarvest, Tree);
    auto tree = NewThing(Tree);
    // The pointer travels 28 pixels across the tree, which is enough to count as a drag, so
    // nothing is selected.
    Drag(PixelOf(tree) - Vec2{14, 0}, PixelOf(tree) + Vec2{14, 0});
    EXPECT_FALSE(ui.GetSelectedTarget());
    // A copy to compare with later. Entry 1, the deed that runs, must be replaced by a new one,
    // while entry 2 must stay the same object.
    auto before = ui.ActionCtrl->Actions;
    Tap(tree);
    EXPECT_EQ(TakeLog(), Texts{"TreeCut Tree(1)"});
    EXPECT_FALSE(Menu());
    EXPECT_NE(ui.ActionCtrl->Actions[1], before[1]);
    EXPECT_EQ(ui.ActionCtrl->Actions[2], before[2]);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(TargetActionTest, ATapBesideTheMenuDeselectsThePlotAndRemovesItsFrame) {
    // The plot created below has number 1 by default, which is the key used here.
    auto farm = data.Farms[1] = New<FarmData>();
    farm->Set(1, 1009, MainMap);
    Offer(FarmSeed, IdentifierType::Farm);
    auto plot = NewThing(IdentifierType::Farm);
    Tap(plot);
    EXPECT_EQ(scene.FXGroup->GetAllInChildren<FocusGrid>().size(), 1u);
    // Selecting the plot again must not leave a second frame behind; the check for a remaining
    // FocusGrid at the end would find it.
    ui.ActionCtrl->OnSelect(plot); // while its menu is open
    Run(1);
    Tap(BareGround);
    EXPECT_FALSE(ui.GetSelectedTarget());
    EXPECT_EQ(Buttons(), Texts());
    EXPECT_FALSE(widgets.IsActive("BackscreenEmpty"));
    EXPECT_FALSE(scene.FXGroup->GetInChildren<FocusGrid>());
    EXPECT_TRUE(ui.IsAllowAvatarMove());
}

TEST_F(TargetActionTest, AButtonDoesNothingIfItsThingNoLongerExists) {
    Offer(Select, Prop);
    auto thing = NewThing(Prop);
    Tap(thing);
    // The menu is still open when its thing disappears. The tap on the button must then run
    // nothing and close the menu.
    DestroyNow(thing);
    Tap(Menu()->GetButton(Select));
    EXPECT_EQ(TakeLog(), Texts());
    EXPECT_EQ(Buttons(), Texts());
}

TEST_F(TargetActionTest, ALockedButtonCountsDownAndOpensByItself) {
    DateTime due = ServerClock->Now() + Minutes(2);
    Offer(ObjRefresh, Prop, [due](Deed& deed) { deed.SetActionActiveFrom(due); });
    Tap(NewThing(Prop));
    // The expected text is computed after the tap, so the time that the tap itself took is already
    // taken off the two minutes.
    EXPECT_EQ(
        TextsOn(Menu()->GetButton(ObjRefresh)), Texts{StringUtil::GetShortTimeSpanString(due - ServerClock->Now())});
    // The clock moves exactly to the due time. The thing isn't selected again, so the open menu
    // has to unlock the button by itself.
    ServerClock->Set(due);
    Run(1);
    Tap(Menu()->GetButton(ObjRefresh));
    EXPECT_EQ(TakeLog(), Texts{"ObjRefresh Prop(1)"});
}

TEST_F(TargetActionTest, RepeatedTapsOnALockedButtonShowItsReasonOnce) {
    Offer(ObjRefresh, Prop, [](Deed& deed) { deed.SetActionActiveFromLevel(99); });
    Tap(NewThing(Prop));
    auto messages = [&] { return widgets.GetUIRoot()->object->GetAllInChildren<FloatingMessage>().size(); };
    for (int tap = 0; tap < 5; ++tap) Tap(Menu()->GetButton(ObjRefresh));
    EXPECT_EQ(messages(), 1u);
    // By now the first message has expired, so a count of one means that the next tap has produced
    // a new message.
    Run(FloatingMessage::Lifetime);
    Tap(Menu()->GetButton(ObjRefresh));
    EXPECT_EQ(messages(), 1u);
}

TEST_F(TargetActionTest, ToolsAreDraggedInAnyDirectionAndGoodsDownwards) {
    // Both deeds are dragged, but only the second one names goods. That alone decides whether the
    // direction of the drag matters.
    Offer(FarmHarvest, Prop, [](Deed& deed) {
        deed.isDragged = true;
        deed.SetActionActive();
    });
    Offer(RanchFeed, Prop, [](Deed& deed) {
        deed.isDragged = true;
        deed.goods = Wheat;
        deed.SetActionActive();
    });
    (me->Seed->Items[Wheat] = New<StorageStuffItemData>())->SetCount(4);
    auto thing = NewThing(Prop);
    Tap(thing);
    Run(2);
    // The positions are taken once the menu has had two seconds to settle, and are used for all
    // the drags below.
    Vec2 goods = PixelOf(Menu()->GetButton(RanchFeed)), tool = PixelOf(Menu()->GetButton(FarmHarvest));
    EXPECT_EQ(TextsOn(Menu()->GetButton(RanchFeed)), Texts{"4"});
    Tap(tool);
    Tap(goods);
    // Moves 200 pixels sideways but only 40 down, which is not downwards enough for goods. The
    // later drag of 120 straight down starts and drops them.
    Drag(goods, goods + Vec2{200, -40});
    EXPECT_EQ(TakeLog(), Texts());
    Drag(goods, goods + Vec2{0, -120});
    EXPECT_EQ(TakeLog(), (Texts{"drag", "drop"}));
    // The menu must have survived the drop of the goods, as the tool is dragged without another
    // tap. After this drop its buttons are gone.
    Drag(tool, BareGround);
    EXPECT_EQ(TakeLog(), (Texts{"drag", "drop"}));
    EXPECT_EQ(Buttons(), Texts());
    // What was dragged must not remain on the drag layer.
    EXPECT_TRUE(widgets.GetUIDragRoot()->Children().empty());
}

TEST_F(TargetActionTest, AWorkStateCollectsEverythingUnderADraggedTool) {
    // The second argument is the position and the third the number, so trees 6, 7 and 8 stand from
    // left to right at -3, 0 and 3.
    auto left = NewThing(Tree, -3, 6), first = NewThing(Tree, 0, 7), right = NewThing(Tree, 3, 8);
    auto work = New<TreeWork>(log, first);
    for (int no : {6, 7, 8}) work->trees[{Tree, no}] = New<ObjectController>(InstanceID{Tree, no});
    auto tool = SceneObject::Create("Tool", widgets.GetUIDragRoot());
    // Moves the tool in a single jump and tells whether the thing there was hit. Anything in
    // between can only be found along the path from the previous position.
    auto jumpTo = [&](Ptr<SceneObject> thing) {
        tool->SetWorldPosition(widgets.GetUIRoot()->ToWorld(PixelOf(thing)));
        return ui.ItemDragMove(tool) == thing;
    };
    // If its last position were kept, the later jump to the left would sweep over tree 7 and start
    // collecting too early.
    ui.ItemDragStart(); // an earlier drag, which ends on the other side of the first target
    jumpTo(right);
    ui.ItemDragRelease();
    ui.ChangeState(work);
    EXPECT_FALSE(jumpTo(first)) << "before the drag";
    ui.ItemDragStart();
    // Tree 6 is hit but not collected, because collecting begins only with the first target, tree
    // 7. The jump from 6 to 8 then passes over 7, so both 7 and 8 are logged.
    EXPECT_TRUE(jumpTo(left));
    EXPECT_EQ(TakeLog(), Texts()) << "before the first target";
    jumpTo(right);
    EXPECT_EQ(TakeLog(), (Texts{"Tree(7)", "Tree(8)"}));
    // Collected trees stay locked until the state is left, as the last check of this test shows.
    EXPECT_TRUE((work->trees[{Tree, 8}]->IsLocked()));

    // One tree now yields more than the silo can hold, so work begins during the drag. Letting go
    // afterwards must not begin it a second time.
    work->fruit = me->Seed->Capacity() + 1;
    jumpTo(left);
    ui.ItemDragRelease();
    EXPECT_EQ(TakeLog(), Texts{"work"}) << "only once, when the silo is full";
    ui.ChangeToBasicState();
    EXPECT_FALSE((work->trees[{Tree, 8}]->IsLocked()));
}

TEST_F(TargetActionTest, ALongPressPicksUpMovableThings) {
    // Presses for 0.4 s, notes whether the hint is visible, moves by `wander` pixels and holds for
    // another 0.4 s. It returns whether the hint was shown and whether the thing was picked up. It
    // resets the state first, because a previous call may have ended in placement.
    auto hold = [&](Ptr<SceneObject> thing, float wander) {
        ui.ChangeToBasicState();
        ui.DeselectObject();
        Input->Press(PixelOf(thing));
        RunFrames(4, 0.1f);
        bool showsHint = widgets.IsActive(LongPressWidget::Id);
        Input->Move(PixelOf(thing) + Vec2{wander, 0});
        RunFrames(4, 0.1f);
        bool isPickedUp = State() == "PlaceOutdoorSelect";
        Input->Release();
        RunFrames(3);
        EXPECT_FALSE(widgets.IsActive(LongPressWidget::Id));
        return std::pair{showsHint, isPickedUp};
    };
    auto tree = NewThing(Tree);
    EXPECT_EQ(hold(tree, 0), std::pair(true, true));
    // Wandering 30 pixels cancels the press although the hint was already visible.
    EXPECT_EQ(hold(tree, 30), std::pair(true, false));
    EXPECT_EQ(hold(NewThing(IdentifierType::PostBox, 3), 0), std::pair(false, false));
    EXPECT_EQ(hold(NewThing(IdentifierType::Livestock, -3), 0), std::pair(false, false))
        << "its ranch isn't picked up, either";
    auto setCutscene = [&](bool on) { ui.SetCinematicMode(on); };
    auto setTutorial = [](bool on) { CutsceneManager::Instance().ChangeToTutorialState(on); };
    for (Action<bool> setRunning : {Action<bool>(setCutscene), Action<bool>(setTutorial)}) {
        // The interruption comes 0.1 s after the press, and the finger stays down for another 0.8
        // s. That is as long as a whole successful hold above, so only the interruption can
        // prevent the pick-up.
        Input->Press(PixelOf(tree));
        RunFrames(1, 0.1f);
        setRunning(true);
        RunFrames(8, 0.1f);
        EXPECT_NE(State(), "PlaceOutdoorSelect") << "something else has begun while the finger was down";
        Input->Release();
        RunFrames(3);
        setRunning(false);
    }
    data.Town->ID = 77;
    EXPECT_EQ(hold(tree, 0), std::pair(false, false)) << "in another player's town";
}

TEST_F(TargetActionTest, ATreesMenuShowsTheTimeLeftAndThePriceToSkipIt) {
    auto tree = data.Trees[5] = New<TreeData>();
    AddRow<Blueprint::Tree>(9, "'Life':4,'Price':120");
    AddRow<Blueprint::L10N::Tree>(9, "'ExtName':'Plum'");
    tree->Set(5, 9, MainMap);
    // Three harvests are left out of a 'Life' of 4, which gives the "3/4" below. The fruit is due
    // in 30 minutes.
    tree->SetTreeState({}, ServerClock->Now() + Minutes(30), 3, nullptr);
    me->Money->SetCoin(500);
    me->Money->SetCrystal(50);
    Offer(TreePlant, Tree);
    auto thing = NewThing(Tree, 0, 5, 9);
    Tap(thing);
    Run(2);
    // Computed with the game's own helper, so this test checks that the price is displayed and not
    // how it is calculated.
    std::string price = std::to_string(DataHelper::CalcCrystalOnSkipTreeProduct(tree->FruitAt));
    EXPECT_EQ(Info(), (Texts{"Plum", StringUtil::GetFullTimeSpanString(tree->FruitAt - ServerClock->Now()), price}));
    EXPECT_EQ(TextsOn(Menu()->GetButton(TreePlant)), Texts{"120"});

    // One second after the fruit is due, the countdown and the price give way to the harvests that
    // are left.
    ServerClock->Set(tree->FruitAt + Seconds(1));
    ui.SelectTarget(thing);
    Run(1);
    EXPECT_EQ(Info(), (Texts{"Plum", "Harvests left: 3/4"}));
}

TEST_F(TargetActionTest, ARanchsMenuShowsTheAnimalThatIsReadyFirst) {
    AddRow<Blueprint::Ranch>(9, "'MaxLivestockQty':5,'Area':{'Width':2,'Height':2}");
    AddRow<Blueprint::L10N::Ranch>(9, "'ExtName':'Coop'");
    auto ranch = data.Ranches[1] = New<RanchData>();
    ranch->Set(1, 9, MainMap);
    DateTime now = ServerClock->Now();
    // Hen 1 has no due time, hen 2 is ready in 9 minutes and hen 3 in 5. The menu must choose hen
    // 3 and not mistake the empty time for the earliest.
    for (auto [number, due] : {std::pair{1, DateTime()}, {2, now + Minutes(9)}, {3, now + Minutes(5)}}) {
        AddRow<Blueprint::Livestock>(number);
        AddRow<Blueprint::L10N::Livestock>(number, Format("'ExtName':'Hen {0}'", number));
        auto animal = New<LivestockData>();
        animal->Set(int16_t(number), number, 1, due);
        data.AddLivestock(animal);
        ranch->AddLivestock(int16_t(number));
    }
    // At this level finishing early costs nothing, so "Free" stands where a price would be.
    me->Level = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FreePlayLivestockProductFinishNowLevel);
    Offer(RanchGather, IdentifierType::Ranch);
    auto thing = NewThing(IdentifierType::Ranch);
    Tap(thing);
    EXPECT_EQ(Info().at(0), "Hen 3");
    EXPECT_EQ(Info().at(2), "Free");
    // Ten minutes later both 9 and 5 minutes have passed. The information disappears within a
    // frame, and selecting the ranch again shows its own name and 3 animals out of at most 5.
    ServerClock->Set(now + Minutes(10));
    RunFrames(1);
    EXPECT_EQ(Info(), Texts());
    ui.SelectTarget(thing);
    Run(1);
    EXPECT_EQ(Info(), (Texts{"Coop", "3 / 5"}));
}

TEST_F(TargetActionTest, AParentalLockOfEitherPlayerHidesTheChatButton) {
    auto other = data.Avatars[1] = New<AvatarData>(1);
    for (auto id : {AvatarInfo, AvatarChat}) Offer(id, IdentifierType::Avatar);
    auto thing = NewThing(IdentifierType::Avatar);
    // Sets the lock only while the menu is built and removes it again, so that each call tests one
    // avatar alone. The first call uses an avatar that takes no part, to show that both buttons
    // normally appear.
    auto buttonsWhenProtected = [&](Ref<AvatarData> child) {
        child->ParentControlMode = Orvo::ParentControlMode::ProtectChat;
        ui.SelectTarget(thing);
        Run(1);
        child->ParentControlMode = Orvo::ParentControlMode();
        return Buttons();
    };
    EXPECT_EQ(buttonsWhenProtected(New<AvatarData>(2)), (Texts{"AvatarInfo", "AvatarChat"}));
    EXPECT_EQ(buttonsWhenProtected(me), Texts{"AvatarInfo"});
    EXPECT_EQ(buttonsWhenProtected(other), Texts{"AvatarInfo"});
}

TEST_F(TargetActionTest, TheLemurGamesButtonIsLockedUntilEnoughPlayersHaveJoined) {
    auto game = data.Town->LemurGame;
    game->State = LemurGameState::Joinable;
    Offer(LemurGameJoin, IdentifierType::Clover);
    Tap(NewThing(IdentifierType::Clover));
    Run(2);
    auto button = Menu()->GetButton(LemurGameJoin);
    EXPECT_EQ(TextsOn(button), Texts{Format("0/{0}", game->MinJoinCount())});
    Tap(button);
    EXPECT_EQ(TakeLog(), Texts());
    EXPECT_TRUE(IsTold("More players must join first."));
    EXPECT_EQ(button->Find("Icon")->Get<Element>()->gray, 1);
    // The button must follow the number of players within two frames, without the thing being
    // selected again.
    game->JoinedCount = game->MinJoinCount();
    RunFrames(2);
    EXPECT_EQ(button->Find("Icon")->Get<Element>()->gray, 0);
    EXPECT_TRUE(button->Find("HeadInfo/Check")->Active());
    // Once the game is no longer joinable, the button counts as inactive immediately; no frame
    // runs before the check.
    game->State = LemurGameState::Ready;
    EXPECT_EQ(Buttons(), Texts());
}

TEST_F(TargetActionTest, MoveAndFishingTargetsAreMarkedOnTheGround) {
    ui.SetMoveTarget({-28, 0, 20}, {0, 1, 0});
    EXPECT_TRUE(ui.IsInTouchMove());
    // A target this far out is not accepted, and it also ends the movement towards the earlier
    // one.
    ui.SetMoveTarget({-500, 0, 20}, {0, 1, 0});
    EXPECT_FALSE(ui.IsInTouchMove());

    Offer(FloatThrow, IdentifierType::FishingSpot, &AtOnce);
    auto spot = ui.SetFishingTarget({-28, 0, 20});
    Run(1);
    Tap(spot);
    EXPECT_EQ(TakeLog(), Texts{"FloatThrow FishingSpot(0)"});
    ui.DeselectObject();
    Run(1);
    // Deselecting destroys the marker, so the pointer to it becomes null.
    EXPECT_FALSE(spot);
}

TEST_F(TargetActionTest, AQuestShowsItsActionAtTheNpcOrTheWayThere) {
    constexpr int32_t Wiz = 2001;
    for (auto id : {Talk, TermQuestTalk}) Offer(id, IdentifierType::Npc);
    // Selecting an NPC that hasn't been created must do nothing, rather than fail.
    Screens::SelectQuestNpc(Wiz, TermQuestTalk);
    EXPECT_FALSE(ui.ActionCtrl->IsButtonActive()) << "the NPC isn't there yet";

    auto& npcs = NPCManager::Instance();
    auto npc = npcs.CreateNPC(Wiz, {}, New<NpcData>(InstanceID{IdentifierType::Npc, Wiz}, Row<Blueprint::Npc>(Wiz)));
    npcs.AddNPC(npc);
    Screens::SelectQuestNpc(Wiz, TermQuestTalk);
    Run(1);
    // Talk is offered too, but a quest shows only the action it asked for, and no information
    // beside it.
    EXPECT_EQ(Buttons(), Texts{"TermQuestTalk"});
    EXPECT_EQ(Info(), Texts());

    // This deed is never made active, so the quest's request for it cannot be met.
    Offer(TimeTalk, IdentifierType::Npc, [](Deed&) {});
    Screens::SelectQuestNpc(Wiz, TimeTalk);
    Run(1);
    EXPECT_EQ(Buttons(), (Texts{"TermQuestTalk", "Talk"})) << "not available now, so the usual buttons are shown";
}
