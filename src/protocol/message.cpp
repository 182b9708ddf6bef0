#include "protocol/message.h"
#include "protocol/login.h"
#include <bit>
#include <cstring>

static_assert(std::endian::native == std::endian::little);

std::string WriteMessage(const Record& message) {
    int32_t id = message.type().id;
    return std::string(reinterpret_cast<char*>(&id), sizeof id) + Encode(message);
}

Ref<Record> ReadMessage(std::string_view bytes) {
    int32_t id;
    if (bytes.size() < sizeof id) return nullptr;
    std::memcpy(&id, bytes.data(), sizeof id);
    bytes.remove_prefix(sizeof id);
    auto type = FindMessage(id);
    if (!type) return nullptr;
    auto message = Ref<Record>::Adopt(type->make());
    if (!Decode(bytes, *message)) return nullptr;
    if (auto answer = As<Orvo::AckBase>(message)) { // the trailer that may follow every answer
        answer->GlobalAchievement = New<Orvo::GlobalAchievement>();
        Decode(bytes, *answer->GlobalAchievement);
    }
    return message;
}
