/*
 * Frames records as messages: a 4-byte ID, the encoded record and, after a response, an optional
 * trailer. Reading uses the ID to find the record type, then decodes the record and tries the
 * trailer on the bytes that are left.
 */
#include "protocol/message.h"
#include "protocol/login.h"
#include <bit>
#include <cstring>

// The ID is copied in the machine's own byte order, which must match that of the messages.
static_assert(std::endian::native == std::endian::little);

const RecordType* ResponseTypeOf(const RecordType& request) {
    std::string name = request.name;
    if (name == "Orvo.DailyMissionStepRewardCollectReq") return FindRecord("Orvo.DailyMissionStepCollectAck");
    // Takes the last "Req" and keeps what follows: a name ending in "Req2" becomes one ending in
    // "Ack2".
    size_t ending = name.rfind("Req"); // "Req" may be followed by a number
    return ending == name.npos ? nullptr : FindRecord(name.replace(ending, 3, "Ack"));
}

std::string WriteMessage(const Record& message) {
    int32_t id = message.type().id;
    std::string bytes(reinterpret_cast<char*>(&id), sizeof id);
    bytes += Encode(message);
    if (auto response = dynamic_cast<const Orvo::AckBase*>(&message); response && response->GlobalAchievement)
        // Omits an empty trailer, which would take 1 byte.
        if (auto trailer = Encode(*response->GlobalAchievement); trailer.size() > 1) bytes += trailer;
    return bytes;
}

int32_t MessageIdOf(std::string_view bytes) {
    int32_t id = 0;
    if (bytes.size() >= sizeof id) std::memcpy(&id, bytes.data(), sizeof id);
    return id;
}

Ref<Record> ReadMessage(std::string_view bytes) {
    auto type = FindMessage(MessageIdOf(bytes));
    return type ? ReadMessage(*type, bytes.substr(sizeof type->id)) : nullptr;
}

Ref<Record> ReadMessage(const RecordType& type, std::string_view bytes, std::string* fault) {
    auto message = type.New();
    // A malformed record yields null, while a failure in the trailer below is ignored.
    if (!Decode(bytes, *message, fault)) return nullptr;
    if (auto response = As<Orvo::AckBase>(message)) { // any response may have a trailer
        response->GlobalAchievement = New<Orvo::GlobalAchievement>();
        Decode(bytes, *response->GlobalAchievement); // may be missing or damaged: the response is valid without it
    }
    return message;
}
