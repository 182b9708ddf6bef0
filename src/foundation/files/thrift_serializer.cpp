/*
 * Chooses an encoder or decoder by the serializer's protocol. Deserialize takes the view by
 * reference, so its second read starts where the record ended.
 */
#include "foundation/files/thrift_serializer.h"
#include "protocol/login.h"
#include "protocol/thrift_variants.h"

std::string ThriftSerializer::Serialize(const Record& obj) const {
    switch (protocolType) {
    case ThriftProtocols::Binary: return EncodeBinary(obj);
    case ThriftProtocols::Json: return EncodeThriftJson(obj);
    default: return Encode(obj);
    }
}

Ref<Record> ThriftSerializer::Deserialize(const RecordType& type, std::string_view& stream) const {
    auto record = type.New();
    Read(stream, *record);
    if (auto response = As<Orvo::AckBase>(record)) {
        // Assigned before the read, so a response has this object even when its trailer is missing
        // or damaged.
        response->GlobalAchievement = New<Orvo::GlobalAchievement>();
        try {
            Read(stream, *response->GlobalAchievement);
        } catch (const FormatError&) {} // the response is valid without its trailer
    }
    return record;
}

void ThriftSerializer::Read(std::string_view& stream, Record& into) const {
    switch (protocolType) {
    case ThriftProtocols::Binary: return DecodeBinary(stream, into);
    case ThriftProtocols::Json: return DecodeThriftJson(stream, into);
    default:
        // Decode reports a failure by its result; as a FormatError it is also caught when it
        // concerns the trailer.
        if (std::string fault; !Decode(stream, into, &fault)) throw FormatError(fault);
    }
}
