/*
 * Keeps the list of samples, which add themselves on construction, and the responses that stand in
 * for a server's.
 */
#include "ui/framework/samples/sample.h"
#include "engine/object/per_game.h"
#include "protocol/message.h"
#include <algorithm>
#include <map>

namespace {
struct SampleResponses final : Obj {
    std::map<const RecordType*, Fn<Ref<Record>(const Record&)>> byRequest;
};

PerGame<SampleResponses> sampleResponses;
}

// A local static exists from its first use, so samples in other files can register in any order of
// initialization.
static std::vector<const Sample*>& RegisteredSamples() {
    static std::vector<const Sample*> samples; // filled before main
    return samples;
}

Sample::Sample(std::string name, void (*show)()) : name(std::move(name)), show(show) {
    // Stores the address, so a sample must outlive its use and not move.
    RegisteredSamples().push_back(this);
}

const std::vector<const Sample*>& Sample::All() { return RegisteredSamples(); }

const Sample* Sample::Find(const std::string& name) {
    auto found = std::ranges::find(All(), name, &Sample::Name);
    return found == All().end() ? nullptr : *found;
}

void Sample::SetResponse(const RecordType& request, Fn<Ref<Record>(const Record&)> respond) {
    // Keyed by the type's address; a second call for the same request replaces the first.
    sampleResponses->byRequest[&request] = std::move(respond);
}

Ref<Record> Sample::ResponseTo(const Record& message) {
    // A response that was set wins, even if it returns null. Otherwise the result is a new record
    // of the response type, or null without such a type.
    auto own = sampleResponses->byRequest.find(&message.type());
    if (own != sampleResponses->byRequest.end()) return own->second(message);
    auto* response = ResponseTypeOf(message.type());
    return response ? response->New() : nullptr;
}
