#include "protocol/achievement.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/interior.h"
#include "protocol/mail.h"
#include "protocol/order.h"
#include "protocol/outfit.h"
#include "protocol/road_shop.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/calendar.h"
#include "services/rules/guild/guild.h"
#include "services/rules/people/profiles.h"

namespace Rules {
namespace {
constexpr Person beginner{0, "Farmer | 农场主", "My Town | 我的小镇", "", 2, 1, 0, 0};
// The owner of the NPC town. Clients know everything else about Zodu.
constexpr Person npcOwner{NpcTownId, "Zodu | 佐杜", "Zodu's Town | 佐杜的小镇", "", 2, 1, 0, 0};

// Creates the records that functions such as Gain need, so that all listeners can call them.
void MakeBelongings(AvatarBag& me) {
    constexpr int coins = 1000, crystals = 25, hearts = 10; // enough for everything that the tutorials require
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

// Adds a number if the name is taken ("Farmer 2"), because players who meet must be able to tell each other apart.
std::string UnusedName(const std::string& wanted) {
    std::string name = wanted;
    for (int number = 2; IsNameTaken(name); ++number) name = wanted + " " + std::to_string(number);
    return name;
}

void MakeAvatar(Person person) {
    constexpr int otherLook = 1; // so that players who meet don't look the same
    const std::string name = Translated(person.name);
    if (!IsSimulated(MyId()) && IsNameTaken(name)) person.presetRef = otherLook;
    auto& me = StoredOrNew<AvatarBag>(MyId());
    me.Nickname = IsSimulated(MyId()) ? name : UnusedName(name);
    me.Gender = Row<Blueprint::PcPreset>(person.presetRef)->Gender;
    me.Outfit = OutfitOf(person);
    if (IsSimulated(MyId()))
        me.Head = HeadOf(person);
    else
        RenewPicture();
    me.AvatarLevel = Make<AvatarLevel>(/*exp=*/0, person.level, /*rewarded up to=*/person.level);
    me.AvatarFame = Make<AvatarFame>(FameRefOf(person.fame), person.fame);
    // A real player's first arrival adds the other preferences.
    Add(me.AvatarPreferenceList, Make<AvatarPreference>(Blueprint::AvatarPreferenceType::LetterAdd, /*active=*/true));
    MakeBelongings(me);
}

void MakeTown(const Person& person) {
    constexpr int noNewResources = -1;
    auto& town = StoredOrNew<TownBag>(MyId());
    town.TownName = Translated(person.town);
    town.TownCreatedAt = Now() - Days(NewTownAgeInDays);
    town.ClientResourceSeqNo = noNewResources;
    town.TownRefList = {MainTownRef};
}

void CreatePlayerAs(const Person& person) {
    if (FindStored<AvatarBag>(MyId())) return;
    MakeAvatar(person);
    MakeTown(person);
    Announce(NewPlayer{IsSimulated(MyId())});
    LandAllocator land;
    if (person.level > beginner.level) Announce(GrownPlayer{land});
}
}

static const Person& InitialPersonOf(int64_t player) { // the name and look that the player begins with
    if (player == NpcTownId) return npcOwner;
    auto person = FindSimulatedPlayer(player);
    return person ? *person : beginner;
}

void CreatePlayer() { CreatePlayerAs(InitialPersonOf(MyId())); }

void CreateGrownPlayer() {
    Person veteran = beginner;
    veteran.level = int(Table<Blueprint::UserLevel>().size());
    CreatePlayerAs(veteran);
}

// Translates the name that the town began with, because the player's language may have changed since last time.
static void TranslateTownName() {
    const char* name = InitialPersonOf(TownId()).town;
    if (MatchesEitherLanguage(name, Town().TownName)) Town().TownName = Translated(name); // the owner hasn't changed it
}

// ---- rows that an update has removed

template<class R, class T> static void ReplaceRemovedGoods(List<Ref<T>> things, int32_t T::* goods) {
    constexpr int wheat = 20101; // every player can grow it
    for (auto& thing : things)
        if (int32_t& ref = (*thing).*goods; ref && !Row<R>(ref)) ref = wheat;
}

// Changes what would block the player because its row is missing. Clients leave out everything else that has no row,
// and show it again if the row returns.
static void AdaptToRemovedRows() {
    using Blueprint::Stuff;
    auto& town = Town();
    ReplaceRemovedGoods<Blueprint::Crop>(town.FarmList, &Farm::CropRef);
    ReplaceRemovedGoods<Stuff>(town.SpecialtyMakerList, &SpecialtyMaker::ProductRef);
    if (town.RoadShop) ReplaceRemovedGoods<Stuff>(town.RoadShop->RoadShopItemList, &RoadShopItem::StuffRef);
    for (auto& order : Me().BoardOrderItemList) ReplaceRemovedGoods<Stuff>(order->MaterialList, &MaterialItem::ItemRef);
    for (auto& boat : town.BoatList) ReplaceRemovedGoods<Stuff>(boat->BoxList, &BoatBox::ItemRef);
    if (town.Raft) ReplaceRemovedGoods<Stuff>(town.Raft->ColumnList, &RaftColumn::ItemRef);
    for (auto& mission : town.DwellerMissionList)
        ReplaceRemovedGoods<Stuff>(mission->MissionBoxList, &DwellerMissionBox::ItemRef);
    for (auto& factory : town.FactoryList)
        erase_if(factory->ProductList, [](auto& product) { return !Row<Blueprint::FactoryRecipe>(product->ItemRef); });
    auto& level = Me().AvatarLevel->Level;
    while (!Row<Blueprint::UserLevel>(level)) --level;
}

// ---- entering a town

void Arrive(AvatarTownLoginVisitAck& ack, bool isAnybodyThere) {
    TranslateTownName();
    AdaptToRemovedRows();
    auto owner = FindStored<AvatarBag>(TownId());
    auto resident = Town().Resident = Make<Resident>(
        TownId(), owner->Gender, owner->Nickname, owner->AvatarLevel->Level, owner->Outfit, GreetingOf(TownId()));
    resident->Head = owner->Head;
    resident->ShardName = Translated(ShardName);
    resident->PenaltyPoint = owner->PenaltyPoint;
    Town().Relation = TownId() == MyId()      ? TownRelation::MyTown
                      : TownId() == NpcTownId ? TownRelation::NpcTown
                                              : TownRelation::OtherTown;
    if (IsSimulated(TownId()) && !isAnybodyThere) AnnounceToEach(Renewal{});
    AnnounceToEach(Arrival{});
    resident->FameRef = owner->AvatarFame->FameRef;
    ack.AvatarBag = FindStored<AvatarBag>(MyId());
    ack.TownBag = FindStored<TownBag>(TownId());
    if (TownId() != MyId() && MatchesEitherLanguage(beginner.town, Town().TownName)) {
        ack.TownBag = New<TownBag>(Town());
        ack.TownBag->TownName = ""; // the guest's client then shows "Farmer's Town" instead of "My Town"
    }
    ack.PushEnable = WantsNotifications();
}

RULE(AvatarUnregister) {
    Need(!JoinedOrAppliedGuildOf(MyId()), AvatarUnregisterResult::CannotUnregisterByGuild);
    DeleteStored<AvatarBag>(MyId());
    DeleteStored<TownBag>(MyId());
}

RULE(TownLoadFinished) { Me().LoginFreq = LoginFreq::Normal; } // the next login begins where the player was

// Nothing has to be done for these requests.
RULE(AvatarTownLoginPrepare) {}
RULE(TSAccountBye) {}
}
