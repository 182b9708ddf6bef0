// Apache Thrift's own reader and writer, used with our type descriptions, must agree with the codec byte for byte.
#include "foundation/files/thrift_serializer.h"
#include "game_test.h"
#include "protocol/random_records.h"
#ifdef WITH_THRIFT
#include <algorithm>
#include <thrift/protocol/TBinaryProtocol.h>
#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/protocol/TJSONProtocol.h>
#include <thrift/transport/TBufferTransports.h>
#endif

using ThriftTest = GameTest;

#ifdef WITH_THRIFT
namespace compared {
using namespace apache::thrift::protocol;

static TType WireOf(Kind kind) {
    switch (kind) {
    case Kind::Boolean: return T_BOOL;
    case Kind::I8: return T_BYTE;
    case Kind::I16: return T_I16;
    case Kind::I64:
    case Kind::DateTime: return T_I64;
    case Kind::Double: return T_DOUBLE;
    case Kind::String: return T_STRING;
    case Kind::Record: return T_STRUCT;
    case Kind::List: return T_LIST;
    case Kind::Map: return T_MAP;
    default: return T_I32;
    }
}

template<class Protocol> class Theirs {
public:
    explicit Theirs(const std::string& bytes = "") {
        buffer->write(reinterpret_cast<const uint8_t*>(bytes.data()), uint32_t(bytes.size()));
    }

    std::string Bytes() const { return buffer->getBufferAsString(); }

    void Write(const Record& record) {
        protocol.writeStructBegin("");
        for (auto& field : record.type().Fields()) {
            if (record.missing(field)) continue;
            protocol.writeFieldBegin(field.name, WireOf(field.kind), field.id);
            Write(GetField(record, field), field.kind, field);
            protocol.writeFieldEnd();
        }
        protocol.writeFieldStop();
        protocol.writeStructEnd();
    }

    void Read(Record& record) {
        for (auto& field : record.type().Fields()) record.setMissing(field);
        std::string name;
        TType type;
        int16_t id;
        protocol.readStructBegin(name);
        for (;;) {
            protocol.readFieldBegin(name, type, id);
            if (type == T_STOP) break;
            auto fields = record.type().Fields();
            auto field = std::ranges::find(fields, id, &Field::id);
            ASSERT_EQ(type, WireOf(field->kind)) << record.type().name << ' ' << id;
            SetField(record, *field, Value(field->kind, *field));
            protocol.readFieldEnd();
        }
        protocol.readStructEnd();
    }

private:
    static int32_t Bits(const FieldValue& value) { return std::bit_cast<int32_t>(float(std::get<double>(value))); }

    void Write(const FieldValue& value, Kind kind, const Field& field) {
        auto number = [&] { return std::get<int64_t>(value); };
        switch (kind) {
        case Kind::Boolean: protocol.writeBool(std::get<bool>(value)); break;
        case Kind::I8: protocol.writeByte(int8_t(number())); break;
        case Kind::I16: protocol.writeI16(int16_t(number())); break;
        case Kind::I32: protocol.writeI32(int32_t(number())); break;
        case Kind::I64:
        case Kind::DateTime: protocol.writeI64(number()); break;
        case Kind::Float: protocol.writeI32(Bits(value)); break;
        case Kind::Double: protocol.writeDouble(std::get<double>(value)); break;
        case Kind::String: protocol.writeString(std::get<std::string>(value)); break;
        case Kind::Record: Write(*std::get<Ref<Record>>(value)); break;
        case Kind::List: {
            auto& list = std::get<AnyList>(value);
            protocol.writeListBegin(WireOf(field.item), uint32_t(list.size()));
            for (size_t i = 0; i < list.size(); ++i) Write(list[i], field.item, field);
            protocol.writeListEnd();
            break;
        }
        case Kind::Map: {
            auto& map = std::get<AnyMap>(value);
            protocol.writeMapBegin(WireOf(field.key), WireOf(field.item), uint32_t(map.size()));
            for (size_t i = 0; i < map.size(); ++i) {
                Write(map.Key(i), field.key, field);
                Write(map[i], field.item, field);
            }
            protocol.writeMapEnd();
            break;
        }
        case Kind::Stop: break;
        }
    }

    template<class T> T Take(uint32_t (TProtocol::*read)(T&)) {
        T value;
        (protocol.*read)(value);
        return value;
    }

    FieldValue Value(Kind kind, const Field& field) {
        switch (kind) {
        case Kind::Boolean: return Take<bool>(&TProtocol::readBool);
        case Kind::I8: return int64_t(Take<int8_t>(&TProtocol::readByte));
        case Kind::I16: return int64_t(Take<int16_t>(&TProtocol::readI16));
        case Kind::I32: return int64_t(Take<int32_t>(&TProtocol::readI32));
        case Kind::I64:
        case Kind::DateTime: return Take<int64_t>(&TProtocol::readI64);
        case Kind::Float: return double(std::bit_cast<float>(Take<int32_t>(&TProtocol::readI32)));
        case Kind::Double: return Take<double>(&TProtocol::readDouble);
        case Kind::String: return Take<std::string>(&TProtocol::readString);
        case Kind::Record: {
            auto record = field.record->New();
            Read(*record);
            return record;
        }
        case Kind::List: {
            AnyList list(field);
            TType item;
            uint32_t count;
            protocol.readListBegin(item, count);
            while (count--) list.Add(Value(field.item, field));
            protocol.readListEnd();
            return list;
        }
        case Kind::Map: {
            AnyMap map(field);
            TType key, item;
            uint32_t count;
            protocol.readMapBegin(key, item, count);
            while (count--) {
                auto entry = Value(field.key, field);
                map.Set(entry, Value(field.item, field));
            }
            protocol.readMapEnd();
            return map;
        }
        case Kind::Stop: break;
        }
        return {};
    }

    std::shared_ptr<apache::thrift::transport::TMemoryBuffer> buffer =
        std::make_shared<apache::thrift::transport::TMemoryBuffer>();
    Protocol protocol{buffer};
};

// Each side reads what the other wrote.
template<class Protocol> void Exchange(ThriftProtocols protocol, const Record& record) {
    ThriftSerializer ours(protocol);
    auto readByThem = record.type().New();
    Theirs<Protocol>(ours.Serialize(record)).Read(*readByThem);
    EXPECT_EQ(Encode(*readByThem), Encode(record)) << record.type().name;
    Theirs<Protocol> writer;
    writer.Write(record);
    std::string bytes = writer.Bytes();
    std::string_view stream = bytes;
    EXPECT_EQ(Encode(*ours.Deserialize(record.type(), stream)), Encode(record)) << record.type().name;
}
}
#endif

TEST_F(ThriftTest, AgreesInEveryByte) {
#ifdef WITH_THRIFT
    RandomRecords random(false);
    for (auto type : AllRecords()) {
        auto bytes = Encode(*random.Make(*type, 3));
        auto record = type->New();
        compared::Theirs<compared::TCompactProtocol>(bytes).Read(*record);
        ASSERT_EQ(Encode(*record), bytes) << type->name;
        compared::Theirs<compared::TCompactProtocol> writer;
        writer.Write(*record);
        ASSERT_EQ(writer.Bytes(), bytes) << type->name;
    }
#else
    GTEST_SKIP() << "Apache Thrift is not installed";
#endif
}

TEST_F(ThriftTest, UnderstandsTheBinaryAndJsonProtocols) {
#ifdef WITH_THRIFT
    RandomRecords random(false);
    for (size_t i = 0; i < AllRecords().size(); i += 5) {
        auto record = random.Make(*AllRecords()[i], 2);
        compared::Exchange<compared::TBinaryProtocol>(ThriftProtocols::Binary, *record);
        compared::Exchange<compared::TJSONProtocol>(ThriftProtocols::Json, *record);
    }
#else
    GTEST_SKIP() << "Apache Thrift is not installed";
#endif
}
