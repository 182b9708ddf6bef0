// What simulated players leave for a player at home. Each day, one neighbour leaves a letter and another one roses. A
// parcel comes every third day. Each neighbour also brings a gift, a day after their last one. Days on which the player
// was away are skipped, and nobody leaves an item while their last one of that kind is still there.
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/gacha.h"
#include "protocol/money.h"
#include "services/rules/calendar.h"
#include "services/rules/orders/goods.h"
#include "services/rules/people/friends.h"
#include "services/rules/people/left_things.h"
#include "services/rules/people/visits.h"

namespace Rules {
// The levels from which players can leave letters, parcels and roses themselves.
static constexpr int firstLevel = 5, parcelLevel = 11, roseLevel = 12;

// Each neighbour writes every third day, so ten letters last a month. They may have different numbers of letters.
static const std::vector<const char*> letters[] = {
    {// Rosa
        "Good morning! My carrots came up crooked again, but they taste straight. Come and try one. | "
        "早上好！我的胡萝卜又长歪了，不过味道很正。来尝尝吧。",
        "A fox sat on my porch all night. I think he likes the radio. | "
        "有只狐狸在我家门廊上坐了一整夜，我猜它喜欢听收音机。",
        "I've baked too much. Again. The door is open. | 我又烤多了。门开着，快来吧。",
        "Your town looks lovely from the train. Did you plant something new? | "
        "从火车上看，你的小镇真漂亮。你又种了什么新东西吗？",
        "If you see a straw hat fly by, it's mine. | 要是看见一顶草帽飞过去，那是我的。",
        "My hens have learned to open the gate. Please send them home if they call on you. | "
        "我家的母鸡学会开门了。要是它们来串门，麻烦你送它们回家。",
        "I planted onions where the tulips were. Now I have both, and no idea which is which. | "
        "我在种郁金香的地方又种了洋葱。现在两样都长出来了，我却分不清谁是谁。",
        "The radio says rain. The fox says sun. I trust the fox. | "
        "收音机说要下雨，狐狸说会出太阳。我相信狐狸。",
        "I walked past your fields this morning, and was late for my own. That's a compliment! | "
        "今早路过你的田地，看得入了迷，结果自己的活都耽误了。这可是夸你呢！",
        "There's a pie on my window sill. By tonight there won't be. You know the way. | "
        "我的窗台上有个派，到晚上就没了。你认得路的。"},
    {// Oskar
        "The mill wheel squeaks in C major now. Progress! | 磨坊的水轮现在能吱呀出C大调了，有进步！",
        "Found this spot by accident and liked it, so here is a letter. | "
        "碰巧走到这里，觉得很不错，就留封信给你。",
        "My kettle and I are waiting for company. | 我和我的水壶都在等客人来。",
        "Never argue with a goose. Ask me how I know. | 千万别跟鹅吵架。别问我怎么知道的。",
        "Thank you for being such a good neighbour. That is all. | 谢谢你一直是个好邻居。就这些。",
        "I've oiled the mill wheel. Now it's too quiet, and I can't sleep. | "
        "我给水轮上了油。现在太安静了，我反倒睡不着。",
        "I had nothing to say today, so I've written it down for you. | "
        "今天没什么可说的，所以写下来给你看。",
        "Somebody has counted my sacks of flour and left a note: one too many. Was it you? | "
        "有人数了我的面粉袋，还留了张字条，说多了一袋。是你吗？",
        "The goose and I have made peace. She keeps the path, and I keep the mill. | "
        "我跟那只鹅讲和了。小路归它，磨坊归我。",
        "If the wind turns, hold on to your washing. Mine is in your tree, I think. | "
        "要是风向变了，抓紧你晾的衣服。我的好像已经挂在你家树上了。"},
    {// Mei
        "The plums are ripe. I saved you the view, but the plums you'll have to fetch yourself. | "
        "李子熟了。风景我给你留着，李子得你自己来拿。",
        "I counted eleven butterflies on my way here. You have lucky land. | "
        "来的路上我数到十一只蝴蝶，你这儿是块福地。",
        "Rest a little today. The fields will wait for you. | 今天歇一歇吧，田地会等你的。",
        "I tried your recipe. The smoke has nearly cleared. | 我照你的食谱做了，烟都快散了。",
        "Tonight the stars will be bright over your pond. Look up! | 今晚你池塘上的星星会很亮，记得抬头看！",
        "A frog has moved into my watering can. We share it: the mornings are his. | "
        "一只青蛙搬进了我的洒水壶。我们轮流用，早上归它。",
        "Your garden smelled of summer when I passed. I took a deep breath home with me. | "
        "路过你的花园，闻到了夏天的味道。我深吸一口，带回家了。",
        "I've drawn your town from the hill. The trees came out well, the cows less so. | "
        "我在山坡上画了你的小镇。树画得不错，奶牛就差一点。",
        "It's a good day for doing one thing slowly. | "
        "今天适合慢慢做一件事。",
        "The first lantern of the evening is always yours. I can see it from my door. | "
        "傍晚最先亮起的总是你家的灯。我在门口就能看见。"},
};
static_assert(std::size(letters) == std::size(Neighbours));

// The notes in parcels. Each fits any goods.
static constexpr const char* notes[] = {
    "I had more than I could eat. | 太多了，我吃不完。",
    "For you. Or for your guests. | 给你，或者给你的客人。",
    "Fresh from this morning! | 今天早上的，新鲜着呢！",
    "Open it before the ants do. | 快打开吧，别让蚂蚁抢了先。",
    "I thought of you, and then of your supper. | 想起了你，又想起了你的晚饭。",
    "There was one basket too many on my cart. | 我的推车上多出来一篮。",
    "No need to send the string back. | 绳子就不用还我啦。",
};

static bool ExpectsNeighbours() { return MyLevel() >= firstLevel && TownId() == MyId() && !IsSimulated(MyId()); }

// Calls `leave` with a free position on the street, unless there is none, or the owner has blocked the giver.
template<class Leave> static void LeaveOnTheStreet(int64_t from, Leave leave) {
    if (HasBlocked(TownId(), from)) return;
    if (auto pos = FindFreePlaceOnStreet()) leave(LeftAt{MainTownRef, pos});
}

static bool AcceptsLetters() { return !(int(Me().ParentControlMode) & int(ParentControlMode::ProtectLetterPackage)); }

// Returns true if one of the things was left by the player `from`.
template<class Detail, class Thing>
static bool HasThingFrom(List<Ref<Thing>> things, int32_t Thing::* no, int64_t from) {
    return std::ranges::any_of(things, [&](auto& thing) {
        auto detail = FindStored<Detail>((*thing).*no);
        return detail && detail->SenderId == from;
    });
}

static void LeaveLetterOfTheDay(int64_t from, int64_t day) {
    if (!AcceptsLetters() || HasThingFrom<LetterDetail>(Town().LetterList, &Letter::LetterNo, from)) return;
    auto& words = letters[size_t(std::ranges::find(Neighbours, from) - std::begin(Neighbours))];
    auto text = Translated(words[size_t(day / std::ssize(Neighbours) % std::ssize(words))]);
    LeaveOnTheStreet(from, [&](LeftAt at) { LeaveLetter(from, at, text); });
}

static void LeaveParcelOfGoods(int64_t from, int64_t day) {
    if (MyLevel() < parcelLevel || !AcceptsLetters()) return;
    if (HasThingFrom<PackageDetail>(Town().PackageList, &Package::PackageNo, from)) return;
    auto dice = DiceOf(from, StartOfDay(day));
    auto goods = RandomGoodsFor(MyId(), &Blueprint::Stuff::BoardOrder, dice);
    if (!goods) return;
    const int count = 1 + int(dice() % unsigned(Constant(Blueprint::ConstantType::PackageItemCountMax)));
    auto text = Translated(PickOne(notes, dice));
    LeaveOnTheStreet(from, [&](LeftAt at) { LeaveParcel(from, at, goods->ID, count, text); });
}

static void LeaveRoseBuds(int64_t from) {
    constexpr int redBud = 7001, count = 2;
    if (MyLevel() < roseLevel || HasThingFrom<PosyDetail>(Town().PosyList, &Posy::PosyNo, from)) return;
    LeaveOnTheStreet(from, [&](LeftAt at) { LeaveRoses(from, at, LargestPosyFor(redBud, count), count); });
}

static void LeaveDailyPresents() {
    if (!ExpectsNeighbours()) return;
    auto& comeNextAt = StoredMoment("NeighboursComeNext");
    if (Now() < comeNextAt) return;
    const int64_t day = DayNo(), who = day % std::ssize(Neighbours);
    comeNextAt = StartOfDay(day + 1);
    ClearExpired<LetterDetail>(Town().LetterList, &Letter::LetterNo);
    ClearExpired<PackageDetail>(Town().PackageList, &Package::PackageNo);
    LeaveLetterOfTheDay(Neighbours[who], day);
    if (who == 0) LeaveParcelOfGoods(Neighbours[day / std::ssize(Neighbours) % std::ssize(Neighbours)], day);
    LeaveRoseBuds(Neighbours[(who + 1) % std::ssize(Neighbours)]);
}

static void LetNeighboursBringGifts() {
    if (!ExpectsNeighbours()) return;
    ClearExpired<FriendGiftDetail>(Town().FriendGiftList, &FriendGift::FriendGiftNo); // makes room on the street
    for (int64_t neighbour : Neighbours)
        if (!HasRecentGiftFrom(neighbour)) LeaveOnTheStreet(neighbour, [&](LeftAt at) { LeaveGift(neighbour, at); });
}

static void LetNeighboursComeBy() {
    LeaveDailyPresents();
    LetNeighboursBringGifts();
}

ON(Arrival) { LetNeighboursComeBy(); }
ON(Meanwhile) { LetNeighboursComeBy(); }

// Simulated visitors bring a gift, too.
ON(VisitorArrived) {
    constexpr double seconds = 25;
    RunLater(seconds, [] {
        if (!HasRecentGiftFrom(MyId())) LeaveOnTheStreet(MyId(), [](LeftAt at) { LeaveGift(MyId(), at); });
    });
}
}
