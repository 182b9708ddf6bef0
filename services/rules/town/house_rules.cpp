// The house, and everything in its room. A piece of furniture is either in storage or in the room. A covering stays in
// storage, and one is enough for any number of slots. Positions aren't checked.
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/quest.h"
#include "protocol/town.h"
#include "services/rules/player.h"
#include "state/town/room_layout.h"

namespace Rules {
using Blueprint::Direction;
using Blueprint::FurnitureType;

// Furnishes, covers and enlarges the player's house, and sets up the rooms of new and grown
// players. Furniture moves between the stock and DecoItemList, and InteriorPoint changes along
// with it. Walls, floor and partitions share one template, which keeps at most one entry per
// numbered slot and takes the slots from the layout of the current house. Slot numbers are
// therefore tied to HouseRef: an upgrade saves the old layout, switches the row and then carries
// positions and coverings over. The house must exist before any of this runs.
static House& MyHouse() { return *MyTown().House; }

// Worked out afresh from the current HouseRef, so calls before and after a change of house give
// the old and the new layout.
static RoomLayout LayoutOfMyRoom() { return RoomLayout::Of(*Row<Blueprint::House>(MyHouse().HouseRef)); }

// ---- furniture

static Ref<DecoItem> PutIntoRoom(int furnitureRef, Ref<GrPos3> pos, Direction direction) {
    auto& house = MyHouse();
    // The piece must be in stock. Its row must exist as well, because the next line reads it
    // unchecked.
    Spend(Stock::Furniture, furnitureRef, 1);
    house.InteriorPoint += Row<Blueprint::Furniture>(furnitureRef)->InteriorPoint;
    return Add(house.DecoItemList,
        Make<DecoItem>(NextNo(house.DecoItemList, &DecoItem::ItemNo), furnitureRef, pos, direction));
}

static void TakeOutOfRoom(Ref<DecoItem> item) {
    auto row = Row<Blueprint::Furniture>(item->ItemRef);
    if (!row) return; // an update has removed the row: the furniture isn't shown, and stays in case the row returns
    // Undoes PutIntoRoom step by step: the entry, its points and the piece in stock. A change to
    // one of the two functions needs its counterpart in the other.
    Remove(MyHouse().DecoItemList, item);
    MyHouse().InteriorPoint -= row->InteriorPoint;
    Gain(Stock::Furniture, item->ItemRef, 1);
}

static Ref<DecoItem> DecoItemOf(int itemNo) {
    return Need(Find(MyHouse().DecoItemList, &DecoItem::ItemNo, itemNo), DecoItemResult::BadDecoItemNo);
}

static void ShowDecoItemMoved(Ref<DecoItem> item) {
    TellTown(Make<DecoItemChangeMove>(item->ItemNo, item->Pos, item->Direction));
}

RULE(DecoItemAdd) {
    auto row = Need(Row<Blueprint::Furniture>(req.FurnitureRef), DecoItemResult::BadItemRef);
    // Coverings are refused here because they go through Surface, which doesn't take them out of
    // stock.
    Need(row->Type == FurnitureType::Furniture, DecoItemResult::BadFurnitureType);
    TellTown(Make<DecoItemChangeAdd>(PutIntoRoom(row->ID, req.Pos, req.Direction)));
    TellTown(Make<HouseChangeInteriorPoint>(MyHouse().InteriorPoint));
    // Announces the total of the room, not the gain from this piece.
    AnnounceDeed(Blueprint::MainQuestActionType::InteriorPointPossess, 0, MyHouse().InteriorPoint);
}

RULE(DecoItemMove) {
    auto item = DecoItemOf(req.DecoItemNo);
    Place(*item, req);
    ShowDecoItemMoved(item);
}

RULE(DecoItemRemove) {
    TakeOutOfRoom(DecoItemOf(req.DecoItemNo));
    TellTown(Make<DecoItemChangeRemove>(req.DecoItemNo));
    TellTown(Make<HouseChangeInteriorPoint>(MyHouse().InteriorPoint));
}

RULE(HouseInteriorRemoveAll) {
    auto& house = MyHouse();
    // Loops over a copy, because TakeOutOfRoom removes entries from the list itself.
    for (auto& item : std::vector(house.DecoItemList.begin(), house.DecoItemList.end())) TakeOutOfRoom(item);
    // Coverings are simply dropped. Nothing goes back to the stock, since using them took nothing
    // out.
    house.WallPaperList.clear();
    house.LinoleumList.clear();
    house.PartitionList.clear();
    TellTown(Make<HouseChangeInteriorRemoveAll>());
    TellTown(Make<HouseChangeInteriorPoint>(house.InteriorPoint));
}

// ---- coverings

namespace {
// The walls, the floor or the partitions of the room. `covered` has an entry for each slot that isn't bare.
template<class Entry> struct Surface {
    // The functions below change this list and hand nothing back, so it has to share its content
    // with the list of the house.
    List<Ref<Entry>> covered;
    FurnitureType type;
    RoomLayout::Slots slots;

    void Cover(int slotNo, int furnitureRef) const { // `furnitureRef` 0: bare
        // Slots are numbered from 1, so with 20 slots both 0 and 21 are refused.
        Need(slotNo >= 1 && slotNo <= std::ssize(slots), LinoleumResult::BadSlotNo);
        // The old covering goes first, which keeps the slot to a single entry and already does the
        // whole job when the slot is to be bare.
        Remove(covered, Find(covered, &Entry::SlotNo, int16_t(slotNo)));
        if (furnitureRef == 0) return;
        auto row = Need(Row<Blueprint::Furniture>(furnitureRef), LinoleumResult::BadFurnitureRef);
        Need(row->Type == type, LinoleumResult::BadFurnitureType);
        // Checks ownership without spending, so the same piece passes again for the next slot.
        Need(OwnedCount(Stock::Furniture, furnitureRef) > 0, LinoleumResult::UnderflowFurnitureItem);
        Add(covered, Make<Entry>(slotNo, furnitureRef));
    }

    void Replace(List<Ref<Entry>> entries) const {
        // Slots that aren't in the request keep their covering.
        for (auto& entry : entries) Cover(entry->SlotNo, entry->FurnitureRef);
    }

    void CoverAll(int furnitureRef) const {
        for (int slotNo = 1; slotNo <= std::ssize(slots); ++slotNo) Cover(slotNo, furnitureRef);
    }

    void Uncover(int furnitureRef) const {
        erase_if(covered, [=](auto& entry) { return entry->FurnitureRef == furnitureRef; });
    }

    // Call this after the room has grown. Each slot gets the covering of the old slot `origin(slot)`.
    template<class F> void Regrow(const RoomLayout::Slots& oldSlots, F origin) const {
        // The old entries are copied out before the list is cleared, as the new ones are made from
        // them.
        std::vector<Ref<Entry>> before(covered.begin(), covered.end());
        covered.clear();
        for (int slotNo = 1; auto slot : slots) {
            // Several new slots can lead to the same old one. If new slots 4 and 5 both come from
            // old slot 3, each gets its covering. A slot with no matching entry stays bare.
            int oldNo = RoomLayout::NumberOf(oldSlots, origin(slot));
            for (auto& entry : before)
                if (entry->SlotNo == oldNo) Add(covered, Make<Entry>(slotNo, entry->FurnitureRef));
            ++slotNo;
        }
    }
};

// The slots reflect the house at the time of the call, so after an upgrade these must be called
// anew.
Surface<WallPaper> MyWalls() { return {MyHouse().WallPaperList, FurnitureType::Wallpaper, LayoutOfMyRoom().Walls()}; }
Surface<Linoleum> MyFloor() { return {MyHouse().LinoleumList, FurnitureType::Linoleum, LayoutOfMyRoom().Floor()}; }
Surface<Partition> MyPartitions() {
    return {MyHouse().PartitionList, FurnitureType::Partition, LayoutOfMyRoom().Partitions()};
}

template<class Change, class Entries> void ShowSlots(Entries Change::* list, Entries entries) {
    auto change = Make<Change>();
    (*change).*list = entries;
    // An empty list sends nothing, so this can't be used to report that a surface has become bare.
    if (!entries.empty()) TellTown(change);
}
}

RULE(WallPaperReplace) {
    MyWalls().Replace(req.WallPaperList);
    ShowSlots(&WallPaperChangeReplace::WallPaperList, req.WallPaperList);
}

RULE(LinoleumReplace) {
    MyFloor().Replace(req.LinoleumList);
    ShowSlots(&LinoleumChangeReplace::LinoleumList, req.LinoleumList);
}

RULE(PartitionReplace) {
    MyPartitions().Replace(req.PartitionList);
    ShowSlots(&PartitionChangeReplace::PartitionList, req.PartitionList);
}

RULE(WallPaperAddAll) {
    MyWalls().CoverAll(req.FurnitureRef);
    TellTown(Make<WallPaperChangeAddAll>(req.FurnitureRef));
}

RULE(LinoleumAddAll) {
    MyFloor().CoverAll(req.FurnitureRef);
    TellTown(Make<LinoleumChangeAddAll>(req.FurnitureRef));
}

RULE(WallPaperRemoveByRef) {
    MyWalls().Uncover(req.FurnitureRef);
    TellTown(Make<WallPaperChangeRemoveByRef>(req.FurnitureRef));
}

RULE(LinoleumRemoveByRef) {
    MyFloor().Uncover(req.FurnitureRef);
    TellTown(Make<LinoleumChangeRemoveByRef>(req.FurnitureRef));
}

RULE(PartitionRemoveByRef) {
    MyPartitions().Uncover(req.FurnitureRef);
    TellTown(Make<PartitionChangeRemoveByRef>(req.FurnitureRef));
}

// ---- the house itself

RULE(HouseMove) {
    Place(MyHouse(), req);
    TellTown(From<HouseChangeMove>(MyTown().House));
}

// Enlarges the room on all sides. What hangs on a wall moves outwards with it. The coverings extend to the new walls.
static void GrowRoom(RoomLayout old) {
    // The last cell is the distance from the middle to a wall. Going from 2 to 4 gives a growth of
    // 2 and moves a window facing east from x = 2 to x = 4.
    int growth = LayoutOfMyRoom().lastCell - old.lastCell;
    for (auto& item : MyHouse().DecoItemList) {
        // The row may be gone after an update, so it goes through OrNew before its field is read.
        auto kind = OrNew(Row<Blueprint::Furniture>(item->ItemRef))->Fillter;
        if (kind != Blueprint::FurnitureFillterType::WallFurniture && kind != Blueprint::FurnitureFillterType::Window)
            continue;
        int outwardX = item->Direction == Direction::East ? growth : item->Direction == Direction::West ? -growth : 0;
        // A piece facing south hangs at the back, where y is negative, so outwards means a smaller
        // y. With a growth of 2, y = -2 becomes -4.
        int outwardY = item->Direction == Direction::South ? -growth : 0;
        item->Pos = Make<GrPos3>(item->Pos->X + outwardX, item->Pos->Y + outwardY, item->Pos->Z);
        ShowDecoItemMoved(item);
    }

    // Leads a slot outside the old room to the closest old cell with the same facing. If the old
    // last cell was 2, the slot at (4, 1) takes the covering from (2, 1).
    auto nearest = [=](RoomLayout::Slot slot) {
        return RoomLayout::Slot{old.ClampToRoom(slot.x), old.ClampToRoom(slot.y), slot.facing};
    };
    MyWalls().Regrow(old.Walls(), nearest);
    MyFloor().Regrow(old.Floor(), nearest);
    // Partitions aren't stretched: each keeps its place and only its slot number may change.
    MyPartitions().Regrow(old.Partitions(), std::identity());
    // The slot numbers now belong to another layout, so the old coverings are withdrawn before the
    // new lists are sent. ShowSlots wouldn't clear a surface that has no entries.
    TellTown(Make<WallPaperChangeRemoveAll>());
    TellTown(Make<LinoleumChangeRemoveAll>());
    TellTown(Make<PartitionChangeRemoveAll>());
    ShowSlots(&WallPaperChangeReplace::WallPaperList, MyHouse().WallPaperList);
    ShowSlots(&LinoleumChangeReplace::LinoleumList, MyHouse().LinoleumList);
    ShowSlots(&PartitionChangeReplace::PartitionList, MyHouse().PartitionList);
}

RULE(HouseUpgrade) {
    auto next = Need(Row<Blueprint::House>(req.HouseRef), HouseResult::BadHouseRef);
    // Grades can't be skipped: from grade 2 only a house of grade 3 is accepted.
    Need(next->Grade == Row<Blueprint::House>(MyHouse().HouseRef)->Grade + 1, HouseResult::BadHouseGrade);
    NeedLevel(next->LevLimit);
    SpendMaterials(next);
    // Has to be read before HouseRef changes, or GrowRoom would compare the new layout with itself
    // and find no growth.
    RoomLayout old = LayoutOfMyRoom();
    MyHouse().HouseRef = next->ID;
    // The town hears of the new house before it gets the positions and slot numbers that belong to
    // it.
    TellTown(Make<HouseChangeState>(next->ID));
    GrowRoom(old);
}

// ---- the initial furniture

namespace {
// The values are furniture refs, and entries without a number count up by one. Teddy is 80022, and
// PlateRack has its own number because 80023 is left out. A name inserted in between would shift
// those after it.
enum FurnitureID {
    Bed = 80001,
    DiningTable,
    Chair,
    Sofa,
    Plant,
    Shelf,
    Lamp,
    Vase,
    Rug,
    Picture,
    Nightstand,
    TableLamp,
    Armchair,
    Fireplace,
    Stove,
    Counter,
    Teapot,
    Closet,
    WallClock,
    Window,
    Piano,
    Teddy,
    PlateRack = 80024,
    StripedPaper = 81001,
    DaisyPaper,
    SeasidePaper,
    RosePaper,
    PlankFloor = 82001,
    TiledFloor,
    Parquet,
    MeadowFloor,
};
constexpr int OnATable = 5, OnACounter = 10, AtEyeLevel = 15; // in tenths of a unit above the floor

void Furnish(FurnitureID piece, int x, int y, Direction direction = Direction::South, int height = 0) {
    // PutIntoRoom takes a piece from stock, so one is added for it first. Pieces the player
    // already had in stock stay there.
    Gain(Stock::Furniture, piece, 1);
    PutIntoRoom(piece, Make<GrPos3>(x, y, height), direction);
}

struct Taste {
    FurnitureID paper, floor;
    FurnitureID back, left; // each two cells wide: at the back wall, and at the left wall
    FurnitureID corner, picture;
};
Taste TasteOf(int64_t player) {
    if (player == Neighbours[0]) return {SeasidePaper, PlankFloor, Piano, Sofa, Teddy, Picture};
    if (player == Neighbours[1]) return {StripedPaper, TiledFloor, Fireplace, Sofa, Armchair, WallClock};
    if (player == Neighbours[2]) return {DaisyPaper, MeadowFloor, Sofa, Piano, Plant, WallClock};
    if (IsSimulated(player)) { // they have a neighbour's furniture, but different coverings
        Taste like = TasteOf(Neighbours[PersonNumber(player) % std::size(Neighbours)]);
        constexpr FurnitureID papers[] = {RosePaper, StripedPaper, DaisyPaper, SeasidePaper};
        constexpr FurnitureID floors[] = {Parquet, TiledFloor, PlankFloor};
        like.paper = papers[PersonNumber(player) % std::size(papers)];
        // Dividing by 3 makes the floor change more slowly than the paper, which mixes the pairs.
        // Number 7 gets papers[3], SeasidePaper, and with 7 / 3 = 2 floors[2], PlankFloor.
        like.floor = floors[PersonNumber(player) / 3 % std::size(floors)];
        return like;
    }
    return {RosePaper, Parquet, Fireplace, Sofa, Plant, Picture};
}
}

ON(NewPlayer) {
    // Each preset replaces the house before it, so the last one counts. Furnish needs the house to
    // be there.
    for (auto& preset : Presets(Blueprint::PresetType::House))
        MyTown().House = Make<House>(preset->ID, MainTownRef, preset->Pos, preset->Dirction);
    Furnish(Rug, 0, 0);
    Furnish(DiningTable, -2, 0, Direction::West);
    // Shares the cell of the table and is set apart only by its height.
    Furnish(Vase, -2, 0, Direction::South, OnATable);
    Furnish(Chair, -2, -2);
    Furnish(Window, 0, -2, Direction::South, AtEyeLevel);
    for (int piece : {Bed, Closet, DaisyPaper, TiledFloor}) Gain(Stock::Furniture, piece, 1); // to practise placement
}

ON(GrownPlayer) {
    RoomLayout old = LayoutOfMyRoom();
    MyHouse().HouseRef = HighestRowForLevel<Blueprint::House>()->ID;
    // Run before the new pieces are added, so that only the furniture already hanging there is
    // moved outwards.
    GrowRoom(old);
    int wall = LayoutOfMyRoom().lastCell;
    Furnish(Closet, wall, -wall);
    Furnish(Bed, wall - 1, -wall);
    // The arrangement below is meant for a larger room. If the room hasn't grown, the closet and
    // the bed are the only additions.
    if (wall == old.lastCell) return;

    // Leaves the player with at least one of each piece in the table. This has to come before the
    // coverings, since Cover refuses one that isn't owned.
    for (auto [id, row] : Table<Blueprint::Furniture>())
        if (OwnedCount(Stock::Furniture, id) == 0) Gain(Stock::Furniture, id, 1);
    const Taste taste = TasteOf(MyId());
    MyWalls().CoverAll(taste.paper);
    MyFloor().CoverAll(taste.floor);
    Furnish(Nightstand, wall - 2, -wall);
    Furnish(TableLamp, wall - 2, -wall, Direction::South, OnATable);
    // Positions count from the walls, so the pieces stay at the edge whatever the size of the
    // room. The picture goes above this one, at the second of its two cells.
    Furnish(taste.back, -2, -wall);
    Furnish(taste.picture, -1, -wall, Direction::South, AtEyeLevel);
    Furnish(Shelf, -wall, -wall);
    Furnish(taste.left, wall, 0, Direction::East);
    Furnish(Lamp, wall, 2);
    Furnish(Window, wall, 0, Direction::East, AtEyeLevel);
    Furnish(Stove, -wall, 1, Direction::West);
    Furnish(Counter, -wall, 2, Direction::West);
    // Stands on the counter in the same cell, as the plate rack below hangs above the stove.
    Furnish(Teapot, -wall, 2, Direction::West, OnACounter);
    Furnish(PlateRack, -wall, 1, Direction::West, AtEyeLevel);
    Furnish(taste.corner, wall, wall);
}
}
