/*
 * Runs a player's request as a transaction and turns its outcome into messages. Respond looks up
 * the rule by the request's short name and calls it through Run, which makes the turn reachable
 * through a global pointer. Rules then read and change records through Copy and StoredMoment, and
 * report changes through Tell, Notify and their relatives, which fill the response or queue
 * notices. When the rule returns, Run encodes the copies and hands them to the store in one step.
 * A refusal or an error skips that step and drops the queued notices and tasks.
 */
#include "services/turn.h"
#include "engine/app/log.h"
#include "engine/assets/asset_bundle.h"
#include "engine/assets/new_file.h"
#include "engine/assets/text_table.h"
#include "protocol/constant.h"
#include "protocol/login.h"
#include "protocol/message.h"
#include "protocol/outfit.h"
#include "services/rules/people/presence.h"
#include "services/rules/rule.h"

namespace {
// Run sets this and clears it at its end. There is one pointer for the whole process, so turns
// must not overlap or nest: an inner Run would leave the outer one without a turn.
Turn* turn = nullptr; // null: none is running

std::map<std::string, Rules::detail::Rule>& AllRules() {
    // A static inside the function is created on first use, so AddRule can be called while other
    // files' globals are still being initialised.
    static std::map<std::string, Rules::detail::Rule> rules;
    return rules;
}

// The tables, read from the same file that clients download. A client in the same process uses the same rows.
struct Tables final : Obj {
    Ref<AssetBundle> bundle = AssetBundle::Open(STARTER_DATA "/download/A3/v1/blueprint_data.fwrs");
    std::map<std::string, Ref<Record>> texts; // whole tables by file name, read when first needed

    Tables() {
        // Loads every table that has a `use` function, except the texts, which TextsOfRow reads on
        // demand. The file name comes from the type's name: StuffTable is read from
        // Blueprints/Stuff.bytes. A type without "Table" in its name would make replace throw.
        for (const RecordType* type : AllRecords()) {
            if (!type->use || std::string_view(type->name).find(".L10N.") != std::string_view::npos) continue;
            std::string name(type->ShortName());
            name.replace(name.rfind("Table"), 5, ".bytes");
            type->use(*ReadMessage(*type, bundle->Load<TextAsset>("Blueprints/" + name)->text));
        }
    }
};
PerGame<Tables> tables;

// Empty lists aren't encoded, so a decoded record lacks them. This adds them, because rules rely on them.
void AddEmptyLists(Record& record) {
    for (const Field& field : record.type().Fields()) {
        if (field.kind == Kind::List && !GetField(record, field).index()) SetField(record, field, AnyList(field));
        for (auto& inner : RecordsIn(record, field)) AddEmptyLists(*inner);
    }
}

// Finds the list of the message that has this type of change, and its field in the list's entries. Null: there is none.
std::pair<const Field*, const Field*> FieldsFor(const RecordType& change, const RecordType& message) {
    // An entry of such a list has a member for each type of change it can carry. The match is by
    // record type, not by field name, and the first one wins.
    for (const Field& list : message.Fields())
        if (list.kind == Kind::List && list.record && list.record->ShortName().ends_with("ChangeBase"))
            for (const Field& member : list.record->Fields())
                if (member.record == &change) return {&list, &member};
    return {};
}

void Append(Record& message, Ref<Record> change) {
    auto [list, member] = FieldsFor(change->type(), message.type());
    if (!list) throw std::logic_error(std::string(message.type().name) + " has no list for " + change->type().name);
    auto entry = list->record->New();
    SetField(*entry, *member, change);
    // A notification fresh from New has no lists yet, so the first change has to create one.
    if (!GetField(message, *list).index()) SetField(message, *list, AnyList(*list));
    std::get<AnyList>(GetField(message, *list)).Add(entry);
}

const RecordType* NotificationOf(const RecordType& change) { // null: none has a list for it
    // If several notifications could carry the change, the first in the order of AllRecords is
    // used.
    for (const RecordType* type : AllRecords())
        if (type->ShortName().ends_with("Noti") && FieldsFor(change, *type).first) return type;
    return nullptr;
}

void QueueNotification(int64_t player, int64_t town, Ref<Record> change) {
    const RecordType* type = NotificationOf(change->type());
    if (!type) throw std::logic_error(std::string("no notification can contain ") + change->type().name);
    auto notification = turn->notices.emplace_back(player, town, type->New()).message;
    // The outfit is the acting player's, whoever receives the notice.
    if (auto outfit = As<Orvo::OutfitChangeNoti>(notification)) outfit->AvatarId = turn->player;
    Append(*notification, change);
}

// Tries the names in order, so rules shared by several requests can list a name for each. With
// BadBarnRef and BadSiloRef, a response that has just the second gets BadSiloRef.
std::string ResultFor(const Rules::Refusal& refusal, const Record& response) { // empty: the response has none of them
    const Field* result = response.type().Find("Result");
    for (auto& name : refusal.names)
        if (result && result->names->Find(name)) return name;
    return "";
}
}

std::vector<const RecordType*> RequestsWithRule() {
    std::vector<const RecordType*> requests;
    for (auto* type : AllRecords())
        if (AllRules().contains(std::string(type->ShortName()))) requests.push_back(type);
    return requests;
}

void SetResult(Record& response, const std::string& name) { SetField(response, "Result", name); }

Turn& Turn::Current() { return turn ? *turn : throw std::logic_error("no turn is running"); }

void Turn::Run(Action<> work) {
    *tables;
    turn = this;
    // The destructor clears the pointer even if the work or the saving throws.
    struct End {
        ~End() { turn = nullptr; }
    } end;
    work();
    Store::Changes changes;
    // Records that were merely read are encoded too. The store compares the bytes and writes
    // nothing if they are all the same. Empty lists added by AddEmptyLists make no difference,
    // because they aren't encoded.
    for (auto& [key, record] : copies) changes[key] = record ? std::optional(Encode(*record)) : std::nullopt;
    for (auto& [key, at] : moments)
        changes[key] = at == DateTime() ? std::nullopt : std::optional(std::to_string(at.ticks));
    store.Apply(changes, now);
}

// There are three outcomes: the rule's response, a new response with the refusal's result, or an
// ErrorAck. The outer handler also covers errors thrown while a refusal is being handled.
Ref<Record> Turn::Respond(const Record& request) try {
    auto rule = At(AllRules(), std::string(request.type().ShortName()));
    if (!rule) throw std::logic_error("no rule handles this request");
    response = ResponseTypeOf(request.type())->New();
    try {
        // Encoding and decoding gives the rule a request of its own. It can be completed with
        // empty lists, and the rule can keep parts of it, without touching the caller's object.
        auto own = ReadMessage(request.type(), Encode(request));
        AddEmptyLists(*own);
        AddEmptyLists(*response);
        Run([&] { rule(*own, *response); });
    } catch (const Rules::Refusal& refusal) {
        // The notices and tasks belong to changes that won't be saved. The response is replaced
        // because the rule may have filled part of it before it refused.
        notices.clear();
        tasks.clear();
        response = response->type().New();
        std::string result = ResultFor(refusal, *response);
        if (result.empty()) throw std::logic_error("its response has no result such as " + refusal.names.at(0));
        SetResult(*response, result);
    }
    return response;
} catch (const std::exception& e) {
    // Saving comes after the rule has finished, so a failed write can leave a full set of notices
    // and tasks here.
    notices.clear();
    tasks.clear();
    return FailureResponse(request, e);
}

Ref<Record> FailureResponse(const Record& request, const std::exception& fault) {
    auto error = New<Orvo::ErrorAck>();
    error->Code = Orvo::ErrorCode::HandlerException;
    error->RequestType = request.type().ShortName();
    auto writing = dynamic_cast<const WriteFailure*>(&fault);
    error->Message = writing ? writing->ToMessage() : fault.what();
    Log::Error("The service cannot respond to " + error->RequestType + ": " + fault.what());
    return error;
}

namespace Rules {
bool detail::AddRule(const char* request, Rule rule) {
    if (!AllRules().emplace(request, rule).second) throw std::logic_error(std::string("two rules for ") + request);
    return true;
}

// The store is consulted only on the first call for a key. Later calls return the same entry, so
// changes add up and a record deleted in this turn doesn't come back. Assigning null deletes the
// record when the turn is saved. The reference stays valid while other copies are added, because a
// map doesn't move its entries.
Ref<Record>& detail::Copy(const RecordType& type, int64_t number) {
    auto [copy, isNew] = turn->copies.try_emplace({type.name, number});
    if (auto kept = turn->store.Records().find(copy->first); isNew && kept != turn->store.Records().end())
        AddEmptyLists(*(copy->second = ReadMessage(type, kept->second)));
    return copy->second;
}

std::vector<int64_t> detail::Numbers(const RecordType& type) {
    // Loads all stored records of the type first, so that the copies alone give the answer. If 1,
    // 2 and 3 are stored and the turn has deleted 2 and created 7, the result is 1, 3, 7.
    for (auto& [key, bytes] : turn->store.Records())
        if (key.first == type.name) Copy(type, key.second);
    std::vector<int64_t> numbers;
    for (auto& [key, record] : turn->copies)
        if (key.first == type.name && record) numbers.push_back(key.second);
    return numbers;
}

// Assigning to the result is enough to save the moment. DateTime() stands for no entry, and Run
// removes it. The name LatestChange with number 0 would collide with the store's own entry.
DateTime& StoredMoment(const std::string& name, int64_t number) {
    auto [moment, isNew] = turn->moments.try_emplace({"Moment." + name, number});
    if (auto kept = turn->store.Records().find(moment->first); isNew && kept != turn->store.Records().end())
        moment->second = DateTime{std::stoll(kept->second)};
    return moment->second;
}

// Values go to fields by position, in the order of declaration, so callers depend on that order.
// Fields without a value keep their default, apart from lists, which become empty ones.
void detail::Fill(Record& record, std::initializer_list<FieldValue> values) {
    if (values.size() > record.type().count) throw FieldError(std::string("too many values for ") + record.type().name);
    const Field* field = record.type().fields;
    for (auto& value : values) SetField(record, *field++, value);
    AddEmptyLists(record);
}

// A field of the thing's own type receives the whole thing. Others are copied from the field with
// the same name or, failing that, from the first one with the same record type.
void detail::FillFrom(Record& change, Ref<Record> thing) {
    for (const Field& field : change.type().Fields()) {
        const Field* source = thing->type().Find(field.name);
        for (const Field& other : thing->type().Fields())
            if (!source && field.record && other.record == field.record) source = &other; // like Helper for HelperInfo
        if (field.record == &thing->type())
            SetField(change, field, thing);
        else
            SetField(change, field, GetField(*thing, source ? *source : FieldOf(*thing, field.name)));
    }
}

// Lets a rule ask beforehand, because Tell throws if the message has no list for the change.
bool detail::CanTell(const RecordType& change) {
    if (turn->hasNoRequest) return NotificationOf(change);
    return turn->response && FieldsFor(change, turn->response->type()).first;
}

// Returns normally if the response can't express the refusal, so the caller must be able to carry
// on.
void RefuseIfPossible(Refusal refusal) {
    if (turn->response && !ResultFor(refusal, *turn->response).empty()) throw refusal;
}

// Returns the folder of the texts in the player's language, or in English if there are none.
static std::string FolderOfTexts() {
    const std::string language = LanguageOf(MyId());
    const bool isFolder = std::ranges::count(TextLanguages, language); // false for the "zh" of a player who logs in
    return "Blueprints/" + (isFolder ? language : Translated("en | zh_s")) + "/";
}

Ref<Record> TextsOfRow(const Record& row) {
    std::string name(row.type().ShortName());
    const RecordType* type = FindRecord("Orvo.Blueprint.L10N." + name + "Table");
    if (!type) return nullptr;
    std::string file = FolderOfTexts() + name + ".l10n.bytes";
    // The key includes the language's folder, so players with different languages don't share a
    // table.
    auto& table = tables->texts[file];
    if (!table) table = ReadMessage(*type, tables->bundle->Load<TextAsset>(file)->text);
    auto records = GetField(*table, type->fields[0]);
    auto all = std::get_if<AnyMap>(&records); // null: the table is empty
    // The first field of a row is its key in the map of texts.
    auto found = all ? all->Find(GetField(row, row.type().fields[0])) : FieldValue();
    return found.index() ? std::get<Ref<Record>>(found) : nullptr;
}

DateTime Now() { return turn->now; }
int64_t MyId() { return turn->player; }
int64_t TownId() { return turn->town; }

int Constant(Blueprint::ConstantType key) {
    auto row = Row<Blueprint::Constant>(key);
    return row ? std::stoi(row->Value) : throw std::logic_error("there is no constant " + Name(key));
}

void Tell(Ref<Record> change) {
    if (turn->hasNoRequest) QueueNotification(MyId(), 0, change);
    if (turn->response) Append(*turn->response, change);
}

void Notify(int64_t player, Ref<Record> change) { QueueNotification(player, 0, change); }

void NotifyTown(Ref<Record> change) { NotifyTown(TownId(), change); }

void NotifyTown(int64_t town, Ref<Record> change) {
    // A notice to a town leaves out the acting player, who therefore needs one of their own when
    // they are there.
    if (town == TownId()) Notify(MyId(), change);
    QueueNotification(0, town, change);
}

void TellTown(Ref<Record> change) {
    Tell(change);
    QueueNotification(0, TownId(), change);
}
}
