// Rules for the rows of all subjects together: what goods are worth, who pays how much for them, and what each level
// unlocks.
#include "engine/assets/asset_bundle.h"
#include "engine/web/web_request.h"
#include "protocol/achievement.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/constant.h"
#include "protocol/craft.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/gacha.h"
#include "protocol/interior.h"
#include "protocol/mail.h"
#include "protocol/message.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "protocol/outfit.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "services/rule_test.h"
#include "services/rules/orders/goods.h"
#include "services/rules/shops/stalls.h"
#include "step_until.h"
#include "temporary_folder.h"
#include <set>

namespace economy_test {
using namespace Rules;

// Checks the game's blueprint tables against each other: payments against prices, gifts against
// the levels that can use them, and materials against the rows that give them. Tests either read
// typed rows through Table and Row, or let ForEachRow download the tables from the running service
// and hand over generic records, from which ItemsIn and AddItem pick items by field name. Several
// tests first collect ids in sets and compare these at the end. Two tests also act as a second
// player, to see what the order board really draws.
class Economy : public RuleTest {
protected:
    // Calls `see` for each row of all tables.
    void ForEachRow(Fn<void(std::string_view table, const Record& row)> see) {
        auto tables = WebRequest::Get(service->Url() + "/assets/A3/v1/blueprint_data.fwrs");
        tables->Send();
        // StepUntil repeats this step until the request is done. It drives both ends by turns:
        // frames for the client's request, and Pump for the service that answers it. Without
        // either of them, the wait would run out.
        auto step = [&] {
            RunFrames(1, 0.01f);
            service->Pump();
        };
        // ASSERT leaves only this function. The failure is recorded, but the calling test goes on
        // as if there were no rows, so further failures after this one mean little.
        ASSERT_TRUE(StepUntil([&] { return tables->Done(); }, step));
        // The bundle is opened from a path, so the response must become a file first. The folder
        // is declared before the bundle and therefore destroyed after it.
        TemporaryFolder folder;
        folder.Write("tables", tables->response);
        auto bundle = AssetBundle::Open(folder / "tables");
        for (const RecordType* type : AllRecords()) {
            // Skips types without `use` and the tables of translated texts, which have ".L10N." in
            // their full names.
            if (!type->use || std::string_view(type->name).find(".L10N.") != std::string_view::npos) continue;
            // Cuts the short name at its last "Table": FactoryRecipeTable becomes FactoryRecipe.
            // This is both the file's name in the bundle and the name that tests compare in `see`.
            std::string name(type->ShortName().substr(0, type->ShortName().rfind("Table")));
            auto table = ReadMessage(*type, bundle->Load<TextAsset>("Blueprints/" + name + ".bytes")->text);
            // A table whose Records field isn't a map adds no rows, and no failure either.
            auto rows = GetField(*table, "Records");
            if (auto map = std::get_if<AnyMap>(&rows))
                for (size_t i = 0; i < map->size(); ++i) see(name, *std::get<Ref<Record>>((*map)[i]));
        }
    }

    using Items = std::vector<std::pair<int, int>>; // ref, count

    // Appends the item if the value refers to a RewardItem or a MaterialItem. Numbers, texts and
    // other records add nothing, so callers may pass a field without knowing its type.
    static void AddItem(Items& items, const FieldValue& value) {
        auto record = std::get_if<Ref<Record>>(&value);
        auto reward = record ? As<RewardItem>(*record) : nullptr;
        auto material = record ? As<MaterialItem>(*record) : nullptr;
        if (reward) items.emplace_back(reward->ItemRef, reward->Count);
        if (material) items.emplace_back(material->ItemRef, material->Count);
    }

    // Returns the items in the row's fields whose names contain `word`, except for costs. A field has one item or a
    // list.
    static Items ItemsIn(const Record& row, const std::string& word) {
        Items items;
        for (const Field& field : row.type().Fields()) {
            std::string_view name = field.name;
            // The word may stand anywhere in the name: "Material" finds Material1 and Material2,
            // and "Stuff" finds StuffReward. Names that begin with "Cost" are left out because
            // they hold what the player pays, not what the row gives.
            if (name.find(word) == std::string_view::npos || name.starts_with("Cost")) continue;
            FieldValue value = GetField(row, field);
            // Only fields of records can hold items, so lists of plain numbers are passed over.
            if (auto list = std::get_if<AnyList>(&value); list && field.record)
                for (size_t i = 0; i < list->size(); ++i) AddItem(items, (*list)[i]);
            else if (field.record)
                AddItem(items, value);
        }
        return items;
    }
};

// Otherwise players would sell their goods only at the stall, or would buy goods to fill orders.
TEST_F(Economy, OrdersPayNoLessThanTheStallAndNoMoreThanGoodsCost) {
    using S = Blueprint::Stuff;
    // Pairs the flag that lets a kind of order ask for the goods with the columns for its payment.
    // BoardOrder stands here twice, because special orders of the board share the flag but have
    // their own columns.
    struct {
        bool S::* wanted;
        int S::*coins, S::*exp;
    } kinds[] = {
        {&S::BoardOrder, &S::BoardOrderCoin, &S::BoardOrderExp},
        {&S::BoardOrder, &S::SpBoardOrderCoin, &S::SpBoardOrderExp},
        {&S::RaftOrder, &S::RaftCoin, &S::RaftExp},
        {&S::BoatOrder, &S::BoatHelpCoin, &S::BoatExp},
        {&S::TimeOrder, &S::TimeOrderCoin, &S::TimeOrderExp},
        {&S::WillowOrder, &S::WillowOrderCoin, &S::WillowOrderExp},
        {&S::NpcOrder, &S::NpcOrderCoin, &S::NpcOrderExp},
    };
    // The table of constants stores its values as text.
    const double stall = std::stod(Row<Blueprint::Constant>(Blueprint::ConstantType::RoadShopMaxPriceRatio)->Value);
    for (auto [id, goods] : Table<S>())
        for (auto& kind : kinds) {
            // The columns of a kind that doesn't want these goods aren't checked, whatever they
            // contain.
            if (!((*goods).*kind.wanted)) continue;
            // The difference of the addresses is the index in `kinds`: 0 is the board, 1 its
            // special orders. This needs the loop variable to be a reference.
            SCOPED_TRACE(testing::Message() << goods->Name << ", kind " << &kind - kinds);
            // The bound is rounded down. With a price of 15 and a ratio of 3.5, for example, 52.5
            // becomes 52 and a payment of 52 coins is enough.
            EXPECT_GE((*goods).*kind.coins, int(goods->Price * stall));
            // Twice the price is also the least that a row may charge in
            // ShopsSellGoodsForAtLeastTwiceTheirPrice. So goods bought there for coins can't bring
            // a profit in coins when they fill an order. Whoever changes one factor must change
            // the other.
            EXPECT_LE((*goods).*kind.coins, goods->Price * 2);
            EXPECT_GE((*goods).*kind.exp, goods->Exp);
        }
}

// Otherwise players would have to buy the first ones. They begin with wheat.
TEST_F(Economy, EachNewCropComesWithItsFirstSeeds) {
    // A crop has the same id as the goods that it yields, which are also its seeds.
    for (auto [id, crop] : Table<Blueprint::Crop>()) {
        auto seed = Row<Blueprint::Stuff>(id);
        if (seed->LevLimit == 1) continue;
        // The gift must come with the very level that unlocks the crop. For a LevLimit of 7, the
        // StuffReward of level 7 is searched, and a gift at level 6 or 8 doesn't count.
        auto gifts = OrEmpty(Row<Blueprint::UserLevel>(seed->LevLimit)->StuffReward);
        EXPECT_TRUE(FindBy(gifts, &Orvo::RewardItem::ItemRef, id)) << seed->Name;
    }
}

// Compares three sets of ids: goods that the board draws, goods that the simulated neighbours
// sell, and goods that something uses up. Goods with BoardOrder must be drawn at some level. For
// the others, being sold and being used up must go together.
TEST_F(Economy, EveryGoodIsOrderedOrHasAnotherUse) {
    constexpr int64_t veteran = player + 1;
    std::set<int> ordered;
    service->ActAs(veteran, veteran, [&] {
        CreateGrownPlayer();
        // The fixed seed makes each run draw the same numbers, so a failure can be repeated.
        std::mt19937 dice(1);
        for (auto [level, row] : Table<Blueprint::BoardOrderLevel>()) {
            // PickOrderGoods gets the player's id but no level, so the level is set in the
            // player's record before the draws for it.
            Me().AvatarLevel->Level = int16_t(level);
            const WantedGoods terms{&Blueprint::Stuff::BoardOrder, row->MaxItemQty, row->ValueMin, row->ValueMax};
            // Draws can prove that goods are wanted, but not that they are unwanted. The 1000
            // tries per level keep goods with a small chance from being missed by bad luck.
            for (int i = 0; i < 1000; ++i)
                for (auto& item : PickOrderGoods(veteran, terms, dice)) ordered.insert(item->ItemRef);
        }
    });

    std::set<int> sold, usedUp;
    // Offers depend on the hour, so one moment would show too few. This takes the present hour and
    // the 23 after it for each simulated person.
    AtHome([&] {
        for (auto& person : SimulatedPlayers())
            for (int hour = 0; hour < 24; ++hour)
                for (auto& offer : OffersOf(person, StartOfHour(Now()) + Hours(hour))) sold.insert(offer->StuffRef);
    });
    for (auto [id, animal] : Table<Blueprint::Livestock>()) usedUp.insert(animal->Feed);
    for (auto [id, bait] : Table<Blueprint::FishingFloat>()) usedUp.insert(id);
    for (auto [id, seed] : Table<Blueprint::Flower>()) usedUp.insert(id); // players use some to open the seed
    ForEachRow([&](std::string_view table, const Record& row) {
        if (table == "FactoryRecipe") return; // the product may be useless
        for (auto [ref, count] : ItemsIn(row, "Material")) usedUp.insert(ref);
    });

    // The comparison of two truth values works both ways: goods that are used up but sold by
    // nobody fail just like goods that are sold without a use. Goods that are neither pass.
    for (auto [id, goods] : Table<Blueprint::Stuff>())
        if (goods->BoardOrder)
            EXPECT_TRUE(ordered.contains(id))
                << goods->Name << " is too cheap or too expensive for all orders of its levels, or out of season";
        else
            EXPECT_EQ(usedUp.contains(id), sold.contains(id))
                << goods->Name << " is sold though it has neither BoardOrder=true nor another use, or the reverse";
}

// New goods are expensive, and most orders share their value between several kinds. So without a preference for new ones,
// hardly anybody would want what the last levels have unlocked.
TEST_F(Economy, TheBoardOftenAsksForNewGoods) {
    constexpr int64_t veteran = player + 1;
    // Goods with a LevLimit of 23 or more count as new. One slot is enough, since it is refilled
    // after each refusal.
    constexpr int slot = 2, orders = 300, newSince = 23;
    service->ActAs(veteran, veteran, CreateGrownPlayer);
    // The board must be opened first, so that there is an order in the slot to refuse.
    service->HandleRequestFrom(veteran, veteran, *New<BoardOrderOpenReq>());
    int withNewGoods = 0;
    for (int i = 0; i < orders; ++i) {
        // The refusal puts another order into the same slot, which is examined at once. So the
        // order that the board began with isn't counted.
        service->HandleRequestFrom(veteran, veteran, *Make<BoardOrderItemRefuseReq>(slot));
        service->ActAs(veteran, veteran, [&] {
            auto order = Find(Me().BoardOrderItemList, &BoardOrderItem::SlotNo, slot);
            // The result of any_of adds 0 or 1: an order with three new goods counts once, like an
            // order with one.
            withNewGoods += std::ranges::any_of(order->MaterialList,
                [](auto& item) { return Row<Blueprint::Stuff>(item->ItemRef)->LevLimit >= newSince; });
        });
        service->Skip(Minutes(5)); // then the new order can be refused, too
    }
    // More than 60 of the 300 orders, so at least 61, must ask for something new.
    EXPECT_GT(withNewGoods, orders / 5);
}

TEST_F(Economy, EveryOrderedGoodCanBeObtained) {
    std::set<int> given;
    // Recipes and crops have the id of their product. The other sources name it in a field, so
    // their own ids must not go into the set.
    for (auto [id, recipe] : Table<Blueprint::FactoryRecipe>()) given.insert(id);
    for (auto [id, crop] : Table<Blueprint::Crop>()) given.insert(id);
    for (auto [id, tree] : Table<Blueprint::Tree>()) given.insert(tree->FruitID);
    for (auto [id, animal] : Table<Blueprint::Livestock>()) given.insert(animal->Product->ItemRef);
    for (auto [id, shell] : Table<Blueprint::Shellfish>()) given.insert(shell->Reward);
    for (auto [id, fish] : Table<Blueprint::FishGrade>()) given.insert(fish->StuffReward->ItemRef);
    for (auto [id, goods] : Table<Blueprint::Stuff>())
        EXPECT_TRUE(!goods->BoardOrder || given.contains(id))
            << goods->Name << " has BoardOrder=true, but no recipe, crop, tree, animal or water gives it";
}

TEST_F(Economy, OrdersGrowWithTheLevel) {
    // Compares the middle of the range with the level times a factor, and allows a fifth of
    // deviation. At level 10, the board should be near 170, so 136 to 204 pass. The width of the
    // range isn't checked: 100 to 240 has its middle at 170, too.
    auto expect = [](const char* what, int level, int valueMin, int valueMax, double byLevel) {
        EXPECT_NEAR((valueMin + valueMax) / 2.0, level * byLevel, level * byLevel / 5) << what << " at level " << level;
    };
    for (auto [level, row] : Table<Blueprint::BoardOrderLevel>()) {
        expect("the board", level, row->ValueMin, row->ValueMax, 17);
        expect("a special order", level, row->SpValueMin, row->SpValueMax, 25.5);
    }
    for (auto [level, row] : Table<Blueprint::TimeOrderLevel>())
        expect("a time order", level, row->ValueMin, row->ValueMax, 20);
    for (auto [level, row] : Table<Blueprint::WillowOrderLevel>())
        expect("Willow", level, row->ValueMin, row->ValueMax, 30);
    // These rows have ids of their own, so the level comes from Lv. In the other tables here, the
    // key is the level.
    for (auto [id, row] : Table<Blueprint::RaftOrder>())
        expect("a raft's box", row->Lv, row->ValueMin, row->ValueMax, 6);
    for (auto [level, row] : Table<Blueprint::BoatOrder>()) expect("a boat", level, row->ValueMin, row->ValueMax, 12);
}

// Returns the worth in coins. Hearts and tickets are converted.
static double WorthOf(const Blueprint::DwellerOrderReward& reward) {
    // Rates in coins. Equipment is priced in hearts, and invitations have no price at all, so both
    // need a rate before they can be compared with goods.
    constexpr double heart = 20, invitation = 60;
    using enum Blueprint::DwellerOrderRewardType;
    // The return type must be written out, because some cases return int and others double, and a
    // lambda can't deduce one type from both.
    auto worth = [&]() -> double {
        switch (reward.RewardItemType) {
        case Stuff: return Row<Blueprint::Stuff>(reward.RewardItemId)->Price;
        case Artifact: return Row<Blueprint::Artifact>(reward.RewardItemId)->PriceCoin;
        case Furniture: return Row<Blueprint::Furniture>(reward.RewardItemId)->DisplayShopCoin;
        case Equipment: return Row<Blueprint::Equipment>(reward.RewardItemId)->DisplayShopHeart * heart;
        // Types without a case of their own, tickets among them, count as one invitation, whatever
        // their RewardItemId says.
        default: return invitation;
        }
    };
    // Three pieces of equipment for 5 hearts each, for example, are worth 5 * 20 * 3 = 300 coins.
    return worth() * reward.Qty;
}

TEST_F(Economy, DwellersBringThingsWorthTwiceTheGoodsThatTheyTook) {
    // Returns the average worth, weighted by the chance of each reward. A reward worth 100 with
    // ratio 3 and one worth 200 with ratio 1 give 500 / 4 = 125. A group without rows gives 0 / 0,
    // which isn't a number and fails both checks below.
    auto worthOfGroup = [](int group) {
        double worth = 0, ratios = 0;
        for (auto [id, reward] : Table<Blueprint::DwellerOrderReward>())
            if (reward->RewardGroup == group) {
                worth += WorthOf(*reward) * reward->RandomRatio;
                ratios += reward->RandomRatio;
            }
        return worth / ratios;
    };
    for (auto [goods, order] : Table<Blueprint::DwellerOrder>()) {
        const double expected = Row<Blueprint::Stuff>(goods)->Price * 2;
        double before = 0;
        // The order from B to S matters, because each group must beat the one before it. For goods
        // with a price of 50, all three averages must lie between 80 and 120 and still rise.
        for (int group : {order->RewardGroupB, order->RewardGroupA, order->RewardGroupS}) {
            EXPECT_NEAR(worthOfGroup(group), expected, expected / 5) << "group " << group;
            EXPECT_GT(worthOfGroup(group), before) << "the better grade earns less in group " << group;
            before = worthOfGroup(group);
        }
    }
}

// The mixer's screen promises a better chance for finer decorations.
TEST_F(Economy, TheMixerValuesFinerDecorationsMoreAndMakesNothingCertain) {
    std::vector<Ref<Blueprint::Artifact>> mixable;
    for (auto [id, row] : Table<Blueprint::Artifact>())
        if (row->Shop && row->MixerValue > 0) mixable.push_back(row);
    // Rows with equal FieldPoint keep the table's order, and the loop below then forbids that
    // MixerValue falls within them, too.
    std::ranges::stable_sort(mixable, {}, [](auto& row) { return row->FieldPoint; });
    for (size_t i = 1; i < mixable.size(); ++i)
        EXPECT_GE(mixable[i]->MixerValue, mixable[i - 1]->MixerValue) << mixable[i]->Exterior;
    int best = 0;
    // After the check above, the last decoration has the highest value. Putting it into each slot
    // gives the best mix that is possible: with a value of 100 and bonuses of 0, 10 and 20, that
    // would be 330.
    for (auto [id, slot] : Table<Blueprint::ArtifactMixerSlot>()) best += mixable.back()->MixerValue + slot->BonusValue;
    // The loop would also accept equal values throughout. This demands a rise somewhere.
    EXPECT_GT(mixable.back()->MixerValue, mixable.front()->MixerValue);
    EXPECT_LT(best, Row<Blueprint::ArtifactMixer>(1)->ArtifactRatio);
}

TEST_F(Economy, CraftingIsCheaperThanBuying) {
    using enum Blueprint::CraftDesignType;
    struct Price {
        int coins, hearts;
    };
    for (auto [id, design] : Table<Blueprint::CraftDesign>()) {
        // Materials are priced in the same table as the product, which the design's type selects.
        // Types other than equipment and furniture are looked up as artifacts.
        auto priceOf = [type = design->Type](int ref) -> Price {
            if (type == Equipment) return {0, Row<Blueprint::Equipment>(ref)->DisplayShopHeart};
            if (type == Furniture) return {Row<Blueprint::Furniture>(ref)->DisplayShopCoin, 0};
            return {Row<Blueprint::Artifact>(ref)->PriceCoin, Row<Blueprint::Artifact>(ref)->PriceHeart};
        };
        // The price of the design itself is included, so crafting must pay off even for a player
        // who uses the design once.
        Price cost{design->CostCoin + design->CraftDesignCoin, design->CraftDesignHeart};
        for (auto& material : {design->Material1, design->Material2}) {
            if (!material) continue;
            cost.coins += priceOf(material->ItemRef).coins * material->Count;
            cost.hearts += priceOf(material->ItemRef).hearts * material->Count;
        }
        Price shop = priceOf(design->Product);
        // A currency that the shop doesn't take isn't compared. If the shop asks for 500 coins and
        // no hearts, a design for 300 coins and 4 hearts passes.
        EXPECT_TRUE(shop.coins == 0 || cost.coins < shop.coins) << "design " << id;
        EXPECT_TRUE(shop.hearts == 0 || cost.hearts < shop.hearts) << "design " << id;
    }
}

TEST_F(Economy, ShopsSellGoodsForAtLeastTwiceTheirPrice) {
    ForEachRow([](std::string_view table, const Record& row) {
        auto cost = row.type().Find("CostCoin");
        int worth = 0;
        // Adds up the goods that the row gives; ItemsIn leaves out those that it costs. Ids that
        // aren't in the table of goods are ignored.
        for (auto [ref, count] : ItemsIn(row, "Stuff"))
            if (auto goods = Row<Blueprint::Stuff>(ref)) worth += goods->Price * count;
        int coins = cost ? int(std::get<int64_t>(GetField(row, *cost))) : 0;
        // Rows without a price in coins pass. A row that gives 3 goods with a price of 10 must
        // cost at least 60 coins.
        EXPECT_TRUE(coins == 0 || coins >= 2 * worth) << table << ": " << Text(row);
    });
}

TEST_F(Economy, EveryTicketAndMaterialIsGivenBySomeRow) {
    // Tickets that players get in other ways: a red rose is a rosebud that a guest has left.
    const std::set<std::string> toCome = {"RedRose"};
    std::set<int> given;
    ForEachRow([&](std::string_view, const Record& row) {
        for (auto [ref, count] : ItemsIn(row, "Ticket")) given.insert(ref);
        // TicketRef is a bare number rather than an item, so ItemsIn can't find it.
        if (auto ref = row.type().Find("TicketRef")) given.insert(int(std::get<int64_t>(GetField(row, *ref))));
    });
    // These rows keep the type and the id in two plain fields, which the search by names misses.
    for (auto [id, reward] : Table<Blueprint::DwellerOrderReward>())
        if (reward->RewardItemType == Blueprint::DwellerOrderRewardType::Ticket) given.insert(reward->RewardItemId);
    for (auto [id, ticket] : Table<Blueprint::Ticket>()) {
        // A price in crystals, or a craft design with the ticket's id, counts as a source, too.
        bool isGiven = given.contains(id) || ticket->Crystal > 0 || Row<Blueprint::CraftDesign>(id);
        // Exactly one of the two must be true. So the list of exceptions can't go stale: a ticket
        // that gets a source must leave it.
        EXPECT_NE(isGiven, toCome.contains(ticket->Name))
            << ticket->Name << (isGiven ? " is given now: take it out of toCome" : " is given by no row");
    }

    std::set<std::string> dropped;
    // Animals that are unlocked by level 8 must together drop exactly these nine materials. An
    // additional one fails just like a missing one.
    for (auto [id, drop] : Table<Blueprint::AnimalRewardSeq>())
        if (Row<Blueprint::Animal>(drop->AnimalId)->LevLimit <= 8)
            dropped.insert(Row<Blueprint::Stuff>(drop->SpecialReward)->Name);
    EXPECT_EQ(dropped,
        (std::set<std::string>{"Brick", "Hammer", "LandDeed", "Nail", "Paint", "Plank", "Rope", "Saw", "Shovel"}));
}

// The cards of the dwellers name these two sources.
TEST_F(Economy, EachInvitationIsAPrizeOfTheThemeStoreAndOfTheCapsules) {
    for (auto [id, ticket] : Table<Blueprint::Ticket>()) {
        if (ticket->Type != Blueprint::TicketType::Dweller) continue;
        // The type is compared as well, because the number alone could mean an item of another
        // kind.
        auto isDrawn = [id](auto& prize) {
            return prize.RewardType == Blueprint::ThemeShopItemType::Ticket && prize.RewardID == id;
        };
        auto isInCapsule = [id](auto& prize) {
            return prize.Type == Blueprint::GachaItemType::Ticket && prize.Stuff == id;
        };
        EXPECT_TRUE(FindRow<Blueprint::ThemeShopPickSet>(isDrawn)) << ticket->Name;
        EXPECT_TRUE(FindRow<Blueprint::Gacha>(isInCapsule)) << ticket->Name;
    }
}

TEST_F(Economy, SavedTicketsCanBuySomething) {
    std::set<int64_t> taken;
    ForEachRow([&](std::string_view, const Record& row) {
        // ItemsIn can't be used here, because it skips names that begin with "Cost". The field may
        // hold an item or a bare id: AddItem ignores the number, and get_if ignores the record.
        for (const char* name : {"CostTicket", "MaterialTicket"}) {
            auto field = row.type().Find(name);
            if (!field) continue;
            FieldValue cost = GetField(row, *field);
            Items items;
            AddItem(items, cost);
            for (auto [ref, count] : items) taken.insert(ref);
            if (auto ref = std::get_if<int64_t>(&cost)) taken.insert(*ref);
        }
    });
    using Kind = Blueprint::TicketType;
    // Tickets of other types pass unchecked.
    for (auto [id, ticket] : Table<Blueprint::Ticket>())
        for (Kind kind : {Kind::Event, Kind::Skill, Kind::Social, Kind::ThemeCoin})
            EXPECT_TRUE(ticket->Type != kind || taken.contains(id)) << ticket->Name;
}

TEST_F(Economy, TheSeasonsDecorationsAreWorthTheirTickets) {
    constexpr double ticket = 5, heart = 20, crystal = 60; // in coins
    for (auto [id, offer] : Table<Blueprint::SeasonShopEventSlot>()) {
        if (!offer->Artifact) continue;
        auto prop = Row<Blueprint::Artifact>(offer->Artifact->ItemRef);
        // 100 coins, 5 hearts and 1 crystal, for example, make 260 coins, which justifies a cost
        // of up to 52 tickets.
        double price = prop->PriceCoin + prop->PriceHeart * heart + prop->PriceCrystal * crystal; // 0: no shop sells it
        EXPECT_TRUE(price == 0 || price >= offer->CostTicketQty * ticket) << prop->Exterior;
    }
}

// The coins and the experience per day are those of a player who works on the farm three times a day.
TEST_F(Economy, ThereIsAlwaysSomethingToSaveFor) {
    constexpr double coinsADay = 18000, expADay = 10000, daysAtTheTop = 14;
    constexpr int thriftEnds = 20; // up to this level, players spend everything on the farm
    // The savings start with the income of the two weeks at the top, 252000 coins. The loop adds
    // the income on the way there.
    double earned = coinsADay * daysAtTheTop, cost = 0, dearest = 0;
    for (auto [level, row] : Table<Blueprint::UserLevel>()) {
        if (level <= thriftEnds) continue;
        // The experience for a level tells how many days it takes: 25000 points are 2.5 days,
        // which bring 45000 coins.
        earned += row->Exp / expADay * coinsADay;
        // Each level above 20 must open at least one decoration that shops sell for coins.
        auto wonder =
            FindRow<Blueprint::Artifact>([&](auto& a) { return a.Shop && a.LevLimit == level && a.PriceCoin; });
        ASSERT_TRUE(wonder) << "level " << level;
        double days = wonder->PriceCoin / coinsADay;
        // With 18000 coins a day, this allows prices above 13500 and below 135000.
        EXPECT_TRUE(days > 0.75 && days < 7.5) << wonder->Exterior << " takes " << days << " days";
        EXPECT_GT(wonder->PriceCoin, dearest) << wonder->Exterior << " costs less than what an earlier level opens";
        dearest = wonder->PriceCoin;
        cost += dearest;
    }
    EXPECT_GT(cost, earned) << "something must be left to buy two weeks after the last level";
}

// If a grade has a price, its screen shows no materials.
TEST_F(Economy, ABuildingsGradeCostsCoinsOrMaterials) {
    // The two tables have rows of different types, so the lambda is generic. It needs only Price,
    // Material1 and Exterior.
    auto check = [](const auto& table) {
        for (auto [id, grade] : table) EXPECT_TRUE(grade->Price == 0 || !grade->Material1) << grade->Exterior;
    };
    check(Table<Blueprint::Aquarium>());
    check(Table<Blueprint::Shop>());
}

// The first factory exists from the beginning, and can't be built.
TEST_F(Economy, NoAchievementAsksForMoreThanATownHasRoomFor) {
    // Starts at -1 for the factory that exists already. A limit of 0 means that there is no such
    // copy: kinds with the limits 1, 5, 0 and 3, 0, 0 allow three factories, of which two can be
    // built.
    int factories = -1;
    for (auto [id, kind] : Table<Blueprint::Factory>())
        for (int level : {kind->LevLimit1, kind->LevLimit2, kind->LevLimit3}) factories += level > 0;
    const int lots = int(Table<Blueprint::Site>().size());
    for (auto [id, step] : Table<Blueprint::Achievement>()) {
        using Action = Blueprint::AchievementAction;
        // Other actions have no natural limit here, so their target is compared with itself and
        // passes.
        const int most = step->AchievementAction == Action::FactoryComplete ? factories
                         : step->AchievementAction == Action::SiteOpen      ? lots
                                                                            : step->TargetCount;
        EXPECT_LE(step->TargetCount, most) << "achievement " << id;
    }
}

TEST_F(Economy, NoLevelGivesOrOffersTicketsThatItCannotUse) {
    // A ticket for level 10 that is given at level 9 fails. Rows without tickets pass, since
    // OrEmpty yields an empty list for them.
    auto expectUsable = [](int level, auto& tickets) {
        for (auto& item : OrEmpty(tickets))
            EXPECT_LE(Row<Blueprint::Ticket>(item->ItemRef)->LevLimit, level) << "level " << level;
    };
    for (auto [level, row] : Table<Blueprint::UserLevel>()) expectUsable(level, row->TicketReward);
    for (auto [level, offer] : Table<Blueprint::LevelChanceShop>()) expectUsable(level, offer->Ticket);
}

TEST_F(Economy, EveryLevelUnlocksSomething) {
    std::set<int64_t> levels;
    ForEachRow([&](std::string_view table, const Record& row) {
        // The prefix also covers numbered fields such as LevLimit1. ActionPermit is the exception
        // that calls its level just Level.
        for (const Field& field : row.type().Fields())
            if (std::string_view(field.name).starts_with("LevLimit") ||
                (table == "ActionPermit" && field.name == std::string_view("Level")))
                levels.insert(std::get<int64_t>(GetField(row, field)));
    });
    // Level 1 is left out because players begin there. Unused limits of 0 in the set do no harm.
    for (int level = 2; level <= 30; ++level) EXPECT_TRUE(levels.contains(level)) << level;
}
}
