// Records as bytes in the protocol of one's choice, and back. What can't be written or read throws FormatError.
//   auto town = ProtocolSerializerFactory::Create().Deserialize<CData::NpcTownData>(asset->text);
#pragma once
#include "protocol/record.h"

enum class ThriftProtocols { Compact, Binary, Json };

class ThriftSerializer {
public:
    explicit ThriftSerializer(ThriftProtocols proto) : protocolType(proto) {}

    std::string Serialize(const Record& obj) const;
    void Serialize(std::string& stream, const Record& obj) const { stream += Serialize(obj); }

    // Takes the record off the front of the stream; of an answer also the trailer, which may be missing or damaged.
    Ref<Record> Deserialize(const RecordType& type, std::string_view& stream) const;
    template<class T> Ref<T> Deserialize(std::string_view data) const {
        return As<T>(Deserialize(New<T>()->type(), data));
    }

private:
    void Read(std::string_view& stream, Record& into) const;
    const ThriftProtocols protocolType;
};

namespace ProtocolSerializerFactory {
inline ThriftSerializer Create() { return ThriftSerializer(ThriftProtocols::Compact); } // of the wire and of all files
inline ThriftSerializer CreateForNpcTownData() { return ThriftSerializer(ThriftProtocols::Binary); }
}
