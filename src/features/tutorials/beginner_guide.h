#pragma once
#include "core/events/event_manager.h"
#include "engine/object/component.h"
#include "engine/object/date_time.h"

class ArrowWidget;

// Shows a new player what to do next, with an arrow. After a few seconds without an open screen, it points at a main
// quest that can be started or finished. After half a minute, it points at the first thing in the town that is waiting
// for the player, or otherwise at the current main quest. The arrow disappears when its target is no longer waiting. If
// there is news about the main quest, and the player has closed the quest panel, the panel opens again.
//   if (auto guide = BeginnerGuide::GetBeginnerGuide()) guide->OnClickFarm();
class BeginnerGuide final : public Component, public EventListener {
public:
    // The kinds of hints, in the order in which they are tried.
    NESTED_ENUM(E_BEGINNER_GUIDE, UNDEFINED, MAIN_QUEST_NEWS, BOARD_ORDER_COLLECT, BOARD_ORDER_SUPPLY, FACTORY_COLLECT,
        CROP_HAVEST, LIVESTOCK_COLLECT, CROP_SEED, LIVESTOCK_FEED, ACHIEVEMENT_STATUE, MAIN_QUEST_GOAL)

    static void SpawnBeginnerGuide(); // works only at home, up to BeginnerGuideLevel, and if no tutorial is due
    static void DestroyBeginnerGuide();
    static Ptr<BeginnerGuide> GetBeginnerGuide(); // null while there is none

    // Call these functions when the player does something. They hide the arrow and restart the waiting time. All but
    // OnClickTarget do so only if the arrow points at something of that kind.
    void OnClickTarget();
    void OnClickBoardOrder();
    void OnClickFarm();
    void OnClickRanch(int64_t ranchId);
    void OnClickAchievement();

    void Update() override;
    void OnDisable() override { HideArrow(); }
    bool OnMessage(Ref<EventBase> msg) override;

private:
    void ShowNextHint(DateTime now);
    bool IsStillPointing() const;
    bool PointsAtQuest() const;
    void ShowArrow();
    void HideArrow();

    DateTime lastTouch, nextSearch; // by the device's clock
    E_BEGINNER_GUIDE currentType = E_BEGINNER_GUIDE::UNDEFINED;
    Ptr<SceneObject> pointedAt;
    Ptr<ArrowWidget> arrowWidget;
};
