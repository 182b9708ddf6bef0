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

// Each neighbour's letters are a serial, and the last letter leads back to the first. Each neighbour writes every third
// day, so a serial lasts more than a month. The serials share some events, such as the flight of Rosa's hat, and whoever
// reads all three finds out more. So keep them equally long, and the letters about an event at nearly the same place.
static constexpr const char* serials[][12] = {
    {// Rosa
        "My hens have learned to open the gate. If they call on you, please send them home. | "
        "我家的母鸡学会开院门了。要是它们去你家串门，麻烦你送回来。",
        "A fox sat on my porch all night. The hens are all here, so I think he came for the radio. | "
        "有只狐狸在我家门廊上坐了一整夜。母鸡一只没少，看来它是来听收音机的。",
        "If you see a straw hat fly by, it's mine. It was last seen on its way to the mill. | "
        "要是看见一顶草帽飞过去，那是我的。最后一次见它，它正往磨坊那边飘。",
        "I planted onions where the tulips were. Now I have both, and no idea which is which. | "
        "我在种郁金香的地方又种了洋葱。现在两样都长出来了，我却分不清谁是谁。",
        "The radio says rain. The fox says sun. I trust the fox, and my washing is on the line. | "
        "收音机说要下雨，狐狸说会出太阳。我信狐狸，衣服都晾出去了。",
        "It rained on my washing. The fox won't look me in the eye. | "
        "下雨了，衣服全淋湿了。狐狸到现在都不敢看我。",
        "There was a sack of flour on my doorstep this morning. No note, just one long white feather. | "
        "今早门口多了一袋面粉。没留字条，只有一根长长的白羽毛。",
        "Still no hat. I looked for it by your fields, and forgot about my own. That's a compliment! | "
        "草帽还没找着。我一路找到你的田边，看得入了迷，自己的活都耽误了。这可是夸你呢！",
        "Nobody wants the flour back, so now it's nine pies. One is on the window sill, for whoever brought the sack. "
        "| "
        "那袋面粉一直没人认领，我就烤成了九个派。窗台上那个，留给送面粉的人。",
        "My biggest onion has opened. It's a red tulip. The soup will have to wait. | "
        "最大的那颗洋葱开花了，是朵红郁金香。洋葱汤只好改天再喝。",
        "My hat is back! It was on the doorstep, with an egg in it. None of my hens will own up to one that size. | "
        "草帽回来了！就放在门口，里面还有一个蛋。那么大的蛋，没有一只母鸡肯认。",
        "I've put a new bolt on the gate. The hens spent the whole afternoon studying it. | "
        "我给院门换了个新门闩。母鸡们围着它研究了一下午。"},
    {// Oskar
        "Never argue with a goose. Ask me how I know. | 千万别跟鹅吵架。别问我怎么知道的。",
        "The windmill squeaks. So far it knows only one note. | 磨坊的风车吱呀吱呀地响，目前只会一个音。",
        "The goose has closed the path to the mill. I wade through the brook now. My boots hardly mind any more. | "
        "鹅把去磨坊的小路封了，我只好蹚小溪过去。靴子都快习惯了。",
        "The windmill squeaks in C major now. Progress! | 风车现在能吱呀出C大调了，有进步！",
        "The goose is wearing a straw hat. I haven't dared to ask. | 鹅今天戴了顶草帽。我没敢问。",
        "I've oiled the windmill. Now it's too quiet, and I can't sleep. | "
        "我给风车上了油。现在太安静了，我反倒睡不着。",
        "A sack of flour is missing. The goose says nothing, but she is whiter than usual. | "
        "少了一袋面粉。鹅什么也没说，只是比平时更白了。",
        "Still no squeak, and no sleep. Last night I did the squeaking myself. The goose joined in. | "
        "风车不响，我还是睡不着。昨晚我只好自己学它吱呀，鹅也跟着唱了起来。",
        "The oil has worn off, and the windmill squeaks again. I slept like a sack of flour. | "
        "油干了，风车又吱呀起来。我睡得比一袋面粉还沉。",
        "The goose came home with half a pie, and left me a slice. I've put the kettle on for three. | "
        "鹅叼回来半个派，还给我留了一块。我烧了壶水，摆了三只茶杯，有你一只。",
        "The goose and I have made peace. She keeps the path, I keep the mill, and the hat goes back. | "
        "我跟鹅讲和了：小路归它，磨坊归我，草帽物归原主。",
        "The goose and I play draughts in the evenings now. Tonight she moved twice. I'm about to say something. | "
        "现在每天晚上我都跟鹅下棋。今晚它连走了两步，我得说它两句。"},
    {// Mei
        "A frog has moved into my watering can. We share it: the mornings are his. | "
        "一只青蛙搬进了我的洒水壶。我们轮流用，早上归它。",
        "My plums are still as small as peas. The frog already sits under the tree and looks up. | "
        "李子才豌豆那么大，青蛙就已经坐在树下，仰着头等了。",
        "I'm drawing your town from the hill. The trees are coming out well, the cows less so. | "
        "我在山坡上画你的小镇。树画得不错，奶牛还差点意思。",
        "I've drawn the cows again. Now they look like sofas. Comfortable ones. | "
        "奶牛我重画了一遍。现在像沙发，坐着很舒服的那种。",
        "From the hill I saw a lady in a straw hat, down by the mill. I waved. She hissed. | "
        "我从山坡上望见磨坊边有位戴草帽的女士。我朝她挥手，她伸长脖子，冲我嘶了一声。",
        "One plum has turned purple. The frog and I both saw it first. | "
        "有一颗李子变紫了。我和青蛙都说是自己先看见的。",
        "It's a good day for doing one thing slowly. I'm waiting for the frog to finish with the watering can. | "
        "今天适合慢慢做一件事。我在等青蛙用完洒水壶。",
        "The purple plum is gone. The frog hasn't opened his mouth since yesterday. | "
        "那颗紫李子不见了。青蛙从昨天起就没张过嘴。",
        "My drawing needed an evening sky. The first lights to come on are always yours, so I began with them. | "
        "我那幅画还缺个傍晚。每天最先亮灯的总是你那儿，我就从灯画起。",
        "The other plums ripened all at once, so I've made jam. The frog is sticky, and won't say why. | "
        "剩下的李子一下子全熟了，我熬成了果酱。青蛙浑身黏黏的，问它也不说。",
        "The drawing of your town is finished, and has a frame. Everybody admires the sofas. | "
        "你的小镇画好了，还装了画框。看过的人都夸沙发画得好。",
        "The frog has moved out. I've filled the watering can and left it by the door, in case he forgot something. | "
        "青蛙搬走了。我把洒水壶灌满放在门口，万一它落了东西呢。"},
};
static_assert(std::size(serials) == std::size(Neighbours));
static_assert(std::ranges::all_of(serials, [](auto& serial) { return serial[std::size(serial) - 1]; }), "too short");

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

std::string InReadersLanguage(const std::string& words) {
    auto isIt = [&](const char* line) { return MatchesEitherLanguage(line, words); };
    for (auto& serial : serials)
        if (auto line = std::ranges::find_if(serial, isIt); line != std::end(serial)) return Translated(*line);
    auto note = std::ranges::find_if(notes, isIt);
    return note == std::end(notes) ? words : Translated(*note);
}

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

// Returns the number of the record that counts how many of this neighbour's letters the player has read. It is a
// LetterPaperInfo, which otherwise counts the player's own sheets of paper.
static int64_t NumberOfCount(int64_t neighbour) { return MyId() + PersonNumber(neighbour); } // IDs are 10000 apart

// Leaves the first letter of the serial that the player hasn't read yet.
static void LeaveNextLetter(int64_t from) {
    if (!AcceptsLetters() || HasThingFrom<LetterDetail>(Town().LetterList, &Letter::LetterNo, from)) return;
    auto& serial = serials[std::ranges::find(Neighbours, from) - std::begin(Neighbours)];
    const int readCount = StoredOrNew<LetterPaperInfo>(NumberOfCount(from)).LetterPaperCount;
    auto text = Translated(serial[size_t(readCount) % std::size(serial)]);
    LeaveOnTheStreet(from, [&](LeftAt at) { LeaveLetter(from, at, text); });
}

ON(LetterOpened) {
    if (!IsSimulated(event.from)) return;
    // In towns from before there was a count, the first letter that is read may not be from the serial. It isn't counted.
    if (auto count = FindStored<LetterPaperInfo>(NumberOfCount(event.from))) ++count->LetterPaperCount;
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
    LeaveNextLetter(Neighbours[who]);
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
