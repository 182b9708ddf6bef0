#include "protocol/achievement.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/mail.h"
#include "protocol/outfit.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
namespace {
struct Person {
    const char* name;
    const char* townName;
    const char* greeting;
    int32_t look; // a PcPreset
    int32_t head; // the picture that he has chosen
    int level;
};
constexpr Person beginner{"Farmer", "My Town", "", 2, 2, 1};
constexpr Person npcOwner{"Zodu", "", "", 2, 2, 1}; // clients know his looks, his level, and what stands in his town
constexpr Person neighbours[] = {
    {"Rosa", "Rose Cottage", "Mind the carrots!", 3, 1, 8},
    {"Oskar", "Millbrook", "The kettle is always on.", 4, 5, 16},
    {"Mei", "Plum Valley", "Stay as long as you like.", 7, 4, 25},
};
static_assert(std::size(neighbours) == std::size(Neighbours));

Ref<AvatarOutfit> OutfitOf(const Blueprint::PcPreset& look) {
    auto outfit = Make<AvatarOutfit>(look.Hair, look.Face, look.Body);
    outfit->HairColorRef = look.HairColorID;
    outfit->SkinColorRef = look.SkinColorID;
    return outfit;
}

// What the words of the rules need, so that every listener may use them.
void MakeBelongings(AvatarBag& me) {
    constexpr int coins = 1000, crystals = 25, hearts = 10; // enough for all that a beginner is led to buy
    me.AvatarMoney = Make<AvatarMoney>(coins, crystals, hearts);
    auto barn = RowWith(&Blueprint::WareHouse::Type, Blueprint::StuffType::Barn);
    auto silo = RowWith(&Blueprint::WareHouse::Type, Blueprint::StuffType::Silo);
    me.Barn = Make<BarnInfo>(barn->ID, barn->Capacity);
    me.Silo = Make<SiloInfo>(silo->ID, silo->Capacity);
    me.Furniture = Make<FurnitureInfo>();
    me.FurnitureRecord = Make<FurnitureRecord>();
    me.Artifact = Make<ArtifactInfo>();
    me.ArtifactRecord = Make<ArtifactRecord>();
    me.ClothRecord = Make<ClothRecord>();
    for (auto [id, bag] : Table<Blueprint::ClothBag>())
        if (bag->Grade == 1) Add(me.ClothBagList, Make<ClothBag>(bag->Type, id));
    me.AvatarMail = Make<AvatarMail>();
    me.AvatarSocialMail = Make<AvatarSocialMail>();
}

// Players who meet shall know who is who: "Farmer", "Farmer 2".
std::string UnusedName(const std::string& wanted) {
    auto isTaken = [](const std::string& name) {
        return std::ranges::any_of(
            AllKept<AvatarBag>(), [&](int64_t id) { return Kept<AvatarBag>(id)->Nickname == name; });
    };
    std::string name = wanted;
    for (int number = 2; isTaken(name); ++number) name = wanted + " " + std::to_string(number);
    return name;
}

void MakeAvatar(const Person& person) {
    constexpr int firstFame = 1;
    auto look = Row<Blueprint::PcPreset>(person.look);
    auto& me = Keep<AvatarBag>(MyId());
    me.Nickname = UnusedName(person.name);
    me.Greeting = person.greeting;
    me.Gender = look->Gender;
    me.Outfit = OutfitOf(*look);
    me.Head = Make<AvatarHead>(person.head);
    me.AvatarLevel = Make<AvatarLevel>(/*exp=*/0, person.level, /*rewarded up to=*/person.level);
    me.AvatarFame = Make<AvatarFame>(firstFame);
    // An empty list would not travel.
    Add(me.AvatarPreferenceList, Make<AvatarPreference>(Blueprint::AvatarPreferenceType::LetterAdd, /*active=*/true));
    MakeBelongings(me);
}

void MakeTown(const Person& person) {
    constexpr int noNewResources = -1;
    auto& town = Keep<TownBag>(MyId());
    town.TownName = person.townName;
    town.TownCreatedAt = Now() - Days(1);
    town.ClientResourceSeqNo = noNewResources;
    town.TownRefList = {MainTownRef};
}

void SettleAs(const Person& person) {
    if (Kept<AvatarBag>(MyId())) return;
    MakeAvatar(person);
    MakeTown(person);
    Announce(NewPlayer{IsNeighbour(MyId())});
    Land land;
    if (person.level > beginner.level) Announce(Grown{land});
}
}

bool IsNeighbour(int64_t player) { return std::ranges::count(Neighbours, player) > 0; }

void Settle() {
    if (MyId() == NpcTownId) return SettleAs(npcOwner);
    SettleAs(IsNeighbour(MyId()) ? neighbours[std::ranges::find(Neighbours, MyId()) - Neighbours] : beginner);
}

void SettleGrown() {
    Person veteran = beginner;
    veteran.level = int(Table<Blueprint::UserLevel>().size());
    SettleAs(veteran);
}

void NameIn(const std::string& language) {
    if (!language.starts_with("zh")) return;
    Me().Nickname = UnusedName("农场主");
    MyTown().TownName = "我的小镇";
}

Ref<AvatarBaseInfo> InfoOf(int64_t player) {
    auto bag = Kept<AvatarBag>(player);
    return Make<AvatarBaseInfo>(player, bag->Head, bag->Nickname);
}

void Arrive(AvatarTownLoginVisitAck& ack, bool isAnybodyThere) {
    auto owner = Kept<AvatarBag>(TownId());
    auto resident = Town().Resident = Make<Resident>(
        TownId(), owner->Gender, owner->Nickname, owner->AvatarLevel->Level, owner->Outfit, owner->Greeting);
    resident->Head = owner->Head;
    Town().Relation = TownId() == MyId()      ? TownRelation::MyTown
                      : TownId() == NpcTownId ? TownRelation::NpcTown
                                              : TownRelation::OtherTown;
    if (IsNeighbour(TownId()) && !isAnybodyThere) Announce(Renewal{});
    Announce(Arrival{});
    resident->FameRef = owner->AvatarFame->FameRef;
    ack.AvatarBag = Kept<AvatarBag>(MyId());
    ack.TownBag = Kept<TownBag>(TownId());
}

RULE(AvatarUnregister) {
    Forget<AvatarBag>(MyId());
    Forget<TownBag>(MyId());
}

// Nothing is to be done for these.
RULE(AvatarTownLoginPrepare) {}
RULE(TownLoadFinished) {}
RULE(TSAccountBye) {}
}
