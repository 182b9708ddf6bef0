// The player's progress in the chain of tutorials, and what the tutorials give them.
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/quest.h"
#include "services/rules/player.h"

namespace Rules {
static Ref<Blueprint::Tutorial> LastTutorialUpTo(int level) { // null: there is none
    Ref<Blueprint::Tutorial> last;
    for (auto [id, row] : Table<Blueprint::Tutorial>())
        if (row->Activation && row->LevLimit <= level) last = row;
    return last;
}

static void PassTutorialsUpTo(int level) {
    if (auto last = LastTutorialUpTo(level)) Me().Tutorial = Make<Tutorial>(last->ID, TutorialState::Closed);
}

void FinishTutorials() { PassTutorialsUpTo(int(Table<Blueprint::UserLevel>().size())); }

// Returns true for the tutorial about boats, because a boat brings its rewards. The others give them at the start.
static bool HasRewardsAtEnd(const Blueprint::Tutorial& row) { return row.Name == "Boat"; }

RULE(TutorialSave) {
    using enum TutorialState;
    auto row = Need(Row<Blueprint::Tutorial>(req.TutorialRef), TutorialResult::BadTutorialRef);
    auto current = Me().Tutorial;
    if (req.State == Closed) {
        Need(current && current->TutorialRef == row->ID, TutorialResult::BadTutorialRef);
        Need(current->State != Closed, TutorialResult::BadTutorialState);
    } else {
        Need(req.State == Add, TutorialResult::BadTutorialState);
        Need(!current || current->TutorialRef < row->ID, TutorialResult::BadTutorialRefStep);
        Need(!current || current->State == Closed, TutorialResult::BadTutorialState);
        Need(row->LevLimit <= MyLevel(), TutorialResult::BadTutorialPhase);
    }
    if (HasRewardsAtEnd(*row) == (req.State == Closed)) GainRewards(*row);
    Me().Tutorial = Make<Tutorial>(row->ID, req.State);
}

ON(GrownPlayer) { FinishTutorials(); }

// The quest `lunch` gives a shelf, which the next quest needs. Players who closed `lunch` before it had this reward get
// the shelf here.
static void GiveMissingShelf() {
    constexpr int lunch = 20005;
    auto quest = Me().MainQuest;
    bool hasDelivered = quest && quest->MainQuestRef == lunch && quest->State == MainQuestState::Closed;
    bool isFurnishing = quest && quest->MainQuestRef == lunch + 1 && quest->State != MainQuestState::Closed;
    if (!hasDelivered && !isFurnishing) return;
    for (auto& shelf : Row<Blueprint::MainQuest>(lunch)->FurnitureReward) Gain(shelf, Stock::Furniture);
}

ON(Arrival) { // the town may have been saved before there were tutorials
    if (Me().Tutorial || MyLevel() == 1) return;
    PassTutorialsUpTo(MyLevel());
    GiveMissingShelf();
}
}
