#include "services/rules/people/cast.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "services/rules/people/friends.h"
#include "services/rules/player.h"

namespace Rules {
static constexpr Person cast[] = {
    {10001, "Rosa", "Rose Cottage", "Mind the carrots! | 小心胡萝卜！", 3, 8, 130, 0},
    {20001, "Oskar", "Millbrook", "The kettle is always on. | 水壶一直热着呢。", 4, 16, 450, 2},
    {30001, "Mei", "Plum Valley", "Stay as long as you like. | 想待多久就待多久。", 7, 25, 900, 1},

    {40001, "Lina", "Tiny Acre", "Just moved in. Where is the pond? | 刚搬来，池塘在哪儿呀？", 1, 3, 15, 0},
    {50001, "Jonas", "Windy Corner", "Hold on to your hat. | 抓紧你的帽子。", 2, 5, 35, 0},
    {60001, "Pippa", "Pippin Hill", "Apples for everybody! | 苹果人人有份！", 5, 9, 110, 0},
    {70001, "Hugo", "Upper Marsh", "Wellingtons are by the gate. | 雨靴在门边。", 6, 12, 60, 0},
    {80001, "Yuki", "Lantern Lane", "Come when the lamps are lit. | 等灯亮了再来吧。", 7, 14, 240, 0},
    {90001, "Greta", "Trout Bend", "Shh. They are biting. | 嘘，鱼正咬钩呢。", 3, 18, 1900, 4},
    {100001, "Barnaby", "Old Oak Farm", "No hurry here. | 在这儿不用急。", 2, 17, 80, 4},
    {110001, "Emil", "Tin Roof Yard", "If it squeaks, I can mend it. | 吱吱响的东西，我都能修。", 8, 16, 290, 2},
    {120001, "Carmen", "Orange Grove", "Siesta until three! | 午睡到三点！", 5, 21, 520, 5},
    {130001, "Bao", "Bamboo Bank", "The dumplings are nearly done. | 饺子快出锅了。", 6, 16, 20, 0},
    {140001, "Sunniva", "Fjordview", "Snow or shine, the door is open. | 不管下雪还是天晴，门都开着。", 1, 22, 760, 6},
    {150001, "Ravi", "Mango Mile", "Ask me about my bees. | 来问问我的蜜蜂吧。", 4, 26, 1600, 5},
    {160001, "Odette", "Swan Meadow", "Quiet, please: cygnets. | 请小声，有小天鹅。", 7, 23, 330, 0},
    {170001, "Kofi", "Drum Hill", "You will hear me before you see me. | 没见着我，先听见我。", 6, 18, 480, 6},
    {180001, "Linh", "Lotus Ponds", "Mind the frogs on the path. | 小心路上的青蛙。", 3, 27, 1100, 1},
    {190001, "Magnus", "Northgate", "I trade nails for jokes. | 我用钉子换笑话。", 2, 19, 180, 2},
    {200001, "Tamsin", "Gull Cove", "Smells of salt and scones. | 海盐味，还有司康饼香。", 5, 25, 850, 0},
    {210001, "Diego", "Red Wagon", "Three pigs, all called Pancho. | 三头猪，都叫潘乔。", 8, 19, 90, 5},
    {220001, "Ines", "Tile Court", "Everything here is blue. You will see. | 这儿全是蓝色的，来看吧。", 1, 24, 620, 5},
    {230001, "Kenji", "Maple Steps", "Please water the moss. | 请给苔藓浇点水。", 4, 24, 1750, 1},
    {240001, "Freya", "Thistledown", "The goat is friendly. Mostly. | 山羊很友好，大多数时候。", 3, 23, 250, 4},
    {250001, "Anton", "Samovar Square", "Sit, eat, then we talk. | 先坐下吃，再聊天。", 2, 20, 370, 6},
    {260001, "Noor", "Fig Garden", "There is shade for two. | 树荫够两个人坐。", 7, 17, 70, 6},
    {270001, "Wilma", "Quilted Fields", "I count sheep for a living. | 我靠数羊过日子。", 5, 21, 950, 2},
    {280001, "Teodor", "Bell Tower", "Noon is loud. | 正午会很响。", 6, 20, 650, 4},
    {290001, "Xiaolu", "Morning Dew", "Up before the rooster. | 比公鸡起得还早。", 7, 22, 210, 1},
    {300001, "Clement", "Vine Terraces", "It needs another year. | 还得再放一年。", 8, 29, 1300, 3},
    {310001, "Beatrix", "Inkwell Park", "Rabbits welcome. | 欢迎兔子。", 1, 28, 2100, 3},
    {320001, "Ivo", "Kite Field", "Look up! | 抬头看！", 4, 26, 1550, 3},
    {330001, "Agnes", "Grand Orchard", "I planted the first tree here. | 这里的第一棵树是我种的。", 5, 30, 2800, 3},
};

std::span<const Person> Cast() { return cast; }

const Person* PersonOf(int64_t id) {
    auto person = std::ranges::find(cast, id, &Person::id);
    return person == std::end(cast) ? nullptr : &*person;
}

Ref<AvatarBaseInfo> InfoOf(int64_t player) {
    if (auto bag = Kept<AvatarBag>(player)) return Make<AvatarBaseInfo>(player, bag->Head, bag->Nickname);
    auto person = PersonOf(player);
    if (!person) throw std::logic_error("there is no player " + std::to_string(player));
    return Make<AvatarBaseInfo>(player, HeadOf(*person), person->name);
}

Ref<AvatarPreview> PreviewOf(int64_t player) {
    auto bag = Kept<AvatarBag>(player);
    auto person = PersonOf(player);
    if (!bag && !person) return nullptr;
    auto preview = bag ? Make<AvatarPreview>(bag->AvatarLevel->Level, bag->Nickname, bag->Gender, bag->Outfit)
                       : Make<AvatarPreview>(person->level, person->name,
                             Row<Blueprint::PcPreset>(person->look)->Gender, OutfitOf(*person));
    preview->Greeting = GreetingOf(player);
    preview->TownId = player;
    preview->ShardName = ShardName;
    preview->GameFriendCount = int16_t(AcquaintancesOf(player).friends);
    preview->FollowerCount = int16_t(AcquaintancesOf(player).followers);
    if (player != MyId()) preview->Relation = RelationTo(player);
    preview->FameRef = bag ? bag->AvatarFame->FameRef : FameRefOf(person->fame);
    preview->Head = bag ? bag->Head : HeadOf(*person);
    preview->PenaltyPoint = bag ? bag->PenaltyPoint : 0;
    return preview;
}

// Numbered by the hair and the colours that it shows: art/outfits.py.
Ref<AvatarHead> HeadOf(const Person& person) {
    auto outfit = OutfitOf(person);
    return Make<AvatarHead>(100 * outfit->HairRef + 10 * outfit->SkinColorRef + outfit->HairColorRef);
}

std::string GreetingOf(int64_t player) {
    auto person = PersonOf(player);
    return person ? Translated(person->greeting) : Kept<AvatarBag>(player)->Greeting;
}

// ---- looks

// One of the pieces that are sold up to his level. `without` is how many nothings lie among them: not everybody has a hat.
static int PieceFor(
    const Person& person, Blueprint::Gender gender, Blueprint::Socket socket, std::mt19937& dice, int without = 0) {
    std::vector<int> pieces(size_t(without), 0);
    for (auto [id, row] : Table<Blueprint::Equipment>()) {
        bool isSold = row->BeautyShop || (row->Display && row->DisplayShopHeart);
        if (row->Socket == socket && isSold && row->LevLimit <= person.level &&
            (row->Gender == gender || row->Gender == Blueprint::Gender::Both))
            pieces.push_back(id);
    }
    return pieces.at(dice() % pieces.size());
}

// The neighbours look as on their pictures. Of the townsfolk each has chosen something else.
Ref<AvatarOutfit> OutfitOf(const Person& person) {
    using enum Blueprint::Socket;
    auto look = Row<Blueprint::PcPreset>(person.look);
    auto outfit = Make<AvatarOutfit>(look->Hair, look->Face, look->Body);
    outfit->HairColorRef = look->HairColorID;
    outfit->SkinColorRef = look->SkinColorID;
    if (person.id <= Neighbours[2]) return outfit;
    constexpr int bareheaded = 12, emptyHanded = 14, naturalColours = 6;
    std::mt19937 dice = DiceOf(person.id, {});
    outfit->HairRef = PieceFor(person, look->Gender, Hair, dice);
    outfit->BodyRef = PieceFor(person, look->Gender, Body, dice);
    outfit->HeadAccRef = PieceFor(person, look->Gender, HeadAcc, dice, bareheaded);
    outfit->BodyAccRef = PieceFor(person, look->Gender, BodyAcc, dice, emptyHanded);
    outfit->HairColorRef = 1 + int(dice() % naturalColours);
    return outfit;
}

// ---- fame and names

int FameRefOf(int points) {
    int last = 0;
    for (auto [id, row] : Table<Blueprint::Fame>()) {
        last = id;
        if (points < row->UpScore) break;
    }
    return last;
}

bool IsNameTaken(const std::string& name) {
    return std::ranges::any_of(cast, [&](auto& person) { return person.name == name; }) ||
           std::ranges::any_of(AllKept<AvatarBag>(), [&](int64_t id) { return Kept<AvatarBag>(id)->Nickname == name; });
}
}
