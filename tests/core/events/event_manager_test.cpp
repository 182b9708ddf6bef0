/*
 * Exercises the queue and the listener list of EventManager. SendEvent only queues an event;
 * listeners hear it through OnMessage in a later Update or in Flush, and a Hearer records what
 * arrived. The fixture has its own manager, so listeners of one test are unknown to the next.
 */
#include "core/events/event_manager.h"
#include "core/events/scene_changed_event_args.h"
#include "game_test.h"

namespace {
// Records the type first and calls the action afterwards, so an event counts as heard even if the
// action throws.
struct Hearer final : Obj, EventListener {
    std::vector<int32_t> heard;
    Action<> then;
    bool OnMessage(Ref<EventBase> msg) override {
        heard.push_back(msg->MsgType());
        Call(then);
        return false;
    }
};

class EventManagerTest : public GameTest {
protected:
    EventManager events;
    void Send(E_WORLD_EVENT type) { events.SendEvent(New<WorldEvent>(type, std::vector<EventArgument>{})); }
};
}

TEST_F(EventManagerTest, DeliversEventsInTheSecondUpdateOrWhenFlushed) {
    auto hearer = New<Hearer>();
    events.AddEventListener(hearer.get());
    events.AddEventListener(hearer.get()); // has no effect
    Send(E_WORLD_EVENT::TOWN_CONFIGURED);
    events.Update();
    EXPECT_TRUE(hearer->heard.empty());
    events.Update();
    EXPECT_EQ(hearer->heard, std::vector<int32_t>{13});
    Send(E_WORLD_EVENT::SITE_OPEN_FINISH);
    events.Flush();
    EXPECT_EQ(hearer->heard, (std::vector<int32_t>{13, 23}));
}

TEST_F(EventManagerTest, AFailingOrDestroyedListenerDoesNotBlockOthers) {
    auto bad = New<Hearer>(), gone = New<Hearer>(), good = New<Hearer>();
    bad->then = [] { throw std::runtime_error("broken"); };
    for (auto& h : {bad, gone, good}) events.AddEventListener(h.get());
    // The copies in the loop's list are gone by now, so this drops the test's last reference while
    // the listener is still registered.
    gone = nullptr;
    Send(E_WORLD_EVENT::SCENE_CHANGED);
    events.Flush();
    EXPECT_EQ(good->heard.size(), 1u);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(EventManagerTest, AListenerThatIsRemovedDuringDeliveryDoesNotSkipTheNext) {
    auto leaving = New<Hearer>(), next = New<Hearer>();
    // Captures the bare pointer, since an action holding a Ref to its own hearer would keep that
    // hearer alive.
    leaving->then = [this, leaving = leaving.get()] {
        events.RemoveEventListener(leaving);
        events.Flush(); // a flush within a flush
    };
    for (auto& h : {leaving, next}) events.AddEventListener(h.get());
    // Two events are queued: the removed listener must miss the second, and its neighbour must
    // hear both exactly once despite the nested flush.
    Send(E_WORLD_EVENT::SCENE_CHANGED);
    Send(E_WORLD_EVENT::TOWN_CONFIGURED);
    events.Flush();
    EXPECT_EQ(leaving->heard.size(), 1u);
    EXPECT_EQ(next->heard.size(), 2u);
    EXPECT_EQ(events.GetListenerCount(), 1u);
}

TEST_F(EventManagerTest, ParametersAreReadByTypeAndObjectsByAnyOfTheirClasses) {
    auto town = New<OutdoorSceneChangedEventArgs>(WorldSceneData());
    WorldEvent event(E_WORLD_EVENT::SCENE_PREPARING, {int16_t(7), "tag", town});
    EXPECT_EQ(event.GetParam<int16_t>(0), 7);
    // Plain values need their exact type; an int16_t is not widened.
    EXPECT_THROW(event.GetParam<int32_t>(0), std::bad_any_cast);
    EXPECT_EQ(event.GetParam<std::string>(1), "tag");
    EXPECT_EQ(event.GetParam<Ref<SceneChangedEventArgs>>(2), town);
    // For objects a wrong class gives null instead of throwing, and so does index 5 with three
    // parameters.
    EXPECT_FALSE(event.GetParam<Ref<IndoorSceneChangedEventArgs>>(2));
    EXPECT_FALSE(event.GetParam<Ref<SceneChangedEventArgs>>(5));
}
