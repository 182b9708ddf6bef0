// Converts records to bytes and back in one of Thrift's protocols. Throws FormatError if this isn't possible.
//   auto town = ProtocolSerializerFactory::Create().Deserialize<CData::NpcTownData>(asset->text);
#pragma once
#include "protocol/record.h"

enum class ThriftProtocols { Compact, Binary, Json };

class ThriftSerializer {
public:
    explicit ThriftSerializer(ThriftProtocols proto) : protocolType(proto) {}

    std::string Serialize(const Record& obj) const;
    void Serialize(std::string& stream, const Record& obj) const { stream += Serialize(obj); }

    // Reads a record and removes it from the front of the stream. If the record is a response, also reads and removes
    // the trailer after it, which may be missing or damaged.
    Ref<Record> Deserialize(const RecordType& type, std::string_view& stream) const;
    template<class T> Ref<T> Deserialize(std::string_view data) const {
        return As<T>(Deserialize(New<T>()->type(), data));
    }

private:
    void Read(std::string_view& stream, Record& into) const;
    const ThriftProtocols protocolType;
};

namespace ProtocolSerializerFactory {
inline ThriftSerializer Create() { return ThriftSerializer(ThriftProtocols::Compact); } // for all files
inline ThriftSerializer CreateForNpcTownData() { return ThriftSerializer(ThriftProtocols::Binary); }
}
