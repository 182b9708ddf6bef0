/*
 * Keeps the constant table of simulated players and works out what others see of any player,
 * simulated or real. A stored AvatarBag takes precedence for level, outfit, portrait and fame, and
 * the table stands in when there is none; names and greetings of simulated players come from the
 * table even then, so that they can be translated. Looks aren't in the table but are derived from
 * the preset and the ID on each call, and the portrait is derived from the outfit. Names in
 * outgoing messages are recognised by their text alone, which works only because IsNameTaken
 * reserves the names in the table.
 */
#include "services/rules/people/cast.h"
#include "engine/object/parse.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "services/rules/people/friends.h"
#include "services/rules/player.h"

namespace Rules {
// The order of the rows matters. The neighbours come first, the IDs ascend in steps of 10000 so
// that PersonNumber can divide them (330001 gives 33), and the first founder of a guild is its
// master: for guild 2 that is Oskar, before Emil, Magnus and Wilma. Names must be unique in both
// languages, because TranslateSimulatedNames takes the first match.
static constexpr Person cast[] = {
    {10001, "Rosa | 罗莎", "Rose Cottage | 玫瑰小屋", "Mind the carrots! | 小心胡萝卜！", 3, 8, 130, 0},
    {20001, "Oskar | 奥斯卡", "Millbrook | 磨坊溪", "The kettle is always on. | 水壶一直热着呢。", 4, 16, 450, 2},
    {30001, "Mei | 小梅", "Plum Valley | 李子谷", "Stay as long as you like. | 想待多久就待多久。", 7, 25, 900, 1},

    {40001, "Lina | 莉娜", "Tiny Acre | 巴掌田", "Just moved in. Where is the pond? | 刚搬来，池塘在哪儿呀？", 1, 3, 15,
        0},
    {50001, "Jonas | 乔纳斯", "Windy Corner | 大风口", "Hold on to your hat. | 抓紧你的帽子。", 2, 5, 35, 0},
    {60001, "Pippa | 皮帕", "Pippin Hill | 苹果坡", "Apples for everybody! | 苹果人人有份！", 5, 9, 110, 0},
    {70001, "Hugo | 雨果", "Upper Marsh | 芦苇洼", "Wellingtons are by the gate. | 雨靴在门边。", 6, 12, 60, 0},
    {80001, "Yuki | 由纪", "Lantern Lane | 灯笼巷", "Come when the lamps are lit. | 等灯亮了再来吧。", 7, 14, 240, 0},
    {90001, "Greta | 格蕾塔", "Trout Bend | 鳟鱼湾", "Shh. They are biting. | 嘘，鱼正咬钩呢。", 3, 18, 1900, 4},
    {100001, "Barnaby | 巴纳比", "Old Oak Farm | 老橡树农场", "No hurry here. | 在这儿不用急。", 2, 17, 80, 4},
    {110001, "Emil | 埃米尔", "Tin Roof Yard | 铁皮顶小院", "If it squeaks, I can mend it. | 吱吱响的东西，我都能修。",
        8, 16, 290, 2},
    {120001, "Carmen | 卡门", "Orange Grove | 橙子林", "Siesta until three! | 午睡到三点！", 5, 21, 520, 5},
    {130001, "Bao | 阿宝", "Bamboo Bank | 竹溪", "The dumplings are nearly done. | 饺子快出锅了。", 6, 16, 20, 0},
    {140001, "Sunniva | 苏妮娃", "Fjordview | 望湾村",
        "Snow or shine, the door is open. | 不管下雪还是天晴，门都开着。", 1, 22, 760, 6},
    {150001, "Ravi | 拉维", "Mango Mile | 芒果大道", "Ask me about my bees. | 来跟我聊聊蜜蜂吧。", 4, 26, 1600, 5},
    {160001, "Odette | 奥黛特", "Swan Meadow | 天鹅草甸", "Quiet, please: cygnets. | 请小声，有小天鹅。", 7, 23, 330,
        0},
    {170001, "Kofi | 科菲", "Drum Hill | 打鼓坡", "You will hear me before you see me. | 没见着我，先听见我。", 6, 18,
        480, 6},
    {180001, "Linh | 阿玲", "Lotus Ponds | 荷塘", "Mind the frogs on the path. | 小心路上的青蛙。", 3, 27, 1100, 1},
    {190001, "Magnus | 马格努斯", "Northgate | 北门镇", "I trade nails for jokes. | 我用钉子换笑话。", 2, 19, 180, 2},
    {200001, "Tamsin | 塔姆辛", "Gull Cove | 海鸥湾", "Smells of salt and scones. | 海盐味，还有司康饼香。", 5, 25, 850,
        0},
    {210001, "Diego | 迭戈", "Red Wagon | 红马车", "Four pigs, all called Pancho. | 四头猪，都叫潘乔。", 8, 19, 90, 5},
    {220001, "Ines | 伊内丝", "Tile Court | 花砖小院",
        "Everything here is blue. You will see. | 这儿全是蓝色的，来看吧。", 1, 24, 620, 5},
    {230001, "Kenji | 健司", "Maple Steps | 枫叶阶", "Please water the moss. | 请给苔藓浇点水。", 4, 24, 1750, 1},
    {240001, "Freya | 芙蕾雅", "Thistledown | 飞絮村", "The goat is friendly. Mostly. | 山羊很友好，大多数时候。", 3,
        23, 250, 4},
    {250001, "Anton | 安东", "Samovar Square | 茶炊广场", "Sit, eat, then we talk. | 先坐下吃，再聊天。", 2, 20, 370,
        6},
    {260001, "Noor | 努尔", "Fig Garden | 无花果园", "There is shade for two. | 树荫够两个人坐。", 7, 17, 70, 6},
    {270001, "Wilma | 薇尔玛", "Quilted Fields | 拼布田", "I count sheep for a living. | 我靠数羊过日子。", 5, 21, 950,
        2},
    {280001, "Teodor | 西奥多", "Bell Tower | 钟楼镇", "Noon is loud. | 正午会很响。", 6, 20, 650, 4},
    {290001, "Xiaolu | 小露", "Morning Dew | 晨露", "Up before the rooster. | 比公鸡起得还早。", 7, 22, 210, 1},
    {300001, "Clement | 克莱蒙", "Vine Terraces | 葡萄坡", "It needs another year. | 还得再放一年。", 8, 29, 1300, 3},
    {310001, "Beatrix | 碧翠丝", "Inkwell Park | 墨水园", "Rabbits welcome. | 欢迎兔子。", 1, 28, 2100, 3},
    {320001, "Ivo | 伊沃", "Kite Field | 风筝坪", "Look up! | 抬头看！", 4, 26, 1550, 3},
    {330001, "Agnes | 阿格尼丝", "Grand Orchard | 大果园", "I planted the first tree here. | 这里的第一棵树是我种的。",
        5, 30, 2800, 3},
};

std::span<const Person> SimulatedPlayers() { return cast; }

// The result points into the static table, so it stays valid and nobody has to free it.
const Person* FindSimulatedPlayer(int64_t id) {
    auto person = std::ranges::find(cast, id, &Person::id);
    return person == std::end(cast) ? nullptr : &*person;
}

// The table wins over the bag, whose nickname is fixed in one language. The bag is read only if
// there is no person, so at least one of the two must exist.
static std::string NameOf(const Person* person, Ref<AvatarBag> bag) {
    return person ? Translated(person->name) : bag->Nickname;
}

// An unknown ID is an error of the caller here, whereas PreviewOf answers it with null.
Ref<AvatarBaseInfo> InfoOf(int64_t player) {
    auto bag = FindStored<AvatarBag>(player);
    auto person = FindSimulatedPlayer(player);
    if (!bag && !person) throw std::logic_error("there is no player " + std::to_string(player));
    return Make<AvatarBaseInfo>(player, bag ? bag->Head : HeadOf(*person), NameOf(person, bag));
}

Ref<AvatarPreview> PreviewOf(int64_t player) {
    auto bag = FindStored<AvatarBag>(player);
    auto person = FindSimulatedPlayer(player);
    if (!bag && !person) return nullptr;
    // Past the check above, a missing bag means that there is a person, so the second branch can
    // use it. A simulated player who has a bag is shown with the level and outfit from there, not
    // with those of the table.
    auto preview = bag ? Make<AvatarPreview>(bag->AvatarLevel->Level, NameOf(person, bag), bag->Gender, bag->Outfit)
                       : Make<AvatarPreview>(person->level, NameOf(person, bag),
                             Row<Blueprint::PcPreset>(person->presetRef)->Gender, OutfitOf(*person));
    preview->Greeting = GreetingOf(player);
    preview->TownId = player;
    preview->ShardName = Translated(ShardName);
    preview->GameFriendCount = int16_t(FriendCountsOf(player).friends);
    preview->FollowerCount = int16_t(FriendCountsOf(player).followers);
    // Relation is left unset in the player's own preview.
    if (player != MyId()) preview->Relation = RelationTo(player);
    // The bag stores a row of the Fame table, but the cast stores points, which must be converted
    // first.
    preview->FameRef = bag ? bag->AvatarFame->FameRef : FameRefOf(person->fame);
    preview->Head = bag ? bag->Head : HeadOf(*person);
    preview->PenaltyPoint = bag ? bag->PenaltyPoint : 0;
    return preview;
}

// The comparison is case-sensitive, so "NickName" needs a test of its own. A plain "Name" counts
// only in AvatarBaseInfo, since in other records it may name something else.
static bool IsNameOfPlayer(const Record& record, const Field& field) {
    const std::string_view name = field.name;
    return name.ends_with("Nickname") || name == "NickName" ||
           (name == "Name" && dynamic_cast<const AvatarBaseInfo*>(&record));
}

// Changes the message in place and descends into nested records, so names inside lists and members
// are found too. A saved "罗莎" becomes "Rosa" for somebody who plays in English. A name that
// matches nobody in the cast stays as it is.
void TranslateSimulatedNames(Record& message) {
    for (const Field& field : message.type().Fields()) {
        if (IsNameOfPlayer(message, field)) {
            // Throws if the field isn't a string, so IsNameOfPlayer must accept string fields
            // only.
            const auto name = std::get<std::string>(GetField(message, field));
            auto person =
                std::ranges::find_if(cast, [&](auto& person) { return MatchesEitherLanguage(person.name, name); });
            if (person != std::end(cast)) SetField(message, field, Translated(person->name));
        }
        for (auto& inner : RecordsIn(message, field)) TranslateSimulatedNames(*inner);
    }
}

// The portrait's ID consists of the hair, skin colour and hair colour that it shows; see art/outfits.py.
Ref<AvatarHead> HeadOf(const Person& person) {
    // For example, hair 12, skin colour 3 and hair colour 5 give 1235. Each colour has a single
    // decimal digit, so a colour above 9 would run into the digit before it.
    auto outfit = OutfitOf(person);
    return Make<AvatarHead>(100 * outfit->HairRef + 10 * outfit->SkinColorRef + outfit->HairColorRef);
}

// A real player must have a stored bag, because it is read without a check. PreviewOf makes sure
// of that before it calls this.
std::string GreetingOf(int64_t player) {
    auto person = FindSimulatedPlayer(player);
    return person ? Translated(person->greeting) : FindStored<AvatarBag>(player)->Greeting;
}

// ---- looks

// Returns a random piece that the person's level allows them to buy, or 0 for none. A higher `without` makes 0 more
// likely. For example, not everybody has a hat.
static int RandomPieceFor(
    const Person& person, Blueprint::Gender gender, Blueprint::Socket socket, std::mt19937& dice, int without = 0) {
    // Each 0 is one more ticket for wearing nothing: with 12 of them and 4 suitable hats, the
    // person is bareheaded in 12 of 16 cases.
    std::vector<int> pieces(size_t(without), 0);
    for (auto [id, row] : Table<Blueprint::Equipment>()) {
        bool isSold = row->BeautyShop || (row->Display && row->DisplayShopHeart);
        if (row->Socket == socket && isSold && row->LevLimit <= person.level &&
            (row->Gender == gender || row->Gender == Blueprint::Gender::Both))
            pieces.push_back(id);
    }
    return PickOne(pieces, dice);
}

// The neighbours look like their presets. The townsfolk have hair, clothes and accessories of their own.
Ref<AvatarOutfit> OutfitOf(const Person& person) {
    using enum Blueprint::Socket;
    auto look = Row<Blueprint::PcPreset>(person.presetRef);
    auto outfit = Make<AvatarOutfit>(look->Hair, look->Face, look->Body);
    outfit->HairColorRef = look->HairColorID;
    outfit->SkinColorRef = look->SkinColorID;
    // Relies on the neighbours having the lowest IDs in the cast.
    if (person.id <= Neighbours[2]) return outfit;
    constexpr int bareheaded = 12, emptyHanded = 14, naturalColours = 6;
    // All draws below share these dice, so their order is part of each person's look: a new draw
    // before the body would also change the accessories and the hair colour. HeadOf calls this
    // method again, and the portrait fits the outfit only if the same ID leads to the same draws.
    std::mt19937 dice = DiceOf(person.id, {});
    outfit->HairRef = RandomPieceFor(person, look->Gender, Hair, dice);
    outfit->BodyRef = RandomPieceFor(person, look->Gender, Body, dice);
    outfit->HeadAccRef = RandomPieceFor(person, look->Gender, HeadAcc, dice, bareheaded);
    outfit->BodyAccRef = RandomPieceFor(person, look->Gender, BodyAcc, dice, emptyHanded);
    // Gives 1 to 6, replacing the preset's hair colour; a roll of 13 gives 2. Face and skin colour
    // remain those of the preset.
    outfit->HairColorRef = 1 + int(dice() % naturalColours);
    return outfit;
}

// ---- fame and names

int FameRefOf(int points) {
    // UpScore is exclusive, and the rows must come in ascending order. If rows 1 and 2 end at 100
    // and 300, then 99 points give row 1 and 100 give row 2. Points beyond the last limit stay in
    // the last row, and an empty table gives 0.
    int last = 0;
    for (auto [id, row] : Table<Blueprint::Fame>()) {
        last = id;
        if (points < row->UpScore) break;
    }
    return last;
}

// Names of the cast are taken in both languages, even while their owners have no bag. The player's
// own bag is skipped, so they can keep their name or change only its capitals.
bool IsNameTaken(const std::string& name) {
    const std::string wanted = LowerCase(name); // otherwise players would mistake ROSA for Rosa
    return std::ranges::any_of(
               cast, [&](auto& person) { return MatchesEitherLanguage(LowerCase(person.name), wanted); }) ||
           std::ranges::any_of(StoredNumbers<AvatarBag>(),
               [&](int64_t id) { return id != MyId() && LowerCase(FindStored<AvatarBag>(id)->Nickname) == wanted; });
}
}
