// The halls of fame. Each is created when somebody first enters it in a week, and is stored as the FameHall of its
// grade.
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/outfit.h"
#include "services/rules/people/chat_lines.h"
#include "services/rules/people/rankings.h"
#include "services/rules/people/refused_words.h"
#include "services/rules/player.h"

namespace Rules {
// Each saying holds both languages. It is stored whole in the hall and translated for each reader
// by CommentsIn, because players with different languages share one hall.
static constexpr const char* sayings[] = {
    "Well deserved! | 实至名归！",
    "You helped me with my bees. Thank you! | 谢谢你帮我照顾蜜蜂！",
    "Hats off! | 向你致敬！",
    "One day I will stand here, too. | 总有一天我也会站在这里。",
    "Three cheers! | 为你喝彩！",
    "Who waters all those fields? | 那么多田地都是谁浇的水？",
    "My corn says hello. | 我的玉米向你问好。",
    "What a crown! | 好漂亮的王冠！",
    "Come to tea some day. | 改天来喝茶吧。",
    "I knew you when you had one cow. | 你只有一头奶牛时我就认识你了。",
    "So many good deeds! | 做了这么多好事！",
    "Teach me! | 教教我吧！",
    "The town is proud of you. | 全镇都为你骄傲。",
    "Long live the helpers! | 热心人万岁！",
    "Is that a new hat? | 那是新帽子吗？",
    "See you next week. | 下周见。",
    "I brought flowers. | 我带了花来。",
    "Bravo! | 太棒了！",
    "You make it look easy. | 看你做，好像一点都不难。",
    "My hen is a fan of yours. | 我的母鸡是你的粉丝。",
    "Greetings from the pond! | 从池塘边向你问好！",
    "You lent me a hand. I won't forget it. | 你帮过我，我不会忘记。",
    "Shine on! | 继续闪耀！",
    "What would we do without you? | 没有你我们可怎么办？",
};

// ---- the players shown in a hall

static int FameRefOfPlayer(int64_t player) { return PreviewOf(player)->FameRef; }

// Gathers the simulated players from their own list and the real ones from the stored bags. The
// test in the second loop keeps a simulated player who also has a bag from being listed twice.
static std::vector<int64_t> BestOfGrade(int fameRef) {
    std::vector<int64_t> players;
    for (auto& person : SimulatedPlayers()) players.push_back(person.id);
    for (int64_t id : StoredNumbers<AvatarBag>())
        if (!IsSimulated(id) && id != NpcTownId) players.push_back(id);
    std::erase_if(players, [=](int64_t id) { return FameRefOfPlayer(id) != fameRef; });
    // The negated points put the highest first, and equal points go to the lower ID, so the order
    // is always definite. Player 9 with 500 points, then 4 and 7 with 300 each, are ranked 9, 4,
    // 7.
    std::ranges::sort(
        players, [](int64_t a, int64_t b) { return std::pair(-FamePointsOf(a), a) < std::pair(-FamePointsOf(b), b); });
    constexpr size_t places = 3;
    if (players.size() > places) players.resize(places);
    return players;
}

// Replaces the records and the comments together, so comments about last week's winners don't stay
// below the new ones. The ranks and points are fixed here; points gained later in the week don't
// change the hall.
static void FillHall(FameHall& hall, int fameRef) {
    constexpr int firstComments = 6;
    hall.TurnId = WeekNo();
    hall.FameRef = fameRef;
    hall.RecordList.clear();
    for (int rank = 1; int64_t player : BestOfGrade(fameRef)) {
        auto look = PreviewOf(player);
        auto record = Make<FameHallRecord>(
            rank++, FamePointsOf(player), player, look->Nickname, look->LevelPoint, look->Gender, look->Outfit);
        record->FameHead = look->Head;
        Add(hall.RecordList, record);
    }
    hall.Comment = Make<FameHallComment>();
    // The seed is made of the grade and the start of the week, so the halls of different grades
    // don't share their dice. The same writer or saying may be picked more than once.
    auto dice = DiceOf(fameRef, StartOfWeek(WeekNo()));
    for (int i = 0; i < firstComments; ++i)
        Add(hall.Comment->CommentList,
            Make<FameHallCommentItem>(PickOne(SimulatedPlayers(), dice).id, ChatLines::PickLine(sayings, dice)));
}

// Hall 1 is for the highest grade.
static FameHall& HallOf(int hallNo) {
    int grades = int(Table<Blueprint::Fame>().size());
    Need(hallNo >= 1 && hallNo <= std::min(grades, Constant(Blueprint::ConstantType::FameHallNoMax)),
        FameHallResult::BadHallNo);
    // With 10 grades, hall 1 is grade 10 and hall 3 is grade 8. This relies on the grades being
    // numbered from 1 without gaps.
    int fameRef = grades + 1 - hallNo;
    auto& hall = StoredOrNew<FameHall>(fameRef);
    // The first request of a new week refills the hall in place. All three rules below get their
    // hall through this function, so none of them works on an outdated one.
    if (hall.TurnId != WeekNo()) FillHall(hall, fameRef);
    return hall;
}

// ---- comments

static Ref<FameHallComment> CommentsIn(const FameHall& hall) { // in the language of MyId()
    // Builds new items instead of changing the stored ones, which must keep both languages for
    // other readers. What a real player wrote is passed on as typed, even if it looks like a text
    // in two languages.
    auto comments = Make<FameHallComment>();
    comments->ExpireAt = Now() + Seconds(Constant(Blueprint::ConstantType::FameHallCommentCacheTimeSec));
    for (auto& item : hall.Comment->CommentList)
        Add(comments->CommentList, Make<FameHallCommentItem>(item->WriterId,
                                       IsSimulated(item->WriterId) ? Translated(item->Text) : item->Text));
    return comments;
}

// Answers with a separate FameHall, because the comments and the expiry are made for this reader
// and mustn't end up in the stored hall. It expires when the next week starts, since HallOf will
// fill the hall anew then.
RULE(FameHallRecord) {
    auto& hall = HallOf(req.HallNo);
    ack.Hall = Make<FameHall>(hall.TurnId, hall.FameRef);
    ack.Hall->RecordList = hall.RecordList;
    ack.Hall->Comment = CommentsIn(hall);
    ack.Hall->ExpireAt = StartOfWeek(WeekNo() + 1);
}

RULE(FameHallComment) {
    auto& hall = HallOf(req.HallNo);
    // The client names the week that it is showing. If a new week has begun since, HallOf has
    // already refilled the hall, and the request is refused rather than answered with comments on
    // other winners.
    Need(hall.TurnId == req.TurnId, FameHallResult::BadTurnId);
    ack.Comment = CommentsIn(hall);
}

// Every check comes before the first change, so a refused comment neither starts the pause nor
// pushes out an older one.
RULE(FameHallCommentAdd) {
    auto& hall = HallOf(req.HallNo);
    auto& pauseEndsAt = StoredMoment("FameHallPauseEnds");
    int length = CountTextCharacters(req.Text);
    Need(hall.TurnId == req.TurnId, FameHallResult::BadTurnId);
    Need(length > 0 && length <= Constant(Blueprint::ConstantType::FameHallCommentTextLengthMax),
        FameHallResult::BadUnicodeLength);
    Need(IsDecent(req.Text), FameHallResult::BadCommentText);
    Need(pauseEndsAt <= Now(), FameHallResult::BadCommentAddCoolTime);
    pauseEndsAt = JustNow() + Seconds(Constant(Blueprint::ConstantType::FameHallCommentAddCoolTimeSec));
    auto comments = hall.Comment->CommentList;
    Add(comments, Make<FameHallCommentItem>(MyId(), req.Text));
    // One comment is added and at most one removed, so the list stays at its limit. New ones go to
    // the end, which makes comments[0] the oldest; the simulated comments from the start of the
    // week are the first to go.
    if (int(comments.size()) > Constant(Blueprint::ConstantType::FameHallCommentMax)) Remove(comments, comments[0]);
}
}
