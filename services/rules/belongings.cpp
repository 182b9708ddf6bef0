/*
 * Changes what a player owns and reports the new amounts. Pay and Spend negate their amount and
 * pass it to Earn and Gain, so one path serves both directions. Gain picks the function for the
 * stock, which looks up the item's row, lets a Shelf change the count in the player's list and
 * then reports it. A shortage is thrown before that count changes. GainRewards finds money and
 * items in a record by the names of its fields and sends them down the same path.
 */
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "services/rules/player.h"
#include <utility>

namespace Rules {
// ---- money

template<class Change> static void ChangeMoney(int32_t& held, int delta, Refusal lack) {
    // Checks before changing anything, so a refused payment leaves the purse as it was. `lack`
    // lists several names because responses name the same shortage differently.
    if (held + delta < 0) throw lack;
    // A change of 0 is neither stored nor reported. The first argument is the new amount, the
    // second the difference.
    if (delta) Tell(Make<Change>(held += delta, delta));
}

void Earn(Money money, int amount) {
    auto& purse = *Me().AvatarMoney;
    if (money == Coin)
        ChangeMoney<AvatarMoneyChangeCoin>(
            purse.Coin, amount, {{"UnderflowCoin", "UnderflowMoney", "UnderflowCoinCrystal", "BadCostMoney"}});
    else if (money == Crystal)
        ChangeMoney<AvatarMoneyChangeCrystal>(purse.Crystal, amount,
            {{"UnderflowCrystal", "NotEnoughCrystal", "UnderflowMoney", "UnderflowCoinCrystal", "UnderflowCrystalHeart",
                "UnderflowCrystalOrHeart", "BadCostMoney", "BadCost"}});
    else
        ChangeMoney<AvatarMoneyChangeHeart>(purse.Heart, amount,
            {{"UnderflowHeart", "UnderflowMoney", "UnderflowCrystalHeart", "UnderflowCrystalOrHeart", "BadCostMoney"}});
}

// Earn throws if the player has too little, so the deed is announced only for crystals that were
// really paid. A price of 0 doesn't count as a deed.
void Pay(Money money, int amount) {
    Earn(money, -amount);
    if (money == Crystal && amount > 0) AnnounceDeed(Blueprint::MoneyAchieveEventAction::CrystalConsume, 0, amount);
}

// ---- stocks

namespace {
// A list in the player's bag that counts items. It has no entries with a count of 0.
template<class Item, class Count> struct Shelf {
    List<Ref<Item>> items;
    // These two say which fields of Item hold the row's ID and the count, so that one template
    // serves lists whose fields have different names.
    int32_t Item::* ref;
    Count Item::* count;

    int CountOf(int wanted) const {
        auto item = Find(items, ref, wanted);
        return item ? (*item).*count : 0;
    }

    int Total() const {
        int total = 0;
        for (auto& item : items) total += (*item).*count;
        return total;
    }

    // Returns the new count.
    int Change(int wanted, int delta, Refusal lack) const {
        // With 3 pieces held, a delta of -3 gives 0 and removes the entry, while -4 gives -1 and
        // throws `lack`. Both checks come before the list is touched, so a throw leaves it
        // unchanged.
        int held = CountOf(wanted) + delta;
        if (held < 0) throw lack;
        // Count can be narrower than int. In 16 bits, 32767 + 1 would be stored as a negative
        // number.
        if (!std::in_range<Count>(held))
            throw std::range_error("the count of " + std::to_string(wanted) + " is too large");
        auto item = Find(items, ref, wanted);
        if (!item) item = Add(items, Make<Item>(wanted));
        (*item).*count = Count(held);
        if (held == 0) Remove(items, item);
        return held;
    }
};
// Lets the functions below write Shelf{...} and have Item and Count deduced from the pointers to
// the fields.
template<class Item, class Count> Shelf(List<Ref<Item>>, int32_t Item::*, Count Item::*) -> Shelf<Item, Count>;

// A type of its own, so that the Gain for reward items can ignore a missing row while other logic
// errors still get through.
struct UnknownItem : std::logic_error {
    using logic_error::logic_error;
};

template<class R> Ref<R> KnownRow(int ref) {
    auto row = Row<R>(ref);
    return row ? row : throw UnknownItem(std::string("no ") + New<R>()->type().name + " " + std::to_string(ref));
}

// Throws UnknownItem if the goods have no row, so OwnedCount and the changes of goods do so, too.
bool LiesInSilo(int stuffRef) { return KnownRow<Blueprint::Stuff>(stuffRef)->Type == Blueprint::StuffType::Silo; }

Ref<ClothBag> BagFor(int equipmentRef) {
    // Compares names, not values: the bag for an item is the one whose ClothBagType is spelled
    // like the item's Socket.
    std::string socket = Name(KnownRow<Blueprint::Equipment>(equipmentRef)->Socket);
    for (auto& bag : Me().ClothBagList)
        if (Name(bag->ClothBagType) == socket) return bag;
    throw std::logic_error("there is no bag for clothes of the type " + socket);
}

auto SiloShelf() { return Shelf{Me().Silo->SiloItemList, &SiloItem::SiloItemRef, &SiloItem::SiloItemCount}; }
auto BarnShelf() { return Shelf{Me().Barn->BarnItemList, &BarnItem::BarnItemRef, &BarnItem::BarnItemCount}; }
auto TicketShelf() { return Shelf{Me().TicketList, &TicketItem::TicketRef, &TicketItem::Count}; }
auto FurnitureShelf() {
    return Shelf{Me().Furniture->FurnitureItemList, &FurnitureItem::FurnitureRef, &FurnitureItem::ItemCount};
}
auto ArtifactShelf() {
    return Shelf{Me().Artifact->ArtifactItemList, &ArtifactItem::ArtifactRef, &ArtifactItem::ItemCount};
}
auto SpecialtyShelf() { return Shelf{Me().SpecialtyItemList, &SpecialtyItem::SpecialtyRef, &SpecialtyItem::ItemCount}; }
auto ClothShelf(Ref<ClothBag> bag) {
    return Shelf{bag->ItemList, &ClothBagItem::EquipmentRef, &ClothBagItem::ItemCount};
}

// Leaves out goods whose row an update has removed. Players can't see them, so they take no room either.
int16_t TotalOfGoods(auto shelf) {
    int total = 0;
    for (auto& item : shelf.items)
        if (Row<Blueprint::Stuff>((*item).*shelf.ref)) total += (*item).*shelf.count;
    return int16_t(total);
}

// Adds `delta` pieces to the silo or the barn, whose TypeCount is `total`, and reports the change.
template<class Change> void ChangeStore(auto shelf, int16_t& total, int ref, int delta) {
    int held = shelf.Change(ref, delta,
        {{"UnderflowMaterial", "UnderflowStuff", "UnderflowStorage", "UnderflowStorageItem", "UnderflowSupplyItem",
            "UnderflowItem"}});
    // Counts again instead of adding `delta`, so that the total keeps leaving out goods without a
    // row, as it does on arrival.
    total = TotalOfGoods(shelf);
    Tell(Make<Change>(ref, held, delta, total));
}

void ChangeGoodsEvenIfFull(int ref, int delta) {
    if (LiesInSilo(ref))
        ChangeStore<SiloItemChangeCount>(SiloShelf(), Me().Silo->TypeCount, ref, delta);
    else
        ChangeStore<BarnItemChangeCount>(BarnShelf(), Me().Barn->TypeCount, ref, delta);
}

void ChangeGoods(int ref, int delta) {
    int room = LiesInSilo(ref) ? Me().Silo->SiloCapacity - Me().Silo->TypeCount
                               : Me().Barn->BarnCapacity - Me().Barn->TypeCount;
    // The store can already be too full, which makes `room` negative. With a capacity of 50 and 55
    // pieces, `room` is -5; without the test for a positive delta, even spending 3 pieces would
    // count as an overflow, because -3 > -5. If the response has no result for a full store, the
    // goods are added anyway.
    if (delta > 0 && delta > room)
        RefuseIfPossible({{"OverflowStorage", "OverflowStuff", "OverflowStuffCapacity", "OverflowSiloStorage"}});
    ChangeGoodsEvenIfFull(ref, delta);
}

// Adds the item to `everOwned`, because collections count everything that the player has ever owned.
template<class Change> void NoteAsOwned(List<int32_t> everOwned, int ref) {
    // Each item is recorded and reported only once, however often the player gets it again.
    if (std::ranges::count(everOwned, ref)) return;
    everOwned.push_back(ref);
    auto change = Make<Change>();
    // The name of the list differs between the Change types, so it is reached by position. The
    // first field of a Change type used here must therefore be its list.
    std::get<AnyList>(GetField(*change, change->type().fields[0])).Add(int64_t(ref));
    Tell(change);
}

void ChangeTickets(int ref, int delta) {
    // Called only for its exception: an unknown ticket must not get into the player's list. The
    // functions for furniture, artifacts and specialties begin in the same way.
    KnownRow<Blueprint::Ticket>(ref);
    int held = TicketShelf().Change(
        ref, delta, {{"UnderflowTicket", "UnderflowMaterialTicket", "UnderflowMoney", "BadCostTicket"}});
    Tell(Make<TicketItemChangeCount>(ref, held, delta));
}

void ChangeFurniture(int ref, int delta) {
    KnownRow<Blueprint::Furniture>(ref);
    int held = FurnitureShelf().Change(ref, delta, {{"UnderflowFurniture", "UnderflowFurnitureItem"}});
    Tell(Make<FurnitureItemChangeCount>(ref, held, delta));
    NoteAsOwned<FurnitureChangeRecordAdd>(Me().FurnitureRecord->FurnitureList, ref);
}

void ChangeArtifacts(int ref, int delta) {
    KnownRow<Blueprint::Artifact>(ref);
    int held = ArtifactShelf().Change(ref, delta, {{"UnderflowArtifact", "UnderflowArtifactList"}});
    Tell(Make<ArtifactItemChangeCount>(ref, held, delta));
    NoteAsOwned<ArtifactChangeRecordAdd>(Me().ArtifactRecord->ArtifactList, ref);
}

void ChangeSpecialties(int ref, int delta) {
    KnownRow<Blueprint::Specialty>(ref);
    int held = SpecialtyShelf().Change(ref, delta, {{"UnderflowSpecialtyCount", "UnderflowMaterialSpecialty"}});
    Tell(Make<SpecialtyItemChangeCount>(ref, held, delta));
}

void ChangeClothes(int ref, int delta) {
    auto bag = BagFor(ref);
    // The capacity limits the pieces of all clothes in this bag together, not the pieces of one
    // kind. With a capacity of 20 and 19 pieces in the bag, 2 more are too many.
    if (delta > 0 && ClothShelf(bag).Total() + delta > Row<Blueprint::ClothBag>(bag->ClothBagRef)->Capacity)
        RefuseIfPossible({{"OverflowClothBag", "OverflowBagItem"}});
    int held = ClothShelf(bag).Change(ref, delta, {{"UnderflowEquipment", "BadEquipmentRef"}});
    Tell(Make<ClothBagChangeItemCount>(bag->ClothBagType, ref, held, delta));
    NoteAsOwned<ClothBagChangeRecordAdd>(Me().ClothRecord->ClothList, ref);
}

Stock StockNamedIn(std::string_view field) {
    // The name can stand anywhere in the field's name, so TicketReward and RewardTicket both lead
    // to the tickets. If a name contained two stocks, the first in this list would win.
    for (auto [name, stock] :
        {std::pair{"Stuff", Stock::Stuff}, {"Ticket", Stock::Ticket}, {"Furniture", Stock::Furniture},
            {"Artifact", Stock::Artifact}, {"Specialty", Stock::Specialty}, {"Equipment", Stock::Equipment}})
        if (field.find(name) != field.npos) return stock;
    throw std::logic_error("no stock contains the items of " + std::string(field));
}
}

int OwnedCount(Stock stock, int ref) {
    switch (stock) {
    case Stock::Stuff: return LiesInSilo(ref) ? SiloShelf().CountOf(ref) : BarnShelf().CountOf(ref);
    case Stock::Ticket: return TicketShelf().CountOf(ref);
    case Stock::Furniture: return FurnitureShelf().CountOf(ref);
    case Stock::Artifact: return ArtifactShelf().CountOf(ref);
    case Stock::Specialty: return SpecialtyShelf().CountOf(ref);
    case Stock::Equipment: return ClothShelf(BagFor(ref)).CountOf(ref);
    }
    return 0;
}

void Gain(Stock stock, int ref, int count) {
    // Returns before any row is looked up, so an item with a count of 0 neither throws nor gets
    // into the records of owned items.
    if (count == 0) return;
    switch (stock) {
    case Stock::Stuff: return ChangeGoods(ref, count);
    case Stock::Ticket: return ChangeTickets(ref, count);
    case Stock::Furniture: return ChangeFurniture(ref, count);
    case Stock::Artifact: return ChangeArtifacts(ref, count);
    case Stock::Specialty: return ChangeSpecialties(ref, count);
    case Stock::Equipment: return ChangeClothes(ref, count);
    }
}

// `count` must not be negative, or the player would gain the items. Callers that take it from a
// request have to check it first.
void Spend(Stock stock, int ref, int count) { Gain(stock, ref, -count); }

void Gain(int stuffRef, int count) { Gain(Stock::Stuff, stuffRef, count); }

// Skips the check for room, so the TypeCount of the store can rise above its capacity.
void GainEvenIfFull(int stuffRef, int count) { ChangeGoodsEvenIfFull(stuffRef, count); }

void Spend(int stuffRef, int count) { Spend(Stock::Stuff, stuffRef, count); }

void Gain(Ref<RewardItem> item, Stock stock) try {
    if (item) Gain(stock, item->ItemRef, item->Count);
} catch (const UnknownItem&) {} // old mail may contain an item that an update has removed

// Unlike the Gain for rewards, this lets UnknownItem through: a cost whose row is missing isn't
// waived.
void Spend(Ref<MaterialItem> item, Stock stock) {
    if (item) Spend(stock, item->ItemRef, item->Count);
}

void GainRewards(const Record& rewards) {
    // Not every record has all three fields. Those that it lacks are passed over.
    for (auto [name, money] : {std::pair{"Coin", Coin}, {"Crystal", Crystal}, {"Heart", Heart}})
        if (auto field = rewards.type().Find(name)) Earn(money, int(std::get<int64_t>(GetField(rewards, *field))));
    for (const Field& field : rewards.type().Fields()) {
        bool holdsItems = field.record && field.record->ShortName() == "RewardItem";
        if (!holdsItems || std::string_view(field.name).starts_with("Cost")) continue;
        // An item whose row is gone is skipped inside Gain, so the player still gets the remaining
        // rewards.
        for (auto& item : RecordsIn(rewards, field)) Gain(As<RewardItem>(item), StockNamedIn(field.name));
    }
}

ON(Arrival) { // an update may have removed rows of goods, or brought them back
    // ChangeGoods computes the free room from TypeCount, so both totals must match the present
    // table before goods are added.
    Me().Silo->TypeCount = TotalOfGoods(SiloShelf());
    Me().Barn->TypeCount = TotalOfGoods(BarnShelf());
}
}
