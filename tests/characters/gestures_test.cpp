// State machines for actions and emotions, gestures, and the marks above a character's head.
#include "characters/attachments/character_widget_holder.h"
#include "characters/character_test.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/looks/character_face.h"
#include "characters/states/character_state_gestures.h"
#include "core/events/world_event_manager.h"
#include "platform/eventlog/event_log_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace {
// Keeps the messages in the order in which they arrive, so that a test can look at their types and
// parameters after the events have been flushed.
struct EventRecorder final : Obj, EventListener {
    bool OnMessage(Ref<EventBase> msg) override {
        heard.push_back(As<WorldEvent>(msg));
        return false;
    }
    std::vector<Ref<WorldEvent>> heard;
};

// Members are created in the order of their declaration, so the meadow is open before Mira is
// placed in it.
struct GesturesTest : CharacterTest {
    Meadow meadow = Meadow::Open(11);
    Ptr<Stroller> mira = NewCharacter();

    std::string Expression() const { return mira->Get<CharacterFace>()->GetCurrentFacialExpr(); }
};

TEST_F(GesturesTest, AChangeToTheSameStateIsRejectedAndThePlayersStateIsLogged) {
    auto player = SceneObject::Create("Player")->Add<PlayerCharacter>();
    EXPECT_EQ(player->GetCurrentCharacterState(), INVALID);
    EXPECT_TRUE(player->ChangeState(New<CharacterStateIdle>()));
    // A refused change still calls the callback that came with it, so the caller isn't left
    // waiting.
    player->ChangeState(New<CharacterStateIdle>(), Say("refused"));
    // Mira changes her state after the player did, yet the logged state stays that of the player:
    // other characters must not overwrite it.
    mira->ChangeState(New<CharacterStateWelcome>());
    EXPECT_EQ(log, Texts{"refused"});
    EXPECT_EQ(EventLogManager::Instance().GetSceneData(EventKeys::PlayerState), "CharacterStateIdle");
}

TEST_F(GesturesTest, AStateThatIsBeingLeftCannotStartAnotherOne) {
    // Asks for another state from within its own Leave(), while the manager is already busy with a
    // change. That inner request has to lose against the change that caused it.
    struct Stubborn : CharacterState {
        Stubborn() : CharacterState(TURN) {}
        void Leave() override { manager->ChangeState(other); }
        Ref<CharacterState> other = New<CharacterStateWelcome>();
    };
    auto stubborn = New<Stubborn>();
    mira->ChangeState(stubborn);
    // The refused state has to be disposed of, not just dropped. `stubborn` still refers to it
    // when the log is checked, so "released" can't come from the last reference going away.
    stubborn->other->Own(OnDispose(Say("released")));
    mira->ChangeState(New<CharacterStateIdle>());
    EXPECT_EQ(mira->GetCurrentCharacterState(), IDLE);
    EXPECT_EQ(log, Texts{"released"});
}

TEST_F(GesturesTest, AnEmotionStopsTheWalkAndLastsAsLongAsItsClip) {
    mira->MoveTo({4, 0, 0}, 0, Say("arrived"), Say("cancelled"));
    Run(0.3f);
    // A cough has no state of its own, as the next test shows by finding it under DEFAULT. So the
    // walk goes on and neither callback is called.
    CharacterHelper::ExpressEmotion(mira, "cough", /*lookAtCamera=*/false);
    EXPECT_EQ(log, Texts());
    CharacterHelper::ExpressEmotion(mira, "twinkle", /*lookAtCamera=*/false);
    EXPECT_EQ(log, Texts{"cancelled"});
    // The emotion still runs after 1.9 seconds and is over after 2.15, so the clip has to end
    // between the two.
    Run(1.9f);
    EXPECT_TRUE(Plays(mira, "limpid01"));
    EXPECT_EQ(mira->GetEmotionState(), E_EMOTION_STATE::LIMPID);
    EXPECT_EQ(Expression(), "Twinkle");
    Run(0.25f);
    EXPECT_EQ(mira->GetEmotionState(), E_EMOTION_STATE::DEFAULT);
    mira->ChangeState(New<CharacterStateIdle>());
    EXPECT_EQ(Expression(), "Idle");
}

TEST_F(GesturesTest, EachEmotionHasItsOwnState) {
    using Blueprint::EmotionState;
    std::map<E_EMOTION_STATE, EmotionState> shown;
    // The step goes through int because a scoped enum has no ++. The loop relies on the values
    // from Yes to Follow having no gaps.
    for (auto emotion = EmotionState::Yes; emotion <= EmotionState::Follow; emotion = EmotionState(int(emotion) + 1)) {
        // On a duplicate, try_emplace keeps the emotion that came first, so the message can name
        // both.
        auto [other, isNew] = shown.try_emplace(CharacterHelper::GetEmotionState(emotion), emotion);
        EXPECT_TRUE(isNew) << Name(emotion) << " looks like " << Name(other->second);
    }
    EXPECT_EQ(shown.at(E_EMOTION_STATE::DEFAULT), EmotionState::Cough);
    EXPECT_EQ(shown.at(E_EMOTION_STATE::KISS), EmotionState::Kiss);
}

TEST_F(GesturesTest, GivingAndReceivingSendEventsEvenWhenCutShort) {
    auto events = New<EventRecorder>();
    WorldEventManager::Instance().AddEventListener(events.get());
    auto ben = NewCharacter({2, 0}, Boy);
    mira->ChangeState(New<CharacterStateGive>(ben->object));
    Run(0.7f);
    ben->ChangeState(New<CharacterStateReceive>(mira->object));
    Run(0.5f);
    // Ben stands at x = 2 and turns to Mira at the origin. That is the direction of negative x, or
    // 270 degrees.
    EXPECT_NEAR(ben->currentAngle, 270, 1);
    // The warp ends Ben's state before its clip is over. His event, the third below, has to be
    // sent all the same.
    ben->WarpTo({3, 3});
    // Events still waiting in the queue have to be delivered before they are counted.
    WorldEventManager::Instance().FlushEvents();

    // This is an ASSERT because the lines below index into the list.
    ASSERT_EQ(events->heard.size(), 3u);
    EXPECT_EQ(events->heard[0]->Type(), E_WORLD_EVENT::CHARACTER_APPROACH_TO_GIVE);
    EXPECT_EQ(events->heard[0]->GetParam<Ptr<SceneObject>>(0), ben->object);
    EXPECT_EQ(events->heard[1]->Type(), E_WORLD_EVENT::CHARACTER_GAVE);
    EXPECT_EQ(events->heard[1]->GetParam<Ptr<Stroller>>(0), mira);
    EXPECT_EQ(events->heard[2]->GetParam<Ptr<Stroller>>(0), ben);
    EXPECT_TRUE(RunUntilState(mira, IDLE));
}

TEST_F(GesturesTest, ThePhoneIsHeldDuringTheDialogAndPutAwayByAnyOrder) {
    // A UI state with no behaviour of its own. It is there so that the UI counts as being in a
    // dialog while the phone is held.
    struct Dialog : UIStateBase {
        Dialog() : UIStateBase(UIState::Dialog) {}
    };
    UIManager::Instance().ChangeState(New<Dialog>());
    // Each lambda has a type of its own, so both are wrapped in Action<> to fit into one list. A
    // warp and a walk must lead to the same result.
    for (Action<> order : {Action<>([&] { mira->WarpTo({1, 1}); }), Action<>([&] { mira->MoveTo({-2, 0, 0}); })}) {
        mira->ChangeState(New<CharacterStatePhoneAnswer>());
        Run(3);
        EXPECT_EQ(ModelAt(mira, EquipmentSocket::RightHand), "Tool_Phone");
        EXPECT_TRUE(Plays(mira, "phone@talk01"));
        order();
        Run(3);
        EXPECT_FALSE(mira->GetEquippedTool());
        EXPECT_EQ(mira->GetCurrentCharacterState(), IDLE);
    }
}

TEST_F(GesturesTest, NobodyCanTalkToACharacterDuringAClip) {
    auto talk = mira->object->Add<Talk>();
    mira->ChangeState(New<CharacterStatePlayAnim>("notallowed01", /*playOnce=*/true));
    // The character is silent after 1 second and can be talked to again after 1.6, so the flag has
    // to be reset when the clip ends, without another order.
    Run(1);
    EXPECT_TRUE(talk->isSilent);
    Run(0.6f);
    EXPECT_FALSE(talk->isSilent);
    // The set has to be added before the state asks for a clip from it. The clip then plays under
    // the joined name of set and clip, dance@dance01.
    mira->AddAnimSet(E_BUNDLE_TYPE::CharacterAnimation, 0, "dance");
    mira->ChangeState(New<CharacterStatePlayAnim>("dance", "dance01", /*playOnce=*/false));
    // With playOnce off, the clip must still be playing after 6 seconds.
    Run(6);
    EXPECT_TRUE(Plays(mira, "dance@dance01"));
}

TEST_F(GesturesTest, ALevelUpSparklesWhereTheCharacterStands) {
    mira->WarpTo({2, 3});
    mira->ChangeState(New<CharacterStateLevelUp>(0));
    RunFrames(2);
    // The ground position (2, 3) becomes x = 2 and z = 3 in the world, with y as the height.
    EXPECT_AT(Scene::Find("FX_EventScene")->WorldPosition(), Vec3{2, 0, 3});
    EXPECT_TRUE(RunUntilState(mira, IDLE));
}

TEST_F(GesturesTest, OneMarkOfEachKindFloatsAboveTheHead) {
    auto holder = mira->object->Add<CharacterWidgetHolder>();
    auto exclamation = holder->SpawnQuestCue(/*isQuestion=*/false), coin = holder->SpawnRewardCue(/*isCoin=*/true);
    // Asking for a mark that is already shown returns the existing one, so repeated calls don't
    // pile up objects.
    EXPECT_EQ(holder->SpawnQuestCue(/*isQuestion=*/false), exclamation);
    // The question mark takes the place of the exclamation mark, because both are quest cues. The
    // old pointer then tests as false.
    auto question = holder->SpawnQuestCue(/*isQuestion=*/true);
    EXPECT_FALSE(exclamation);
    // The operands are evaluated from left to right, so `coin` is tested after the other reward
    // cue has replaced it.
    EXPECT_TRUE(holder->SpawnActionCue() && holder->SpawnRewardCue(/*isCoin=*/false) && !coin);
    EXPECT_FALSE(holder->Show("Some Widget"));

    // Moving the bone and not the object shows that the marks follow the animated body.
    mira->RootBone()->position.x = 1;
    RunFrames(1);
    EXPECT_AT(question->WorldPosition(), Vec3{1, 2.1f, 0});
    // Disabling the holder hides its marks but keeps them. It takes DestroyAll() to remove them.
    holder->SetEnabled(false);
    EXPECT_FALSE(question->Active());
    holder->DestroyAll();
    RunFrames(1);
    EXPECT_FALSE(question);
}
}
