// Fishing in the river and the sea, the keepnet and the guidebook.
#include "foundation/math/random.h"
#include "protocol/achievement.h"
#include "protocol/factory.h"
#include "protocol/fish.h"
#include "protocol/shop.h"
#include "services/rules/games/fishing.h"
#include "services/rules/player.h"

namespace Rules {
static constexpr int FishGrades = 3;

Ref<Blueprint::FishGrade> FishGradeOf(int fishRef, int grade) {
    return FindRow<Blueprint::FishGrade>([=](auto& row) { return row.FishID == fishRef && row.Grade == grade; });
}

bool TakeFromKeepnet(int fishRef, int grade, int size) {
    auto fish = Me().FishKeepnet;
    // All three values must match, so a request about an earlier fish can't remove the one that is
    // there now.
    if (!fish || fish->FishRef != fishRef || fish->FishGrade != grade || fish->FishSize != size) return false;
    Me().FishKeepnet = nullptr;
    Tell(Make<FishKeepnetChangeRemove>(fishRef));
    return true;
}

void AddToFishingGrade(int grams) {
    auto& skill = *Me().AvatarFishingGrade;
    // Looked up at each call, because the loop below changes the grade.
    auto goal = [&] { return Row<Blueprint::FishingGrade>(skill.Grade)->GoalValue; };
    skill.Size += grams;
    // With goals of 100 and 300, a size of 90 plus 30 grams gives 120, which becomes grade 2 with
    // 20. One big catch can pass several grades. The goal has to be subtracted before the grade
    // goes up, or the next grade's goal would be taken.
    while (skill.Size >= goal() && Row<Blueprint::FishingGrade>(skill.Grade + 1)) {
        skill.Size -= goal();
        ++skill.Grade;
    }
    // Matters only at the highest grade, where the loop stops although the goal has been reached.
    skill.Size = std::min(skill.Size, goal());
    Tell(Make<AvatarFishingChangeGrade>(skill.Grade, skill.Size));
}

// ---- what players begin with

ON(NewPlayer) {
    Me().AvatarFishingGrade = Make<AvatarFishingGrade>(/*Grade=*/1, /*Size=*/0, /*RewardGrade=*/1);
    MyTown().FishBook = Make<FishBook>();
}

ON(GrownPlayer) { // adds some floats of each kind and enters the common fish in the book
    constexpr int floatsOfEachKind = 3;
    for (auto [id, row] : Table<Blueprint::FishingFloat>())
        if (Row<Blueprint::Stuff>(id)->LevLimit <= MyLevel()) GainEvenIfFull(id, floatsOfEachKind);
    for (auto [id, fish] : Table<Blueprint::Fish>()) {
        if (fish->FishRarity > 1) continue;
        // Entered with the largest size of grade 1, so that later catches of this grade don't
        // count as records. As the book is no longer empty, fish can get away from these players
        // from the start.
        auto item = Add(MyTown().FishBook->FishBookItemList, Make<FishBookItem>(id, FishGradeOf(id, 1)->SizeMax));
        // Marked as collected, so these entries don't yield crystals for fish that were never
        // caught.
        item->IsRewarded(1) = true;
    }
}

// ---- catching fish

static size_t RandomByWeight(const std::vector<int>& weights) {
    // Returns an index into the weights, which needn't add up to 100 but must not all be 0.
    return std::discrete_distribution<size_t>(weights.begin(), weights.end())(Random::generator->bits);
}

static Ref<Blueprint::Fish> RandomFish(const Blueprint::FishingFloat& bait, Blueprint::FishHabitat habitat) {
    std::vector<Ref<Blueprint::Fish>> fishes;
    std::vector<int> weights;
    for (auto [id, fish] : Table<Blueprint::Fish>()) {
        std::array ratios{fish->FloatGrade1Ratio, fish->FloatGrade2Ratio, fish->FloatGrade3Ratio,
            fish->FloatGrade4Ratio, fish->FloatGrade5Ratio};
        // Grade 1 reads the first ratio. A grade outside 1 to 5 makes at() throw.
        int ratio = ratios.at(size_t(bait.Grade - 1));
        if (fish->Habitat != habitat || ratio <= 0) continue;
        fishes.push_back(fish);
        weights.push_back(ratio);
    }
    Need(!fishes.empty(), FishResult::BadFloatFishRatio);
    return fishes[RandomByWeight(weights)];
}

// Returns 0 if the fish gets away. That never happens before the player has caught their first fish.
static int RandomFishGrade(const Blueprint::FishingFloat& bait) {
    // Ratios of 50, 30 and 10 leave 10 for a fish that gets away. With an empty book that share is
    // 0, and the three grades are drawn from 90. If the ratios exceed 100, nothing gets away
    // either.
    int landed = bait.FishGrade1Ratio + bait.FishGrade2Ratio + bait.FishGrade3Ratio;
    int lost = MyTown().FishBook->FishBookItemList.empty() ? 0 : std::max(100 - landed, 0);
    // The lost share stands first, so the index drawn is the grade itself, and 0 means no fish.
    return int(RandomByWeight({lost, bait.FishGrade1Ratio, bait.FishGrade2Ratio, bait.FishGrade3Ratio}));
}

static void WriteIntoGuidebook(const FishKeepnet& fish) {
    auto items = MyTown().FishBook->FishBookItemList;
    auto known = Find(items, &FishBookItem::FishRef, fish.FishRef);
    auto item = known ? known : Add(items, Make<FishBookItem>(fish.FishRef));
    // Each grade has its own record, and a catch that only equals it changes nothing.
    if (fish.FishSize <= item->SizeOf(fish.FishGrade)) return;
    item->SizeOf(fish.FishGrade) = fish.FishSize;
    // A fish new to the book is sent as a whole entry, after its size has been written; a known
    // one only as the new size.
    if (known)
        Tell(Make<FishBookItemChangeNewSize>(fish.FishRef, fish.FishGrade, fish.FishSize));
    else
        Tell(Make<FishBookItemChangeAdd>(item));
}

RULE(Fishing) {
    using Feat = Blueprint::AchievementAction;
    NeedPermit(Blueprint::PermitActionType::Fishing);
    auto bait = Need(Row<Blueprint::FishingFloat>(req.FishingFloatRef), FishResult::BadFishingFloatRef);
    NeedLevel(Row<Blueprint::Stuff>(bait->ID)->LevLimit);
    // Checked before the float is spent, because the keepnet has room for one fish only. It must
    // be emptied before fishing again.
    Need(!Me().FishKeepnet, FishResult::OverflowKeepnet);
    Need(OwnedCount(Stock::Stuff, bait->ID) > 0, FishResult::UnderflowFishingFloat);
    Spend(bait->ID, 1);
    auto kind = RandomFish(*bait, req.Habitat);
    int grade = RandomFishGrade(*bait);
    // The float is gone all the same, but without a catch there is no entry, no progress and no
    // deed.
    if (grade == 0) return;

    auto sizes = Need(FishGradeOf(kind->ID, grade), FishResult::BadFishGradeRef);
    int size = Random::Range(sizes->SizeMin, sizes->SizeMax + 1);
    auto fish = Me().FishKeepnet = Make<FishKeepnet>(kind->ID, size, grade);
    Tell(From<FishKeepnetChangeAdd>(fish));
    WriteIntoGuidebook(*fish);
    // The ratio is a percentage, rounded down: a size of 250 at a ratio of 40 adds 100 grams.
    AddToFishingGrade(size * Constant(Blueprint::ConstantType::FishingGradeSizeRatio) / 100);
    AnnounceDeed(Blueprint::MainQuestActionType::Fishing, kind->ID);
    AnnounceDeed(req.Habitat == Blueprint::FishHabitat::Sea ? Feat::FishingSea : Feat::FishingRiver, kind->ID);
}

RULE(FishFillet) {
    // The fish is taken out before its reward is given, so the same catch can't be used twice.
    Need(TakeFromKeepnet(req.FishRef, req.Grade, req.FishSize), FishResult::NoFishInKeepnet);
    Gain(Need(FishGradeOf(req.FishRef, req.Grade), FishResult::BadFishGradeRef)->StuffReward);
    AnnounceDeed(Blueprint::AchievementAction::FishFillet, req.FishRef);
}

RULE(FishBookItemRewardCollect) {
    auto items = MyTown().FishBook->FishBookItemList;
    auto item = Need(Find(items, &FishBookItem::FishRef, req.ItemRef), FishBookResult::BadFishBookItemRef);
    // The range has to be checked before SizeOf() is called with the client's grade. A size of 0
    // means that no fish of this grade is in the book.
    Need(req.Grade >= 1 && req.Grade <= FishGrades && item->SizeOf(req.Grade) > 0, FishBookResult::BadGrade);
    // Tests and marks in one step, so a repeated request is refused.
    Need(!std::exchange(item->IsRewarded(req.Grade), true), FishBookResult::AlreadyRewarded);
    Earn(Crystal, Need(FishGradeOf(req.ItemRef, req.Grade), FishBookResult::BadFishGradeRef)->CrystalReward);
    Tell(Make<FishBookItemChangeCollectReward>(req.ItemRef, req.Grade));
}

// In each grade, every full RewardValue of weight earns a ticket. Collects all tickets earned since the last time.
RULE(FishingGradeRewardCollect) {
    auto& skill = *Me().AvatarFishingGrade;
    int earned = 0;
    // Goes from the grade of the last collection to the current one. Grades already passed count
    // with their full goal.
    for (; skill.RewardGrade <= skill.Grade; ++skill.RewardGrade) {
        auto row = Row<Blueprint::FishingGrade>(skill.RewardGrade);
        int reached = skill.RewardGrade == skill.Grade ? skill.Size : row->GoalValue;
        // Say a ticket takes 100, grade 1 has a goal of 250, and 120 was collected up to. In grade
        // 2 with a size of 130, grade 1 gives 2 - 1 = 1 ticket and grade 2 gives 1 - 0 = 1. The
        // old size applies only to the first grade visited, so it is set to 0 there. The 50 left
        // over in grade 1 doesn't carry over.
        int tickets = reached / row->RewardValue - std::exchange(skill.RewardSize, 0) / row->RewardValue;
        if (tickets > 0) Gain(Stock::Ticket, row->TicketRef, tickets);
        earned += tickets;
    }
    Need(earned > 0, FishingGradeResult::BadReward);
    // The loop ends one past the current grade, so this goes back to it. The next collection
    // counts from the size noted here.
    skill.RewardGrade = skill.Grade;
    skill.RewardSize = skill.Size;
    Tell(Make<AvatarFishingChangeRewardGrade>(skill.RewardGrade, skill.RewardSize));
}
}
