// The lessons, as a new player meets them, and as others do who have nothing to learn or nothing to work with.
#include "features/quests/quest_manager.h"
#include "features/tutorials/cutscene_manager.h"
#include "foundation/text/format.h"
#include "play/play_test.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/storage.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"

namespace {
class TutorialsPlay : public PlayTest {
protected:
    void FollowLessons() {
        while (FollowLesson()) {}
        WaitUntilCalm();
        while (State() == UIState::Dialog)
            Choose("Dialog Widget/Frame"); // the last lesson leads to somebody with a quest
        LeaveScreens();
    }
    static Texts Possessions() {
        auto& data = Data();
        return {Format("{0} plots", data.Farms.size()), Format("{0} pastures", data.Ranches.size()),
            Format("{0} animals", data.Livestocks.size()), Format("{0} factories", data.Factories.size())};
    }
    static int PlaceInChain() { return Mine().Tutorial ? Mine().Tutorial->TutorialRef : 0; }
};
const Texts afterFirstLessons{"9 plots", "1 pastures", "3 animals", "2 factories"};
}

TEST_F(TutorialsPlay, ANewPlayerIsLedFromTheTrainToHisFirstQuest) {
    StartAsNewcomer();
    FollowLessons();
    EXPECT_EQ(Mine().Level, 3);
    EXPECT_EQ(Mine().Nickname.Get(), "Robin");
    EXPECT_EQ(Possessions(), afterFirstLessons);
    EXPECT_TRUE(QuestManager::Instance().MainQuestData->IsOpened());
}

// LESSON_CUTS=1 ./test TutorialsPlay: after each of his steps.
TEST_F(TutorialsPlay, WhoIsCutOffGoesOnWhereHeWas) {
    const int stepsBetween = Setting("LESSON_CUTS", 6);
    StartAsNewcomer();
    int lesson = 0, steps = 0, patience = stepsBetween; // which grows, so that each lesson ends
    while (FollowLesson()) {
        if (std::exchange(lesson, PlaceInChain()) != PlaceInChain()) patience = stepsBetween;
        if (++steps < patience) continue;
        steps = 0;
        if (++patience % 2) {
            StartAgain(/*killed=*/true);
        } else {
            service->LoseConnections();
            Play(1);
        }
        ComeBack();
    }
    FollowLessons();
    EXPECT_EQ(PlaceInChain(), 3999);
    EXPECT_EQ(Possessions(), afterFirstLessons);
}

TEST_F(TutorialsPlay, WhoHasItAllIsOnlyGreeted) {
    constexpr int buyBakery = 3022; // TODO from the arrival on: the pupil can't yet move a plot to where it fits
    StartGrown([] { Rules::Me().Tutorial = Rules::Make<Orvo::Tutorial>(buyBakery, Orvo::TutorialState::Add); });
    auto before = Possessions();
    int coins = Mine().Money->Coin();
    FollowLessons();
    EXPECT_EQ(Possessions(), before);
    EXPECT_GE(Mine().Money->Coin(), coins);
}

TEST_F(TutorialsPlay, NobodyIsHeldWhoLacksWhatALessonTakes) {
    StartAsNewcomer([] {
        Rules::Pay(Rules::Coin, Rules::Me().AvatarMoney->Coin);
        Rules::Me().Silo->SiloItemList.clear();
        Rules::Me().Silo->SiloCapacity = 0;
    });
    FollowLessons();
    EXPECT_EQ(Mine().Level, 1);
}
