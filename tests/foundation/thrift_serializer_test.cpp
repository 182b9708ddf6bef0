/*
 * Writes and reads records in three Thrift protocols, then feeds the reader unknown fields and
 * damaged input. Records are compared through their encoding or text. The random records and the
 * fuzzer supply content that nobody had to write by hand.
 */
#include "foundation/files/thrift_serializer.h"
#include "fuzz.h"
#include "game_test.h"
#include "protocol/bytes.h"
#include "protocol/farm.h"
#include "protocol/login.h"
#include "protocol/random_records.h"
#include "protocol/town.h"

namespace {
struct ThriftSerializerTest : GameTest {
    static constexpr ThriftProtocols all[] = {ThriftProtocols::Compact, ThriftProtocols::Binary, ThriftProtocols::Json};
};

TEST_F(ThriftSerializerTest, AResponseIsReadWithOrWithoutItsTrailer) {
    RandomRecords random(true);
    auto response = random.Make(New<Orvo::FarmCropAddAck>()->type());
    auto trailer = random.Make(New<Orvo::GlobalAchievement>()->type());
    for (auto protocol : all) {
        ThriftSerializer serializer(protocol);
        std::string bytes = serializer.Serialize(*response);
        EXPECT_THROW(serializer.Deserialize<Orvo::FarmCropAddAck>(bytes.substr(0, bytes.size() - 1)), FormatError);
        EXPECT_EQ(Encode(*serializer.Deserialize<Orvo::FarmCropAddAck>(bytes)), Encode(*response));
        // This overload appends to `bytes`. Reading from a stream then takes the response and its
        // trailer off the front and leaves "rest".
        serializer.Serialize(bytes, *trailer);
        bytes += "rest";
        std::string_view stream = bytes;
        auto read = As<Orvo::AckBase>(serializer.Deserialize(response->type(), stream));
        EXPECT_EQ(Encode(*read->GlobalAchievement), Encode(*trailer));
        EXPECT_EQ(stream, "rest");
    }
}

TEST_F(ThriftSerializerTest, UnknownFieldsAreSkipped) {
    // Field 9 is a map from "A" to an empty struct, field 1 the 32-bit number 5, and field 2 the
    // 16-bit number fff9, which is -7. Just the last one reaches the record; X stays 0.
    auto binary = FromHex("0d 0009 0b 0c 00000001 00000001 41 00  08 0001 00000005  06 0002 fff9  00");
    EXPECT_EQ(
        Text(*ProtocolSerializerFactory::CreateForNpcTownData().Deserialize<Orvo::GrPos>(binary)), "{X: 0, Y: -7}");
    auto json = R"({"9":{"str":"A"},"1":{"i32":5},"2":{"i16":-7}})";
    EXPECT_EQ(Text(*ThriftSerializer(ThriftProtocols::Json).Deserialize<Orvo::GrPos>(json)), "{X: 0, Y: -7}");
}

template<ThriftProtocols protocol> void ReadAnything(std::string_view input) {
    try {
        // A FormatError is the one accepted way to fail; another exception would escape and fail
        // the test.
        ThriftSerializer(protocol).Deserialize<Orvo::FarmCropAddAck>(input);
    } catch (const FormatError&) {}
}

TEST_F(ThriftSerializerTest, DamagedRecordsAreRejected) {
    auto response = RandomRecords(true).Make(New<Orvo::FarmCropAddAck>()->type(), 2);
    using enum ThriftProtocols;
    // 0c starts a nested struct, so this input nests deeper every three bytes, as each "[" does in
    // JSON.
    Fuzz(ReadAnything<Binary>, {ThriftSerializer(Binary).Serialize(*response), std::string(999, '\x0c')}, 2000);
    Fuzz(ReadAnything<Json>, {ThriftSerializer(Json).Serialize(*response), std::string(999, '[')}, 500);
}
}
