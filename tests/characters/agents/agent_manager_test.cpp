/*
 * Plays agents in the town through short scenes: sequences, orders and state changes are given to
 * an agent, the game runs for some time, and the notes, positions and errors left behind are
 * compared. Routines write into a shared diary, so its lines show how far they got and in which
 * order. Waits are held as handles that turn false once the wait has ended, be it through a widget
 * event, an arrival or the loss of the NPC.
 */
#include "characters/agents/agent_tasks.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/dialogs/variables/place_variables.h"
#include "characters/people_test.h"
#include "characters/players/player_helper.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/target_actions/target_action.h"

namespace NTAgentHelper {
namespace {
// Shared by Ref, so that a routine that is still suspended keeps the diary alive.
struct Diary final : Obj {
    Texts lines;
};

// Two notes a second apart tell a routine that was cancelled in its wait (only the first word)
// from one that finished. The parameters are passed by value because they are used after the
// caller has gone on.
Routine NoteTwice(Ref<Diary> diary, std::string word) {
    diary->lines.push_back(word);
    YIELD(WaitForSeconds(1));
    diary->lines.push_back(word + " again");
}

// Yields first, so that the exception comes from a resumed routine and not from its start.
Routine FailAfterAFrame() {
    YIELD();
    throw std::runtime_error("stumbled");
}

// The note means only that the wait is over: it is written on arrival, but also if there is no
// path or the NPC has disappeared.
Routine WalkAndNote(Ref<AgentData> agent, Vec2 place, Ref<Diary> diary) {
    MoveTo(agent, /*run=*/false, /*lookAtPlayer=*/false, New<Reactive::TargetPos>(place));
    YIELD(WaitUntilArrive(agent, /*tolerant=*/false));
    diary->lines.push_back("done");
}

class AgentTest : public PeopleTest {
protected:
    const Ref<Diary> diary = New<Diary>();

    AgentTest() {
        AddNpc(James, "OutdoorFixed_Default");
        AddNpc(Wiz, "OutdoorFixed_Default");
        StartAgents();
    }
    void Send(E_WIDGET_EVENT type, std::vector<EventArgument> params = {}) {
        WorldEventManager::Instance().SendEvent(type, std::move(params));
        Play(0.2f);
    }
    static void SetVariable(Ref<AgentData> agent, std::string name, std::string text) {
        using namespace BehaviorTree;
        agent->blackboard->SetVar(name, New<PrimitiveVariable>(New<StringValue>(text)));
    }
};
}

TEST_F(AgentTest, AChangeOfStateCancelsRunningAndQueuedSequences) {
    auto wiz = GetAgent(Wiz);
    StartSequence(wiz, NoteTwice(diary, "first"));
    Play(0.2f);
    // The state task is queued ahead of the second sequence. At 0.2 s, "first" is still in its
    // wait of a second, so it is cancelled before it writes "first again", and "second" never
    // starts.
    wiz->pendingTaskQ.push_back(New<AgentStateTask>("Inactive"));
    StartSequence(wiz, NoteTwice(diary, "second"));
    Play(2);
    EXPECT_EQ(diary->lines, Texts{"first"});
    EXPECT_EQ(StateOf(Wiz), "Inactive");
}

TEST_F(AgentTest, ASequenceWaitsUntilItsNpcIsShown) {
    GoInto({IdentifierType::HouseInterior, 101});
    StartSequence(GetAgent(Wiz), NoteTwice(diary, "hello"));
    Play(2);
    EXPECT_EQ(diary->lines, Texts());
    GoInto({});
    Play(1);
    EXPECT_EQ(diary->lines, (Texts{"hello", "hello again"}));
    EXPECT_TRUE(GetAgent(Wiz)->currentExec->currentSeqContexts.empty());
}

TEST_F(AgentTest, AgentsPauseDuringADialogAndHandleItsEventsAfterwards) {
    UIManager::Instance().ChangeState(New<BareState>(UIState::Dialog));
    SpawnAtOutdoor(GetAgent(Wiz), New<Pos>(5, -1), /*immediatePartsLoading=*/true);
    Play(1);
    // The spawn event is held back while the dialog is open, so the state has not set the move
    // type yet.
    EXPECT_EQ(npcs.GetData(GetAgent(Wiz)->agentID)->moveType, CharacterBase::MoveType::Undefined);
    UIManager::Instance().ChangeState(New<BareState>(UIState::Normal));
    Step();
    EXPECT_EQ(npcs.GetData(GetAgent(Wiz)->agentID)->moveType, CharacterBase::MoveType::Fixed);
    EXPECT_EQ(TriggerManager::Instance().AgentEvents.GetCount(), 0);
}

TEST_F(AgentTest, PoppingAStateEntersTheOneBelowAgain) {
    auto id = GetAgent(Wiz)->agentID;
    agents.PushState(id, "Inactive");
    SpawnAtOutdoor(GetAgent(Wiz), New<Pos>(5, -1), /*immediatePartsLoading=*/true);
    EXPECT_TRUE(IsAt(Npc(Wiz), {5, -1}));
    // The first pop removes Inactive. The second finds only the default state, which stays.
    // Entering it again has put him back from {5, -1} to his own place.
    for (int twice = 0; twice < 2; ++twice) agents.PopState(id);
    EXPECT_EQ(StateOf(Wiz), "OutdoorFixed_Default");
    EXPECT_TRUE(IsAt(Npc(Wiz), PlaceOfWiz));
}

TEST_F(AgentTest, AnUnknownStateIsRejected) {
    ChangeState(GetAgent(Wiz), "Dancing");
    EXPECT_EQ(StateOf(Wiz), "OutdoorFixed_Default");
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(AgentTest, ASpawnCancelsAnEarlierDespawn) {
    // A despawn is not carried out at once. The spawn that follows withdraws the one for Wiz,
    // while James's takes effect within 0.2 s.
    Despawn(GetAgent(Wiz));
    Despawn(GetAgent(James));
    SpawnAtOutdoor(GetAgent(Wiz), New<Pos>(5, -1), /*immediatePartsLoading=*/true);
    Play(0.2f);
    EXPECT_TRUE(Npc(Wiz));
    EXPECT_FALSE(Npc(James) || GetAgent(James)->isTargetActive || GetAgent(James)->isTargetExists);
}

TEST_F(AgentTest, AnNpcThatIsMovedWhileWalkingStaysAtItsNewPosition) {
    auto wiz = GetAgent(Wiz);
    ChangeState(wiz, "Inactive"); // this state gives no orders
    auto setOut = [&] {
        MoveTo(wiz, /*run=*/false, /*lookAtPlayer=*/false, New<Pos>(-24, 5));
        ASSERT_TRUE(Until([&] { return Npc(Wiz)->IsInState({WALK}); }, 2));
    };
    setOut();
    SpawnAtOutdoor(wiz, New<Pos>(-10, -3), /*immediatePartsLoading=*/true);
    // Long enough for a walk that was not cancelled to carry him away from the new position.
    Play(3);
    EXPECT_TRUE(IsAt(Npc(Wiz), {-10, -3}));

    setOut();
    SetPosition(wiz, {-2, -2});
    Play(3);
    EXPECT_TRUE(IsAt(Npc(Wiz), {-2, -2}));
    EXPECT_TRUE(Npc(Wiz)->IsInState({IDLE_LOOK_AT})) << "the player is near";

    npcs.Teleport(Wiz, player->object);
    EXPECT_TRUE(IsAt(Npc(Wiz), player->currentPosition + Vec2{0, 5}));
}

// ---- failures

TEST_F(AgentTest, AFailingSequenceDoesNotBlockOthers) {
    StartSequence(GetAgent(James), FailAfterAFrame());
    StartSequence(GetAgent(James), NoteTwice(diary, "James"));
    StartSequence(GetAgent(Wiz), NoteTwice(diary, "Wiz"));
    Play(2);
    // The failing routine was started first for James, yet his next one runs to its end, and the
    // failure leaves no entry in his list of sequences.
    EXPECT_EQ(diary->lines, (Texts{"James", "Wiz", "James again", "Wiz again"}));
    EXPECT_TRUE(GetAgent(James)->currentExec->currentSeqContexts.empty());
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(AgentTest, AFailingStateDoesNotBlockOthers) {
    Table<Blueprint::Npc>().erase(James); // his state reads the row after he has spawned
    // James comes first, so that a failure that stopped the handling of spawns would leave Wiz
    // without his move type.
    for (int32_t id : {James, Wiz}) SpawnAtOutdoor(GetAgent(id), New<Pos>(id == Wiz ? 6 : 9, -1), true);
    Play(0.5f);
    EXPECT_EQ(npcs.GetData(GetAgent(Wiz)->agentID)->moveType, CharacterBase::MoveType::Fixed);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(AgentTest, AWalkWithoutAPathEnds) {
    const Vec2 inTheSea{0, 69};
    StartSequence(GetAgent(Wiz), WalkAndNote(GetAgent(Wiz), inTheSea, diary));
    EXPECT_TRUE(Until([&] { return diary->lines == Texts{"done"}; }, 60));
}

TEST_F(AgentTest, WaitingForAnNpcEndsWhenItDisappears) {
    StartSequence(GetAgent(Wiz), WalkAndNote(GetAgent(Wiz), {10, -1}, diary));
    Play(1);
    // Here the routine goes on after its wait and writes the note, whereas unloading the town
    // cancels it before that.
    Despawn(GetAgent(Wiz));
    Play(0.5f);
    EXPECT_EQ(diary->lines, Texts{"done"});
}

TEST_F(AgentTest, AnNpcStaysIfItsTargetObjectIsDestroyed) {
    auto post = SceneObject::Create("Post");
    post->position = {-18, 0, -2};
    GetAgent(Wiz)->blackboard->SetVar("post", New<SceneObjectVariable>(post));
    auto target = New<Reactive::TargetObject>();
    // The offset is added to the post's place: {-18, -2} plus {1, 0} gives {-17, -2}.
    target->SetReference("$post", /*newOffsetExpr=*/"1,0", /*newDistance=*/0);
    MoveTo(GetAgent(Wiz), /*run=*/true, /*lookAtPlayer=*/false, target);
    ASSERT_TRUE(Until([&] { return IsAt(Npc(Wiz), {-17, -2}); }));

    DestroyNow(post);
    // The variable no longer leads to a living object. The order must then leave him where he is.
    MoveTo(GetAgent(Wiz), /*run=*/true, /*lookAtPlayer=*/false, target);
    Play(2);
    EXPECT_TRUE(IsAt(Npc(Wiz), {-17, -2}));
}

TEST_F(AgentTest, LeavingTheTownCancelsAllRunningTasks) {
    // Ptr does not keep its object alive, so it turns false once the agent is gone.
    Ptr<AgentData> wiz = GetAgent(Wiz);
    StartSequence(GetAgent(Wiz), WalkAndNote(GetAgent(Wiz), {10, -1}, diary));
    auto speech = SpeakAndWait(GetAgent(Wiz), "hello");
    Play(1);
    StartSequence(GetAgent(Wiz), WalkAndNote(GetAgent(Wiz), {0, 0}, diary)); // still in the queue
    agents.AddAgent(AddNpc(El, "OutdoorFixed_Default")); // the job that enters the first state hasn't run

    agents.UnloadTown(/*switchTown=*/false);
    npcs.UnloadTown(/*switchTown=*/false);
    Play(1);
    EXPECT_FALSE(wiz || speech || GetAgent(El));
    EXPECT_EQ(scene.CharacterGroup->Children().size(), 1u); // the player
    EXPECT_TRUE(npcs.GetNPCList().empty() && npcs.GetDataList().empty());
    EXPECT_EQ(diary->lines, Texts());
}

// ---- orders

TEST_F(AgentTest, StoringAnOrderRemovesThoseThatItReplaces) {
    using enum AgentCharacterActions;
    auto wiz = GetAgent(Wiz);
    // Returns the kinds still stored after the given orders have been added. Orders from an
    // earlier call stay in the context, so the second case starts with a MoveTo, which MoveAlong
    // removes.
    auto remembered = [&](std::vector<AgentCharacterActions> given) {
        for (auto kind : given) agents.StoreCharacterAction(wiz, New<AgentCharacterAction>(kind, nullptr));
        given.clear();
        for (auto& order : wiz->characterContext) given.push_back(order->actionType);
        return given;
    };
    EXPECT_EQ(remembered({Stand, LookAt, ChangeState, MoveTo}), std::vector{MoveTo});
    // A repeated order replaces its like only if it comes directly after it: the second LookAt and
    // the second ChangeState leave one each, but the last LookAt is kept beside the earlier one,
    // as ChangeState lies between.
    EXPECT_EQ(remembered({MoveAlong, LookAt, LookAt, ChangeState, ChangeState, LookAt}),
        (std::vector{MoveAlong, LookAt, ChangeState, LookAt}));
}

TEST_F(AgentTest, ATalkInterruptsAWalkThatContinuesAfterwards) {
    auto talk = Npc(Wiz)->Get<Talk>();
    MoveTo(GetAgent(Wiz), /*run=*/false, /*lookAtPlayer=*/false, New<Pos>(-14, -1));
    Play(1);
    Send(E_WIDGET_EVENT::NPC_DIALOG_OPEN, {talk});
    Vec2 halted = Npc(Wiz)->currentPosition;
    Npc(Wiz)->StopPathMove(/*lookAtCamera=*/false);
    Play(1);
    EXPECT_TRUE(IsAt(Npc(Wiz), halted) && Npc(Wiz)->IsInState({TALKING}) && player->IsInState({TALKING}));
    EXPECT_FALSE(Npc(James)->IsInState({TALKING}));

    Send(E_WIDGET_EVENT::NPC_DIALOG_CLOSE, {talk});
    EXPECT_TRUE(player->IsInState({IDLE}));
    EXPECT_TRUE(Until([&] { return IsAt(Npc(Wiz), {-14, -1}); }));
    EXPECT_TRUE(GetAgent(Wiz)->sequenceContexts.empty());
}

TEST_F(AgentTest, AWalkAlongWaypointsContinuesWhereATalkInterruptedIt) {
    auto talk = Npc(Wiz)->Get<Talk>();
    MoveAlong(GetAgent(Wiz), CharacterBase::WaypointPlayMode::Once, /*connectStartPos=*/true,
        New<Reactive::TargetWaypoint>("street", 0));
    // The wait outlasts the talk: it ends only when the interrupted walk has reached its end.
    auto walk = WaitUntilArrive(GetAgent(Wiz), /*tolerant=*/true);
    Play(5);
    Send(E_WIDGET_EVENT::NPC_DIALOG_OPEN, {talk});
    float progress = Npc(Wiz)->waypointTimer;
    Send(E_WIDGET_EVENT::NPC_DIALOG_CLOSE, {talk});
    // A walk that began anew would start with a smaller timer than the one read during the talk.
    EXPECT_GE(Npc(Wiz)->waypointTimer, progress);
    EXPECT_TRUE(Until([&] { return !walk; }) && IsAt(Npc(Wiz), {-16, -1}, 0.6f));
}

TEST_F(AgentTest, TargetsAreEvaluatedOnTheAgentsBlackboard) {
    auto wiz = GetAgent(Wiz);
    SetVariable(wiz, "n", "7");
    using namespace Reactive;
    // The expected texts come from n = 7: "{$n}" alone becomes (7,0), as the second coordinate
    // falls back to 0, and "1,{$n},3" becomes (1,7), as the third number is not shown. TargetDoor
    // shows just its class name.
    std::vector<std::pair<Ref<TargetBase>, std::string>> cases{{New<TargetPos>("3.5,-2"), "(3.5,-2)"},
        {New<TargetPos>("{$n}"), "(7,0)"}, {New<TargetGrid>("1,{$n},3"), "(1,7)"},
        {New<TargetWaypoint>("walk{$n}", ""), "(walk7:0)"}, {New<TargetWaypoint>("fixed", 12), "(fixed:12)"},
        {New<TargetNpc>("$n"), "NPC=7"}, {New<TargetSpawnPoint>("Gate"), "SpawnPoint=Gate"},
        {New<TargetDirection>("North"), "North"}, {New<TargetPos>(1, 2)->Clone(), "(0,0)"},
        {New<TargetPlayer>()->Clone(), "Player"}, {New<TargetDoor>(), "Reactive.TargetDoor"}};
    for (auto& [target, text] : cases) {
        target->ExprToValue(wiz->blackboard);
        EXPECT_EQ(target->ToString(), text);
    }
    New<TargetPos>("here")->ExprToValue(wiz->blackboard);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(AgentTest, AChangedOutfitLastsUntilItIsReset) {
    constexpr int32_t curls = 10101, strawHat = 10400;
    Npc(Wiz)->EnsurePartsLoaded();
    // One piece replaces the hair he already has, the other fills an empty socket, so the reset
    // has to restore the first and remove the second.
    for (int32_t piece : {curls, strawHat}) ChangeOutfit(GetAgent(Wiz), piece);
    EXPECT_TRUE(Npc(Wiz)->GetEquipment(EquipmentSocket::Hair)->ModelName.starts_with("Hair_Curly"));
    EXPECT_TRUE(Npc(Wiz)->GetEquipment(EquipmentSocket::HeadAcc));
    ResetOutfit(GetAgent(Wiz));
    EXPECT_TRUE(Npc(Wiz)->GetEquipment(EquipmentSocket::Hair)->ModelName.starts_with("Hair_Short"));
    EXPECT_FALSE(Npc(Wiz)->GetEquipment(EquipmentSocket::HeadAcc));
}

// ---- waits

TEST_F(AgentTest, ClosingABubbleEndsAllWaitsForSpeech) {
    auto ofNpc = SpeakAndWait(GetAgent(Wiz), "hello"), ofPlayer = PlayerHelper::SpeakAndWait("hi");
    // Closing a dialog does not end the waits for speech; the event for a closed bubble does so
    // below.
    Send(E_WIDGET_EVENT::NPC_DIALOG_CLOSE);
    auto& heard = TriggerManager::Instance().DialogEvents;
    EXPECT_EQ(heard.GetEvents(EventBits::CharacterAction).back()->GetParam<std::string>(1), "hello");
    EXPECT_EQ(heard.GetEvents(EventBits::PlayerAction).back()->GetParam<std::string>(0), "hi");
    EXPECT_TRUE(ofNpc && ofPlayer);
    Send(E_WIDGET_EVENT::NPC_SPEAK_CLOSE);
    EXPECT_FALSE(ofNpc || ofPlayer);
}

TEST_F(AgentTest, ThePlayerWalksUpToAnNpcBeforeTheTalkBegins) {
    auto& heard = TriggerManager::Instance().DialogEvents;
    // Drops earlier events, so that a count above 0 means the talk has begun.
    heard.Reset();
    auto talk = TalkAndWait(GetAgent(Wiz), "scripted", /*move=*/true, /*hideArrow=*/true);
    ASSERT_TRUE(Until([&] { return heard.GetCount() > 0; }));
    EXPECT_LT(player->DistanceTo(*Npc(Wiz)), 1.7f);
    auto event = As<WorldEvent>(heard.GetEvents(EventBits::CharacterAction).at(0));
    EXPECT_EQ(event->Type(), E_WORLD_EVENT::CHARACTER_TALK);
    EXPECT_EQ(event->GetParam<InstanceID>(0), GetAgent(Wiz)->agentID);
    EXPECT_TRUE(talk);
    Send(E_WIDGET_EVENT::NPC_SYS_DIALOG_CLOSE);
    EXPECT_FALSE(talk);
}

TEST_F(AgentTest, ThePlayerHoldsThePhoneUntilTheCallEnds) {
    UIManager::Instance().ChangeState(New<BareState>(UIState::Dialog));
    auto call = PhoneAndWait(GetAgent(Wiz), "news");
    ASSERT_TRUE(Until([&] { return player->IsInState({PHONE_ANSWER}); }));
    Send(E_WIDGET_EVENT::NPC_DIALOG_CLOSE);
    EXPECT_FALSE(call || player->IsInState({PHONE_ANSWER}));
}

TEST_F(AgentTest, OnlyTheNamedButtonOfTheNamedTargetEndsTheWait) {
    struct Pressed final : TargetActionBase {
        using TargetActionBase::TargetActionBase;
        void Decide(const InputTarget&) override { SetActionActive(); }
    };
    auto press = [&](int32_t npcID, ActionButtonID button) {
        Ref<ITargetAction> action = New<Pressed>(button);
        action->UpdateTarget(InputTarget::Of(Npc(npcID)->object));
        Send(E_WIDGET_EVENT::TARGET_ACTION_BUTTON_CLICKED, {action});
    };
    const auto wanted = ActionButtonID(1), other = ActionButtonID(2);
    auto wait = WaitUntilActionButtonClick(Npc(Wiz)->object, wanted);
    // Right button with the wrong NPC, then the wrong button with the right NPC: either alone must
    // leave the wait open.
    press(James, wanted);
    press(Wiz, other);
    EXPECT_TRUE(wait);
    press(Wiz, wanted);
    EXPECT_FALSE(wait);
}

TEST_F(AgentTest, TheArrowAndItsLockDisappearWithTheirTarget) {
    auto& ui = UIManager::Instance();
    WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::InTown)->SetDestroyAfter(1); // for something else
    // The condition never holds, so only the loss of the target can end this wait. The other arrow
    // goes after 1 s, which must not take this one along.
    auto wait = ShowArrowBackAndWait(Npc(Wiz)->object, [] { return false; }, /*height=*/2, /*waitTime=*/0.2f);
    Play(3);
    auto arrow = WidgetManager::Instance().Get<WidgetBaseEx>("Touch Arrow Back Widget");
    EXPECT_TRUE(arrow->IsExpanded());
    EXPECT_FALSE(ui.IsObjectTangible(Npc(James)->object));
    Despawn(GetAgent(Wiz));
    Play(1);
    EXPECT_FALSE(wait);
    EXPECT_FALSE(arrow && arrow->IsExpanded());
    EXPECT_TRUE(ui.IsObjectTangible(Npc(James)->object));
}
}
