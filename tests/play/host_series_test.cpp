// While the player visits a town, its owner does all that the rules know, with whatever is at hand. The player's copy of
// the town follows, and what he sees is what somebody finds who comes later. HOST_SEED=7 plays another series.
#include "core/game/game_manager.h"
#include "foundation/text/format.h"
#include "play/play_test.h"
#include "protocol/field_value.h"
#include "protocol/message.h"
#include "protocol/town.h"
#include "services/rules/player.h"
#include "world/cached_scene_objects.h"
#include "world/objects/identity.h"
#include <random>
#include <set>

namespace {
// The constructor picks the kinds of requests. For each of them LetHostAct learns what the owner
// has and tries requests that Make fills with it. All choices come from the one dice, so a seed
// repeats a series only while the number and order of the throws stay the same.
class HostSeries : public PlayTest {
protected:
    static constexpr int64_t host = player + 10000;
    const unsigned seed = std::getenv("HOST_SEED") ? unsigned(std::atoi(std::getenv("HOST_SEED"))) : 1;
    // Stands below seed because members are initialised in the order of their declaration.
    std::mt19937 dice{seed};
    std::vector<const RecordType*> requests;
    std::map<std::string, std::vector<FieldValue>> atHand; // by the name of the field that holds it
    std::vector<Ref<Record>> places;                       // things with a town, a position and a direction
    std::set<std::string_view> done;                       // kinds of requests

    // Items must not be empty, or the remainder would be a division by zero. The element is
    // returned as a copy.
    template<class Items> auto AnyOf(const Items& items) { return items[size_t(dice() % items.size())]; }

    HostSeries() {
        // Of these, visitors are told nothing.
        const Texts ofTheHostAlone{"AnimalCollect", "Aquarium", "AvatarUnregister", "FacilityInven", "FacilityStorage",
            "FlowerSlotCollect", "ShellfishCollect", "TSAccount"};
        for (auto* type : AllRecords()) {
            std::string_view name = type->ShortName();
            // An entry rules out each request that begins with it, so "Aquarium" covers a whole
            // family of names.
            auto begins = [&](auto& beginning) { return name.starts_with(beginning); };
            if (name.ends_with("Req") && AnswerTo(*type) && std::ranges::none_of(ofTheHostAlone, begins))
                requests.push_back(type);
        }
    }

    static bool IsAboutPlace(std::string_view name) {
        return name == "TownRef" || name == "Pos" || name == "Direction";
    }

    // Walks the record and all that it holds, depth first. A list is learned element by element,
    // so atHand holds single values and never whole lists.
    void Learn(Ref<Record> record) {
        if (record->type().Find("TownRef") && record->type().Find("Pos")) places.push_back(record);
        for (const Field& field : record->type().Fields()) {
            FieldValue value = GetField(*record, field);
            if (auto list = std::get_if<AnyList>(&value))
                for (size_t i = 0; i < list->size(); ++i) Learn(field, (*list)[i]);
            else
                Learn(field, value);
        }
    }
    void Learn(const Field& field, const FieldValue& value) {
        if (auto record = std::get_if<Ref<Record>>(&value)) Learn(*record);
        // Index 0 is a field without a value and isn't kept. A record is filed under the name of
        // its type, so it can fill a field of that type whatever that field is called.
        if (value.index()) atHand[field.record ? field.record->name : field.name].push_back(value);
    }

    // The order of the cases matters: a cost is 30000 even if another value is known, and a string
    // is a number from "0" to "99". The list "ItemRefList" would look for "ItemRef", the name its
    // single values are filed under. Without a known value, a record is made from scratch and
    // anything else stays empty.
    FieldValue Guess(const Field& field) {
        constexpr int64_t enough = 30000;
        std::string name = field.name;
        if (name.find("Cost") != name.npos) return enough;
        if (field.kind == Kind::String) return std::to_string(dice() % 100);
        if (field.kind == Kind::List) name = name.substr(0, name.rfind("List"));
        if (auto known = atHand.find(field.record ? field.record->name : name); known != atHand.end())
            return AnyOf(known->second);
        return field.record ? FieldValue(Make(*field.record)) : FieldValue();
    }
    // One place is drawn for the whole record, so that its town, position and direction belong
    // together. A field that the place lacks, or holds with another record type, is guessed
    // instead. Needs at least one place.
    Ref<Record> Make(const RecordType& type) {
        auto record = type.New(), place = AnyOf(places);
        for (const Field& field : type.Fields()) {
            const Field* ofPlace = IsAboutPlace(field.name) ? place->type().Find(field.name) : nullptr;
            bool fits = ofPlace && ofPlace->record == field.record;
            FieldValue value = fits ? GetField(*place, *ofPlace) : Guess(field);
            if (!value.index()) continue;
            if (field.kind != Kind::List) {
                SetField(*record, field, value);
                continue;
            }
            // Values at hand are single ones, so a list gets exactly one element.
            AnyList list(field);
            list.Add(value);
            SetField(*record, field, list);
        }
        return record;
    }

    // Most of what he tries is refused. False: there is no rule for it.
    bool LetHostAct(const RecordType& type) {
        // Learned anew for each kind, since the requests before it have changed the town.
        atHand.clear();
        places.clear();
        service->ActAs(host, host, [&] {
            Learn(Rules::Kept<Orvo::TownBag>(host));
            Learn(Rules::Kept<Orvo::AvatarBag>(host));
        });
        // The first success ends the attempts. Ten refusals still return true, so the kind gets
        // another chance in the next round.
        for (int attempt = 0; attempt < 10; ++attempt) {
            auto request = Make(type);
            auto answer = service->Play(host, host, *request);
            if (As<Orvo::ErrorAck>(answer)) return false;
            if (ResultName(*answer) != "Success") continue;
            Note(Text(*request));
            done.insert(type.ShortName());
            break;
        }
        return true;
    }

    // The list is sorted because set_symmetric_difference needs sorted input, and because the
    // order of things within their groups doesn't matter. The order of the parts within a thing
    // does.
    static Texts ThingsOnScreen() { // with their models
        Texts things;
        auto& scene = *GameManager->Scene;
        for (auto& group : {scene.BuildingGroup, scene.OutdoorPropGroup, scene.PlantGroup})
            for (auto& thing : group->Children()) {
                Vec3 at = thing->WorldPosition();
                auto identity = thing->Get<Identity>();
                if (!identity) continue;
                things.push_back(Format("{0} at {1:0}, {2:0}, turned {3:0}:", identity->ID().ToString(), at.x, at.z,
                    thing->WorldAngles().y));
                for (auto& part : thing->Children()) things.back() += " " + part->name;
            }
        std::ranges::sort(things);
        return things;
    }
};
}

TEST_F(HostSeries, AVisitorSeesWhatSomebodyFindsWhoComesLater) {
    constexpr int rounds = 4;
    SCOPED_TRACE(Format("HOST_SEED={0}", seed));
    StartGrown();
    service->ActAs(host, host, Rules::SettleGrown);
    Visit(host);
    for (int round = 0; round < rounds; ++round) {
        std::ranges::shuffle(requests, dice);
        // Tries each kind once per round and drops those without a rule, so later rounds are
        // shorter.
        std::erase_if(requests, [&](auto type) { return !LetHostAct(*type); });
        Play(1);
    }
    // A kind counts once, however many rounds it succeeds in. Without this check a series of mere
    // refusals would pass.
    EXPECT_GT(done.size(), 60u);
    TakeErrors(); // of the service, about requests without a rule
    WaitUntilCalm();
    Play(3); // the dust settles
    EXPECT_EQ(Faults(), Texts());

    Texts seen = ThingsOnScreen(), differences;
    // Going home in between makes the second visit an arrival, not a continuation of the first.
    Visit(player);
    Visit(host);
    std::ranges::set_symmetric_difference(seen, ThingsOnScreen(), std::back_inserter(differences));
    EXPECT_EQ(differences, Texts());
}
