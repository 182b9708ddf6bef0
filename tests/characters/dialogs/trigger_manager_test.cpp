// Events that scripts can wait for, and what else reacts to the player's position.
#include "characters/attachments/lantern.h"
#include "characters/dialogs/perception_manager.h"
#include "characters/meadow.h"
#include "characters/people_test.h"
#include "characters/states/character_state_gestures.h"
#include "engine/animation/clip_player.h"
#include "world/effects/cue_bird_nest.h"

namespace {
// The trigger manager is reached through Instance(), so what a test stores or registers there
// isn't tied to the life of this fixture.
struct TriggersTest : PeopleTest {
    TriggerManager& triggers = TriggerManager::Instance();

    // Returns how the event is stored for normal dialogs, for system dialogs and for agents.
    template<class Type> std::vector<EventBits> FiledFor(Type type) {
        // Start() has to drop what earlier calls stored. The first test files several events in a
        // row and expects the bits of the latest one alone.
        triggers.Start();
        // The enum type picks the message class at compile time: E_WORLD_EVENT makes a WorldEvent,
        // another type a WidgetEvent. The event carries no arguments.
        triggers.OnMessage(New<std::conditional_t<std::is_same_v<Type, E_WORLD_EVENT>, WorldEvent, WidgetEvent>>(
            type, std::vector<EventArgument>()));
        return {triggers.DialogEvents.Bits(), triggers.DialogSysEvents.Bits(), triggers.AgentEvents.Bits()};
    }
    // Enters the avatar in data.Avatars under its id and gives it a character. The caller gets
    // that same character, so it can move or change it later.
    Ptr<CharacterBase> NewVisitor(int64_t id, Vec2 place) {
        auto visitor = data.Avatars[id] = New<AvatarData>(id);
        return visitor->Character = NewCharacter(place);
    }
};

TEST_F(TriggersTest, EachEventIsStoredForTheDialogsAndAgentsThatCanUseIt) {
    using enum EventBits;
    using enum E_WORLD_EVENT;
    using Filed = std::vector<EventBits>;
    // Parentheses select the constructor with a count, so this is PlayerAction three times. The
    // braces further down list one value per store instead.
    EXPECT_EQ(FiledFor(PLAYER_LEVEL_UP), Filed(3, PlayerAction));
    EXPECT_EQ(FiledFor(CHARACTER_SPEAK), Filed(3, CharacterAction));
    EXPECT_EQ(FiledFor(UI_STATE_BEAUTYSHOP_LEAVE), Filed(3, UIAction));
    EXPECT_EQ(FiledFor(SCENE_CHANGED), Filed(3, WorldAction));
    EXPECT_EQ(FiledFor(SCENE_BEFORE_CHANGING), Filed(3, None));
    // The outer parentheses keep the macro from splitting its arguments at the commas inside the
    // braces.
    EXPECT_EQ(FiledFor(CHARACTER_PLAYER_OUT_OF_RANGE), (Filed{PlayerOutOfRange, None, None}));
    EXPECT_EQ(FiledFor(E_WIDGET_EVENT::TARGET_ACTION_BUTTON_CLICKED), (Filed{UIAction, UIAction, None}));
    EXPECT_EQ(FiledFor(PLAYER_APPROACH_TARGET), (Filed{PlayerApproached, None, None}));
    // Nothing else changes between the two checks of PLAYER_APPROACH_TARGET, so it is the phone
    // state that keeps the event out of every store.
    player->ChangeState(New<CharacterStatePhoneAnswer>());
    EXPECT_EQ(FiledFor(PLAYER_APPROACH_TARGET), Filed(3, None));
}

TEST_F(TriggersTest, APollerThatRemovesItselfDoesNotSkipTheNextOne) {
    Texts heard;
    // `first` is captured by reference because it gets its value when AddEventPoller returns,
    // before a message can run the poller.
    int64_t first = triggers.AddEventPoller([&](auto) {
        heard.push_back("first");
        triggers.RemoveEventPoller(first);
    });
    int64_t second = triggers.AddEventPoller([&](auto) { heard.push_back("second"); });
    // This message reaches both pollers, and the first removes itself while the message is still
    // being handed out. The next message reaches the second alone, which gives first, second,
    // second.
    FiledFor(E_WORLD_EVENT::GAME_MODE_CHANGED);
    FiledFor(E_WIDGET_EVENT::NPC_DIALOG_NEXT);
    EXPECT_EQ(heard, (Texts{"first", "second", "second"}));
    // The poller refers to the local `heard`, so it must not stay registered after this test.
    triggers.RemoveEventPoller(second);
}

TEST_F(TriggersTest, EveryThirdCheckReportsCharactersNearThePlayer) {
    // Of the three visitors, this one alone should be reported. The second stands at 5 along x,
    // and the third isn't outdoors, though it is the closest to the origin.
    auto near = NewVisitor(71, {3, 3});
    NewVisitor(72, {5, 0});
    NewVisitor(73, {1, -1})->isOutdoor = false;
    Run(1.1f);
    PerceptionManager::Instance().Update();
    ASSERT_EQ(PerceptionManager::Instance().PeripheralCharacters(), std::vector{near});
    player->onRiding = true;
    // The character is now far away, so a size of 1 shows that the list keeps its earlier content
    // during the ride and is neither cleared nor refreshed.
    near->WarpTo({9, 9});
    Run(1.1f);
    PerceptionManager::Instance().Update();
    ASSERT_EQ(PerceptionManager::Instance().PeripheralCharacters().size(), 1u) << "a riding player doesn't look around";
    player->onRiding = false;
    near->WarpTo({3, 3});

    triggers.Start();
    // This is a reference to the stored list, so the sizes below are cumulative: a repeated 1
    // means that nothing was added.
    auto& told = triggers.DialogEvents.GetEvents(EventBits::PlayerInRange);
    auto collectAfter = [&](float seconds, float step) {
        RunFrames(1, seconds);
        player->currentPosition.x += step;
        triggers.CollectPeripheralEvents();
        return told.size();
    };
    EXPECT_EQ(collectAfter(0.2f, 0.01f), 0u);
    EXPECT_EQ(collectAfter(0.1f, 0.01f), 1u);
    EXPECT_EQ(told[0]->GetParam<Ptr<CharacterBase>>(0), near);
    EXPECT_EQ(told[0]->GetParam<float>(1), 5);
    EXPECT_EQ(collectAfter(0.3f, 0.01f), 1u);
    EXPECT_EQ(collectAfter(0.3f, 0.01f), 1u);
    EXPECT_EQ(collectAfter(10, 0), 1u) << "the player is standing still";
    EXPECT_EQ(collectAfter(6, 0), 2u);
}

TEST_F(TriggersTest, ABirdStartlesOnceWhenThePlayerStepsInFrontOfIt) {
    auto nest = SceneObject::Create("Nest")->Add<CueBirdNest>();
    nest->object->position = {0, 2, 1}; // the player is behind it
    nest->AppearBird(nest->object);
    auto startsWithin = [&](float seconds) {
        bool started = false;
        // A hit is kept with |= because the clip may have ended before the period is over. For 11
        // seconds the loop looks about 110 times.
        for (float time = 0; time < seconds; time += 0.1f, RunFrames(1))
            started |= nest->object->GetInChildren<ClipPlayer>()->IsPlaying("alarm01");
        return started;
    };
    EXPECT_FALSE(startsWithin(11));
    player->WarpTo({0, 3});
    EXPECT_TRUE(startsWithin(8));
    // The player hasn't moved since the last check, so standing in front of the bird isn't enough
    // for a second alarm.
    EXPECT_FALSE(startsWithin(11));
}

TEST_F(TriggersTest, TheLanternAppearsAtNightAndTrailsThePlayer) {
    auto lantern = Instantiate(LoadTemplate("FX_Flash_LanternA01"))->Get<Lantern>();
    // The distance between the lantern and its place beside the player. The offset is in the
    // player's space, so that place turns with the player.
    auto behind = [&] { return Length(lantern->object->WorldPosition() - player->object->ToWorld(lantern->offset)); };
    RunFrames(1);
    player->WarpTo({4, -1});
    Run(0.2f);
    EXPECT_TRUE(behind() > 1 && behind() < 3.5f) << behind();
    Run(2);
    EXPECT_LT(behind(), 0.02f);

    lantern->ApplyLuminance(1, 0);
    EXPECT_FALSE(lantern->object->Active());
    player->WarpTo({-4, -1});
    // No frame runs between the warp over 8 units and the check, so the lantern has to be in its
    // place at once instead of gliding there.
    lantern->ApplyLuminance(0, 0.01f);
    EXPECT_TRUE(lantern->object->Active() && behind() < 0.02f);
}
}
