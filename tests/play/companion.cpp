#include "play/companion.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/dweller.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/outfit.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/game_service.h"
#include "services/rules/player.h"
#include "world/grid/grid_system.h"
#include <algorithm>

namespace companion {
using namespace Orvo;
using Blueprint::Direction;
using Rules::Make;

static constexpr int Main = Rules::MainTownRef, Bench = 50501, Plot = 1009, Yard = 1007, Honey = 90101, Chair = 80003,
                     Floor = 82004, Plenty = 10000;

struct Deed {
    bool isOwners;
    Fn<Ref<Record>(Companion&)> request;
};

template<class T> static Ref<T> Existing(Ref<T> building) {
    return building ? building : throw Companion::Impossible();
}

using Entry = std::pair<std::string, Deed>;
template<class Req, class F> static Entry OfOwner(F request) {
    return Entry(New<Req>()->type().ShortName(), Deed{true, [=](Companion& he) -> Ref<Record> { return request(he); }});
}
template<class Req, class F> static Entry OfGuest(F request) {
    return Entry(
        New<Req>()->type().ShortName(), Deed{false, [=](Companion& he) -> Ref<Record> { return request(he); }});
}

// Of a kind of which a town has several, and of one that stands only once.
template<class Req, class Thing, class No> static auto Move(List<Ref<Thing>> TownBag::*things, No Thing::*no) {
    return OfOwner<Req>([=](Companion& he) {
        auto req = Make<Req>(int64_t((*he.Any(he.town.*things)).*no));
        req->Pos = he.FreePlace();
        if constexpr (requires { req->TownRef; }) req->TownRef = Main;
        if constexpr (requires { req->Direction; }) req->Direction = Direction::East;
        return req;
    });
}
template<class Req> static auto MoveTheOne() {
    return OfOwner<Req>([](Companion& he) {
        auto req = Make<Req>();
        if constexpr (requires { req->TownRef; }) req->TownRef = Main;
        req->Pos = he.FreePlace();
        req->Direction = Direction::East;
        return req;
    });
}
template<class Req, class F> static auto Add(F ref) {
    return OfOwner<Req>([=](Companion& he) { return Make<Req>(ref(he), Main, he.FreePlace(), Direction::South); });
}
// A request that names a thing by its number, and what that may cost.
template<class Req, class Thing, class No>
static auto Name(bool isOwners, List<Ref<Thing>> TownBag::*things, No Thing::*no, int cost = 0) {
    auto request = [=](Companion& he) {
        auto number = int64_t((*he.Any(he.town.*things)).*no);
        return cost ? Make<Req>(number, cost) : Make<Req>(number);
    };
    return isOwners ? OfOwner<Req>(request) : OfGuest<Req>(request);
}
template<class Req> static auto Plain(bool isOwners) {
    return isOwners ? OfOwner<Req>([](Companion&) { return Make<Req>(); })
                    : OfGuest<Req>([](Companion&) { return Make<Req>(); });
}

template<class Req> static Ref<Req> OfAnimal(Companion& he) {
    auto ranch = he.Any(he.town.RanchList);
    auto animal = he.Any(ranch->LivestockList);
    auto req = Make<Req>();
    req->RanchLiveStockList.push_back(Make<RanchLiveStock>(animal->LivestockNo, ranch->RanchNo));
    return req;
}
template<class Req> static Ref<Req> OfPlot(Companion& he) {
    auto req = Make<Req>();
    req->FarmNoList.push_back(he.Any(he.town.FarmList)->FarmNo);
    return req;
}
template<class Req> static Ref<Req> OfTree(Companion& he) {
    auto req = Make<Req>();
    req->TreeNoList.push_back(he.Any(he.town.TreeList)->TreeNo);
    return req;
}

// In the order in which they make most sense.
static const std::vector<Entry>& All() {
    static const std::vector<Entry> all{
        Move<FarmMoveReq>(&TownBag::FarmList, &Farm::FarmNo),
        Move<TreeMoveReq>(&TownBag::TreeList, &Tree::TreeNo),
        Move<RanchMoveReq>(&TownBag::RanchList, &Ranch::RanchNo),
        Move<FactoryMoveReq>(&TownBag::FactoryList, &Factory::FactoryNo),
        Move<FacilityMoveReq>(&TownBag::FacilityList, &Facility::FacilityNo),
        Move<ShopMoveReq>(&TownBag::ShopList, &Shop::ShopNo),
        Move<WareHouseMoveReq>(&TownBag::WareHouseList, &WareHouse::WareHouseNo),
        Move<SpecialtyMakerMoveReq>(&TownBag::SpecialtyMakerList, &SpecialtyMaker::SpecialtyMakerNo),
        Move<FieldDecoMoveReq>(&TownBag::FieldDecoList, &FieldDeco::FieldDecoNo),
        MoveTheOne<HouseMoveReq>(),
        MoveTheOne<AquariumMoveReq>(),
        MoveTheOne<BeautyShopMoveReq>(),
        MoveTheOne<CraftShopMoveReq>(),
        MoveTheOne<LaboratoryMoveReq>(),

        // fields
        OfOwner<FarmAddReq>([](Companion& he) { return Make<FarmAddReq>(Plot, Main, he.FreePlace()); }),
        Name<FarmRemoveReq>(true, &TownBag::FarmList, &Farm::FarmNo),
        OfOwner<FarmCropAddReq>([](Companion& he) {
            auto req = OfPlot<FarmCropAddReq>(he);
            req->CropRef = 20101;
            return req;
        }),
        OfOwner<FarmCropCollectReq>(OfPlot<FarmCropCollectReq>),
        OfOwner<FarmCropFinishNowReq>([](Companion& he) {
            auto farm = he.Any(he.town.FarmList);
            return Make<FarmCropFinishNowReq>(farm->FarmNo, farm->CropRef, Plenty);
        }),
        OfOwner<TreeAddReq>(
            [](Companion& he) { return Make<TreeAddReq>(he.Any(he.town.TreeList)->TreeRef, Main, he.FreePlace()); }),
        OfOwner<TreeFruitCollectReq>(OfTree<TreeFruitCollectReq>),
        OfOwner<TreeRemoveReq>(OfTree<TreeRemoveReq>),
        Name<TreeReviveReq>(true, &TownBag::TreeList, &Tree::TreeNo),
        Name<TreeFruitBearNowReq>(true, &TownBag::TreeList, &Tree::TreeNo, Plenty),

        // animals
        OfOwner<LivestockFeedPutReq>(OfAnimal<LivestockFeedPutReq>),
        OfOwner<LivestockProductCollectReq>(OfAnimal<LivestockProductCollectReq>),
        OfOwner<LivestockProductFinishNowReq>([](Companion& he) {
            auto ranch = he.Any(he.town.RanchList);
            auto animal = he.Any(ranch->LivestockList);
            return Make<LivestockProductFinishNowReq>(animal->LivestockNo, ranch->RanchNo, Plenty);
        }),
        OfOwner<LivestockBuyReq>([](Companion& he) {
            auto ranch = he.Any(he.town.RanchList);
            return Make<LivestockBuyReq>(he.Any(ranch->LivestockList)->LivestockRef, ranch->RanchNo);
        }),
        Name<RanchCompleteReq>(true, &TownBag::RanchList, &Ranch::RanchNo), // of the day before
        Add<RanchAddReq>([](Companion&) { return Yard; }),
        Name<RanchCompleteNowReq>(true, &TownBag::RanchList, &Ranch::RanchNo, Plenty),
        Add<RanchAddReq>([](Companion&) { return Yard; }),
        Name<RanchRemoveReq>(true, &TownBag::RanchList, &Ranch::RanchNo),

        // machines
        OfOwner<FactoryProductAddReq>([](Companion& he) {
            auto factory = he.Any(he.town.FactoryList);
            auto recipe = Rules::RowWith(&Blueprint::FactoryRecipe::Factory, factory->FactoryRef);
            return Make<FactoryProductAddReq>(factory->FactoryNo, recipe->ID);
        }),
        OfOwner<FactoryProductFinishNowReq>([](Companion& he) {
            auto factory = he.Any(he.town.FactoryList);
            auto product = he.Any(factory->ProductList);
            return Make<FactoryProductFinishNowReq>(factory->FactoryNo, product->ProductNo, Plenty);
        }),
        OfOwner<FactoryProductCollectReq>([](Companion& he) {
            auto factory = he.Any(he.town.FactoryList);
            auto req = Make<FactoryProductCollectReq>(Make<FactoryProductCollect>(factory->FactoryNo));
            req->Product->ProductNoList.push_back(he.Any(factory->ProductList)->ProductNo);
            return req;
        }),
        OfOwner<FactoryCapacityUpgradeReq>([](Companion& he) {
            auto factory = he.Any(he.town.FactoryList);
            return Make<FactoryCapacityUpgradeReq>(factory->FactoryNo, factory->Capacity + 1);
        }),
        Name<SpecialtyMakerCollectReq>(true, &TownBag::SpecialtyMakerList, &SpecialtyMaker::SpecialtyMakerNo),
        Name<SpecialtyMakerLevelUpReq>(true, &TownBag::SpecialtyMakerList, &SpecialtyMaker::SpecialtyMakerNo),
        OfOwner<SpecialtyMakerHanderConfirmReq>([](Companion& he) {
            auto maker = he.Any(he.town.SpecialtyMakerList);
            return Make<SpecialtyMakerHanderConfirmReq>(maker->SpecialtyMakerNo, /*accept=*/true);
        }),
        Name<SpecialtyMakerRemoveReq>(true, &TownBag::SpecialtyMakerList, &SpecialtyMaker::SpecialtyMakerNo),
        Add<SpecialtyMakerAddReq>([](Companion&) { return Honey; }),

        // decorations and facilities
        Add<FieldDecoAddReq>([](Companion&) { return Bench; }),
        Name<FieldDecoRemoveReq>(true, &TownBag::FieldDecoList, &FieldDeco::FieldDecoNo),
        Name<FacilityInvenAddReq>(true, &TownBag::FacilityList, &Facility::FacilityNo),
        Add<FacilityInvenRemoveReq>([](Companion& he) { return he.Any(he.town.FacilityInvenList)->FacilityRef; }),
        Plain<FacilityAttractionRemoveReq>(true),
        Plain<FacilityAttractionAddReq>(true),
        Plain<FacilityAttractionAcceptReq>(true),
        Plain<FacilityAttractionPlayValueFillReq>(true),
        Plain<FacilityAttractionCloseReq>(true),

        // buildings, their rooms, and the games
        Name<ShopItemUpdateNowReq>(true, &TownBag::ShopList, &Shop::ShopNo, Plenty),
        OfOwner<AquariumFishRemoveReq>([](Companion& he) {
            return Make<AquariumFishRemoveReq>(he.Any(Existing(he.town.Aquarium)->FishList)->FishNo);
        }),
        OfOwner<TownDayNightStateChangeReq>([](Companion& he) {
            using enum TownDayNightState;
            return Make<TownDayNightStateChangeReq>(he.town.DayNightState == NightAlways ? DayAlways : NightAlways);
        }),
        OfOwner<SiteOpenReq>([](Companion& he) {
            for (auto [id, slot] : Table<Blueprint::FieldSlot>())
                if (slot->Type == Blueprint::FieldSlotType::Site && !std::ranges::count(he.town.SiteList, id))
                    return Make<SiteOpenReq>(id);
            throw Companion::Impossible();
        }),
        OfOwner<LinoleumAddAllReq>([](Companion&) { return Make<LinoleumAddAllReq>(Floor); }),
        OfOwner<LinoleumRemoveByRefReq>([](Companion&) { return Make<LinoleumRemoveByRefReq>(Floor); }),
        OfOwner<DecoItemAddReq>(
            [](Companion&) { return Make<DecoItemAddReq>(Chair, Make<GrPos3>(2, 2, 0), Direction::South); }),
        OfOwner<DecoItemMoveReq>([](Companion& he) {
            auto item = he.Any(he.town.House->DecoItemList);
            return Make<DecoItemMoveReq>(item->ItemNo, item->Pos, Direction::East);
        }),
        OfOwner<DecoItemRemoveReq>(
            [](Companion& he) { return Make<DecoItemRemoveReq>(he.Any(he.town.House->DecoItemList)->ItemNo); }),
        Plain<PondFishingContestOpenReq>(true),
        Plain<LemurGameStartReq>(true),

        // ---- what guests do
        Name<FarmCropWaterReq>(false, &TownBag::FarmList, &Farm::FarmNo),
        Name<TreeFruitWaterReq>(false, &TownBag::TreeList, &Tree::TreeNo),
        Name<SpecialtyMakerHandReq>(false, &TownBag::SpecialtyMakerList, &SpecialtyMaker::SpecialtyMakerNo),
        Name<ArtifactMixerHelpReq>(false, &TownBag::ArtifactMixerList, &ArtifactMixer::ArtifactMixerNo),
        OfGuest<AquariumFishFeedReq>([](Companion&) { return Make<AquariumFishFeedReq>(Blueprint::FishHabitat::Sea); }),
        Plain<FacilityAttractionHelperPlayReq>(false),
        OfGuest<ShopItemBuyReq>([](Companion& he) {
            auto shop = he.Any(he.town.ShopList);
            auto item = he.Any(shop->ItemList);
            return Make<ShopItemBuyReq>(shop->ShopNo, item->SlotNo, item->ItemRef);
        }),
        Plain<PondFishingContestJoinReq>(false),
        Plain<LemurGamePlayerJoinReq>(false),
    };
    return all;
}
}

Companion::Companion(GameService& service, int64_t id, int64_t town, uint32_t seed)
    : service(service), id(id), townID(town), dice(seed) {
    service.ActAs(id, id, [] {
        using namespace Rules;
        SettleGrown();
        constexpr int rich = 10'000'000, roomy = 30'000;
        Earn(Coin, rich);
        Earn(Crystal, rich);
        Me().Barn->BarnCapacity = Me().Silo->SiloCapacity = roomy;
        for (auto [ref, row] : Table<Blueprint::Stuff>()) Gain(ref, 100);
        for (auto [ref, row] : Table<Blueprint::Ticket>()) Gain(Stock::Ticket, ref, 100);
        Gain(Stock::Artifact, companion::Bench, 100);
        for (int ref : {companion::Chair, companion::Floor}) Gain(Stock::Furniture, ref, 100);
        for (auto [ref, row] : Table<Blueprint::Specialty>()) Gain(Stock::Specialty, ref, 1);
    });
}

void Companion::LookAround() {
    service.ActAs(id, townID, [this] { town = Rules::Town(); });
}

std::vector<std::string> Companion::Deeds() const {
    std::vector<std::string> deeds;
    for (auto& [name, deed] : companion::All())
        if (deed.isOwners == (id == townID)) deeds.push_back(name);
    return deeds;
}

bool Companion::Do(const std::string& deed) try {
    LookAround();
    auto found = std::ranges::find(companion::All(), deed, &companion::Entry::first);
    return ResultName(*service.Play(id, townID, *found->second.request(*this))) == "Success";
} catch (const Impossible&) {
    return false;
}

Ref<Orvo::GrPos> Companion::FreePlace() {
    constexpr int width = 120, widest = 7, cells = width * width;
    const int start = int(dice() % cells);
    for (int i = 0; i < cells; ++i) {
        int cell = (start + i) % cells, x = cell % width - width / 2, y = cell / width - width / 2;
        if (GridSystem::Instance().IsPlaceable(/*outdoor=*/true, {x, x + widest - 1, y, y + widest - 1}))
            return Rules::Make<Orvo::GrPos>(x + widest / 2, y + widest / 2);
    }
    throw Impossible();
}
