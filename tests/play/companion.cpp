/*
 * Plays another player by sending the service requests filled in by chance until one succeeds. The
 * constructor first gives that player money, room and goods to draw on. Do gathers values from the
 * stored town, avatar and guild into clues, then builds a new request from them for each attempt,
 * field by field. InteractWith picks from a few chat and guild requests instead. The random
 * choices share one generator, so the same seed leads to the same choices only if the calls and
 * the state are the same too.
 */
#include "play/companion.h"
#include "protocol/chat.h"
#include "protocol/craft.h"
#include "protocol/factory.h"
#include "protocol/guild.h"
#include "protocol/interior.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/game_service.h"
#include "services/rules/guild/race.h"
#include "services/rules/player.h"
#include "services/turn.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "world/grid/grid_system.h"

Companion::Companion(GameService& service, int64_t id, int64_t town, int seed)
    : service(service), id(id), town(town), dice(uint32_t(seed)) {
    service.ActAs(id, id, [] {
        using namespace Rules;
        // Has to come first: the lines below write into the barn, the silo and the bags of this
        // player.
        CreateGrownPlayer();
        constexpr int rich = 10'000'000, roomy = 30'000, plenty = 100;
        Earn(Coin, rich);
        Earn(Crystal, rich);
        // The room is raised before the goods arrive. At 100 of each kind, 30,000 has space for
        // 300 kinds.
        Me().Barn->BarnCapacity = Me().Silo->SiloCapacity = roomy;
        for (auto [ref, row] : Table<Blueprint::Stuff>()) Gain(ref, plenty);
        for (auto [ref, row] : Table<Blueprint::Ticket>()) Gain(Stock::Ticket, ref, plenty);
        for (auto [ref, row] : Table<Blueprint::Artifact>()) Gain(Stock::Artifact, ref, plenty);
        for (auto [ref, row] : Table<Blueprint::Furniture>()) Gain(Stock::Furniture, ref, plenty);
        for (auto [ref, row] : Table<Blueprint::Specialty>()) Gain(Stock::Specialty, ref, 1);
    });
}

std::vector<const RecordType*> Companion::Requests() {
    auto requests = RequestsWithRule();
    std::erase_if(requests, [](auto* request) {
        const std::string_view untold[] = {
            "AnimalCollect", "AvatarUnregister", "FlowerSlotCollect", "RoadShopItemAdvert", "ShellfishCollect"};
        return std::ranges::any_of(untold, [&](auto& name) { return request->ShortName().starts_with(name); });
    });
    return requests;
}

// Clues are gathered once and each attempt builds a new request from them. That is enough because
// the loop ends at the first success, and the next call gathers them afresh.
bool Companion::Do(const RecordType& request) {
    constexpr int attempts = 100;
    CollectClues();
    for (int attempt = 0; attempt < attempts; ++attempt)
        if (ResultName(*service.HandleRequestFrom(id, town, *Guess(request))) == "Success") return true;
    return false;
}

std::string Companion::InteractWith(int64_t player) {
    constexpr int attempts = 10;
    for (int attempt = 0; attempt < attempts; ++attempt) {
        Ref<Record> request;
        // The choice runs inside ActAs since it asks the rules about guilds. Sending doesn't,
        // because HandleRequestFrom is given the player and the town.
        service.ActAs(id, town, [&] { request = PickRequestFor(player); });
        if (ResultName(*service.HandleRequestFrom(id, town, *request)) == "Success")
            return std::string(request->type().ShortName());
    }
    return "";
}

// Returns a random request for something that two players do together. The player has to do their part: accept, answer,
// let the companion into the guild or give them a grade.
Ref<Record> Companion::PickRequestFor(int64_t player) {
    using namespace Orvo;
    using Rules::Make;
    // RandomBelow(3) gives 0, 1 or 2 and only 0 denies, so two answers in three accept.
    const auto answer = RandomBelow(3) ? OneToOneChatReplyType::Accept : OneToOneChatReplyType::Deny;
    const auto mine = Rules::JoinedOrAppliedGuildOf(id), theirs = Rules::JoinedOrAppliedGuildOf(player);
    switch (RandomBelow(8)) {
    case 0:
    case 1: return Make<OneToOneChatProposeReq>(player);
    case 2:
    case 3: return Make<OneToOneChatProposeReplyReq>(player, answer);
    case 4: return Make<OneToOneChatSendReq>("Psst!");
    case 5: return Make<OneToOneChatCloseReq>();
    // Leaves in half of the cases where both have the same guild. Otherwise it asks to join the
    // player's guild, with 0 as the guild if the player has none.
    case 6:
        if (mine && mine == theirs && RandomBelow(2)) return Make<GuildMemberLeaveReq>(mine->GuildId);
        return Make<GuildJoinReq>(theirs ? theirs->GuildId : 0);
    default: // from now on everybody has to apply
        if (!mine) return Make<GuildJoinReq>(theirs ? theirs->GuildId : 0);
        return Make<GuildModifyReq>(
            mine->GuildId, mine->Promotion, mine->Emblem, mine->ChatLangCode, mine->JoinLevel, GuildJoinType::Manual);
    }
}

void Companion::CollectClues() {
    // Drops the values of the last call, which may name things that are gone by now.
    clues.clear();
    service.ActAs(id, town, [this] {
        AddClues(Rules::FindStored<Orvo::TownBag>(town));
        AddClues(Rules::FindStored<Orvo::AvatarBag>(id));
        if (auto guild = Rules::JoinedOrAppliedGuildOf(id)) {
            AddClues(guild);
            const int64_t turn = Rules::CurrentRaceTurn().no;
            if (auto goods = Rules::FindStored<Orvo::GuildJoinAck>(guild->GuildId)) AddClues(goods);
            if (auto race = Rules::RaceOf(*guild, turn)) AddClues(race);
            AddClues("TurnId", turn);
            AddClues("AddCount", int64_t(1));
            AddClues("RemoveCount", int64_t(1));
            AddClues("NewGuildStorageRef", int64_t(guild->StorageRef + 1));
            for (auto [id, row] : Table<Blueprint::GuildPuzzleBlock>()) AddClues("BlockRef", int64_t(id));
            for (int64_t block = 1; block <= 9; ++block) AddClues("BlockNo", block);
        }
        // Values that have different names in requests and in the state, or are only in the tables.
        for (auto& item : Rules::Town().House->DecoItemList) AddClues("DecoItemNo", int64_t(item->ItemNo));
        auto inTheRoom = Rules::Make<Orvo::GrPos3>(); // an empty room has no positions to learn
        // Filed under the type's name, where Guess looks for a field that holds a record.
        AddClues(inTheRoom->type().name, Ref<Record>(inTheRoom));
        for (auto& factory : Rules::Town().FactoryList) AddClues("Capacity", int64_t(factory->Capacity + 1));
        for (auto [id, row] : Table<Blueprint::FactoryRecipe>()) AddClues("ItemRef", int64_t(id));
        for (auto [id, row] : Table<Blueprint::FieldSlot>()) AddClues("FieldSlotRef", int64_t(id));
        for (auto [id, row] : Table<Blueprint::FactorySkin>())
            if (!row->Default) AddClues("SkinRef", int64_t(id));
    });
}

// Learns the fields that have a value and goes down into nested records, so a record must not lead
// back to itself. Records are filed by type name, plain values by field name, and the elements of
// a list one by one. Each clue remembers the record it was found in, which lets Guess take related
// fields from it.
void Companion::AddClues(Ref<Record> thing) {
    auto learn = [&](const Field& field, const FieldValue& value) {
        if (auto inner = std::get_if<Ref<Record>>(&value)) AddClues(*inner);
        if (value.index()) AddClues(field.record ? field.record->name : field.name, value, thing);
    };
    for (const Field& field : thing->type().Fields()) {
        FieldValue value = GetField(*thing, field);
        if (auto list = std::get_if<AnyList>(&value))
            for (size_t i = 0; i < list->size(); ++i) learn(field, (*list)[i]);
        else
            learn(field, value);
    }
}

static bool IsPlace(const Field& field) { return field.record == &New<Orvo::GrPos>()->type(); }

// Often takes the value from the same record as the previous field, because they belong together, like a shop's slot
// and its item.
Companion::Clue Companion::Guess(const Field& field, Ref<Record> thing) {
    constexpr int64_t enough = 30'000;
    std::string name = field.name;
    // A list is guessed as one element, so SlotList is looked up as Slot. A name without List
    // stays whole, as substr takes npos for the end.
    if (field.kind == Kind::List) name = name.substr(0, name.rfind("List"));
    if (name.find("Cost") != name.npos) return {enough, thing};
    if (auto place = IsPlace(field) ? FindFreePlace() : nullptr) return {Ref<Record>(place), thing};
    if (field.kind == Kind::Boolean) return {RandomBelow(2) == 1, thing};
    if (field.kind == Kind::String) return {std::to_string(RandomBelow(100)), thing};
    if (field.names) return {Guess(*field.names), thing};
    auto same = thing && RandomBelow(2) ? thing->type().Find(name) : nullptr;
    if (same && same->record == field.record && same->kind != Kind::List) return {GetField(*thing, *same), thing};
    // The clue brings its own record along, and that becomes the source for the fields after this
    // one.
    if (auto known = clues.find(field.record ? field.record->name : name); known != clues.end())
        return known->second[RandomBelow(known->second.size())];
    // With no clue, a record is built from guesses of its own, and a plain field comes back empty
    // so that the caller leaves it alone.
    return {field.record ? FieldValue(Guess(*field.record)) : FieldValue(), thing};
}

// Draws again until the value is a defined one, so the type needs at least one value with another
// name.
int64_t Companion::Guess(const EnumType& type) {
    auto& value = type.values[RandomBelow(type.count)];
    const std::string_view name = value.name;
    return name == "Undefined" || name == "Unknown" ? Guess(type) : value.number; // nobody sends these
}

Ref<Record> Companion::Guess(const RecordType& type) {
    auto record = type.New();
    Ref<Record> thing;
    const bool hasPlace = std::ranges::any_of(type.Fields(), IsPlace);
    for (const Field& field : type.Fields()) {
        Clue clue = Guess(field, thing);
        if (hasPlace && field.name == std::string_view("TownRef")) // the area in which FindFreePlace looks
            clue.value = int64_t(DataManager::Instance().Town->TownRefID);
        thing = clue.thing;
        if (!clue.value.index()) continue;
        if (field.kind == Kind::List) {
            AnyList list(field);
            list.Add(clue.value);
            clue.value = list;
        }
        // A value that doesn't fit leaves the field as New() made it, and the request is still
        // tried.
        try {
            SetField(*record, field, clue.value);
        } catch (const FieldError&) {} // another record's field of this name has larger numbers
    }
    return record;
}

// Starts at a random cell and goes once around the 120 by 120 grid, so no cell is tried twice and
// null means that none would do.
Ref<Orvo::GrPos> Companion::FindFreePlace() {
    constexpr int width = 120, widest = 7, cells = width * width;
    const int start = int(RandomBelow(cells));
    for (int i = 0; i < cells; ++i) {
        // Cell 125 gives x = 125 % 120 - 60 = -55 and y = 125 / 120 - 60 = -59. That is the low
        // corner of a 7 by 7 square, and the result is its middle, 3 further each way: -52, -56.
        int cell = (start + i) % cells, x = cell % width - width / 2, y = cell / width - width / 2;
        if (GridSystem::Instance().IsPlaceable(/*outdoor=*/true, {x, x + widest - 1, y, y + widest - 1}))
            return Rules::Make<Orvo::GrPos>(x + widest / 2, y + widest / 2);
    }
    return nullptr;
}
