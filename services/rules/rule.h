// The functions for writing the service's rules. A rule checks and changes the state, and reports what it changed. If
// it refuses the request, at any point, none of its changes take effect.
//   RULE(FarmMove) {
//       auto farm = Need(Find(MyTown().FarmList, &Farm::FarmNo, req.FarmNo), FarmResult::BadFarmNo);
//       Place(*farm, req);
//       TellTown(From<FarmChangeMove>(farm));
//   }
#pragma once
#include "engine/object/date_time.h"
#include "engine/object/guard.h"
#include "protocol/field_value.h"
#include "protocol/login.h"
#include "protocol/lookup.h"
#include <algorithm>
#include <vector>

namespace Rules {
using namespace Orvo;

namespace detail {
using Rule = void (*)(const Record& request, Record& response);
bool AddRule(const char* request, Rule rule);
Ref<Record>& Copy(const RecordType& type, int64_t number);
std::vector<int64_t> Numbers(const RecordType& type);
void Fill(Record& record, std::initializer_list<FieldValue> values);
void FillFrom(Record& change, Ref<Record> thing);
bool CanTell(const RecordType& change);

template<class T> FieldValue ValueOf(T value) {
    if constexpr (requires { value.ticks; })
        return value.ticks;
    else if constexpr (std::is_enum_v<T> || (std::is_integral_v<T> && !std::is_same_v<T, bool>))
        return int64_t(value);
    else
        return value;
}
template<class T> FieldValue ValueOf(Ref<T> record) { return record ? FieldValue(Ref<Record>(record)) : FieldValue(); }

template<class Event> auto& Listeners() {
    static std::vector<void (*)(const Event&)> listeners;
    return listeners;
}
}

// ---- the acting player, the town and the time
int64_t MyId();
int64_t TownId(); // the player ID of the town's owner
DateTime Now();
inline DateTime JustNow() { return Now() - Seconds(5); } // in the past even by a client's clock, which lags a little
int Constant(Blueprint::ConstantType key);

// ---- refusing a request

// Thrown by a rule that refuses. Result enums name the same reason differently, so the response gets the first of
// `names` that its own enum has.
struct Refusal {
    std::vector<std::string> names;
};
template<class T, NamedEnum Result> T Need(T given, Result otherwise) {
    return given ? given : throw Refusal{{Name(otherwise)}};
}
void RefuseIfPossible(Refusal refusal); // does nothing if the response has no such result

// ---- records

// Creates a record: Make<GrPos>(3, 4). The values go to its first fields, in the order of the schema. Lists that get no
// value are empty, not null.
template<class R, class... Values> Ref<R> Make(Values... values) {
    auto record = New<R>();
    detail::Fill(*record, {detail::ValueOf(values)...});
    return record;
}
// Creates the change that reports `thing`. Each field is copied from the field of `thing` with the same name, otherwise
// from one with the same record type. A field that has the type of `thing` gets `thing` itself.
template<class Change> Ref<Change> From(Ref<Record> thing) {
    auto change = New<Change>();
    detail::FillFrom(*change, thing);
    return change;
}
template<class R, class K> Ref<R> Find(List<Ref<R>> list, K R::* key, std::type_identity_t<K> value) { // null: none
    return FindBy(list, key, value);
}
template<class R, class K> Ref<R> RowWith(K R::* key, std::type_identity_t<K> value) { // the first; null: none
    return FindRow<R>([&](const R& row) { return row.*key == value; });
}
Ref<Record> TextsOfRow(const Record& row); // the row's texts in the language of MyId(); null: it has none
template<class R> Ref<R> Add(List<Ref<R>> list, Ref<R> record) {
    list.push_back(record);
    return record;
}
template<class R> void Remove(List<Ref<R>> list, Ref<R> record) {
    erase_if(list, [&](auto& other) { return other == record; });
}
template<class R, class K> K NextNo(List<Ref<R>> list, K R::* key) {
    K last = 0;
    for (auto& record : list) last = std::max(last, (*record).*key);
    return K(last + 1);
}

// ---- the state

// The state consists of records of any type in the schema, each stored under a number. Their lists are never null, but
// their fields that hold a record may be. FindStored returns null if there is no such record.
template<class R> Ref<R> FindStored(int64_t number) { return As<R>(detail::Copy(New<R>()->type(), number)); }
template<class R> R& StoredOrNew(int64_t number) { // creates it if there is none
    auto& copy = detail::Copy(New<R>()->type(), number);
    if (!copy) copy = Make<R>();
    return static_cast<R&>(*copy);
}
template<class R> void DeleteStored(int64_t number) { detail::Copy(New<R>()->type(), number) = nullptr; }
template<class R> std::vector<int64_t> StoredNumbers() { return detail::Numbers(New<R>()->type()); }

// Returns a point in time that isn't a field of any record, stored under its own name and a number. It is DateTime(),
// in the year 1, until it is set.
//   DateTime& CropSoldAt() { return StoredMoment("CropSold", TownId()); }
DateTime& StoredMoment(const std::string& name, int64_t number = MyId());

inline AvatarBag& Me() { return *FindStored<AvatarBag>(MyId()); }
inline TownBag& Town() { return *FindStored<TownBag>(TownId()); }
inline TownBag& MyTown() { return TownId() == MyId() ? Town() : throw Refusal{{"BadTownPermit", "BadTownId"}}; }

// ---- reporting changes

// A change is a record that one of the ...ChangeBase types has as a member. Its type determines which list of the
// response or the notification it is added to. These functions throw if there is no such list.
void Tell(Ref<Record> change);                     // adds it to the response; without a request, notifies MyId()
void TellTown(Ref<Record> change);                 // adds it to the response and notifies everyone else in the town
void Notify(int64_t player, Ref<Record> change);   // notifies that player, if connected
void NotifyTown(Ref<Record> change);               // notifies everyone in the town, including MyId()
void NotifyTown(int64_t town, Ref<Record> change); // notifies everyone in that town
template<class Change> bool CanTell() { return detail::CanTell(New<Change>()->type()); }

// ---- events, which rules use to notify the rules in other files

// Calls the listeners in the order of their files' names. In a new town, that decides where things stand.
template<class Event> void Announce(const Event& event) {
    for (auto listener : detail::Listeners<Event>()) listener(event);
}
// Like Announce, but if a listener fails, logs the error, keeps what it has changed so far, and goes on. This is for
// events that mustn't stop the player, even if the state refers to rows that an update has removed.
template<class Event> void AnnounceToEach(const Event& event) {
    for (auto listener : detail::Listeners<Event>()) Guard("the service", [&] { listener(event); });
}
}

// RULE(FarmMove) { ... } responds to a FarmMoveReq `req` with a FarmMoveAck `ack`, a success unless the rule refuses.
#define RULE(Name) RULE_OF(Name##Req, Name##Ack)
#define RULE_OF(Req, Ack)                                                                                              \
    static void Respond(const Req&, Ack&);                                                                             \
    static const bool respondsTo##Req = detail::AddRule(                                                               \
        #Req, [](const Record& req, Record& ack) { Respond(static_cast<const Req&>(req), static_cast<Ack&>(ack)); });  \
    static void Respond([[maybe_unused]] const Req& req, [[maybe_unused]] Ack& ack)

// ON(Deed) { ... } is called with each Deed, as `event`. A file can have only one ON for each type of event.
#define ON(Event)                                                                                                      \
    static void Hear(const Event&);                                                                                    \
    static const bool hears##Event = (detail::Listeners<Event>().push_back(Hear), true);                               \
    static void Hear([[maybe_unused]] const Event& event)
