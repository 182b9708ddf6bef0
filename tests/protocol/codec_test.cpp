/*
 * Decodes bytes into records and encodes them again, so that a difference in the bytes shows a
 * mistake on either side. Handwritten cases fix the treatment of odd input, and random records
 * cover the types in AllRecords. The remaining tests feed in deep nesting, damaged bytes and huge
 * counts, where decoding has to refuse or skip without crashing or using much memory.
 */
#include "fuzz.h"
#include "game_test.h"
#include "protocol/bytes.h"
#include "protocol/random_records.h"
#include <malloc.h>
#include <set>
#include <thread>

using CodecTest = GameTest;

void DecodeAnything(std::string_view input); // decode_fuzz.cpp

static std::string Written(const char* type, std::string_view hex) { // encodes the record again after decoding it
    auto record = FindRecord(type)->New();
    auto bytes = FromHex(hex);
    // Decode moves this view past what it has read, so the bytes need a variable of their own that
    // outlives it.
    std::string_view rest = bytes;
    return Decode(rest, *record) ? ToHex(Encode(*record)) : "refused";
}

TEST_F(CodecTest, UnusualBytesAreReadCorrectlyOrRejected) {
    const char *shop = "Orvo.RoadShop", *table = "Orvo.Blueprint.CropTable", *response = "Orvo.RoadShopItemAdvertAck";
    // The high half of a field's first byte is the step from the previous field id, and the low
    // half is the kind. If the high half is 0, the id follows separately, doubled: 04 02 08 and 14
    // 08 both set field 1 to 4. A 00 in place of a field ends the record.
    const struct {
        const char *what, *type, *bytes, *written;
    } cases[] = {
        {"a missing field isn't written", shop, "00", "00"},
        {"a received zero is written", shop, "14 00 00", "140000"},
        {"the last of two wins, even with a long header", shop, "04 02 06  04 02 08  00", "140800"},
        {"another width than declared is skipped", shop, "15 08 00", "00"},
        {"unknown fields are skipped", shop, "14 02  f8 02 41 42  fb 01 88 01 43 01 44  00", "140200"},
        {"an empty list is present, but isn't written", shop, "29 0c 00", "00"},
        {"a count below zero is an empty list", shop, "29 fc ff ff ff ff 0f 00", "00"},
        {"a longer count than there are bytes", shop, "29 fc ff 01 00 00", "refused"},
        {"the last moment", shop, "36 fe ff b9 c3 be 9d 94 ca 57 00", "36feffb9c3be9d94ca5700"},
        {"a moment later", shop, "36 80 80 ba c3 be 9d 94 ca 57 00", "refused"},
        {"before the first moment", shop, "36 01 00", "refused"},
        {"numbers without a name stay", response, "15 9a 01 00", "159a0100"},
        {"a row", table, "1b 01 5c 0e 00 00", "1b015c0e0000"},
        {"rows keep their order", table, "1b 03 5c 3c 00 0a 00 14 00 00", "1b035c3c000a00140000"},
        {"one key twice", table, "1b 02 5c 0e 00 0e 00 00", "refused"},
        {"an empty table", table, "1b 00 00", "00"},
        {"fields stand in the schema's order", "Orvo.GuildMember", "7c 00  16 02 00", "86020c0e0000"},
    };
    for (auto& [what, type, bytes, written] : cases) EXPECT_EQ(Written(type, bytes), written) << what;
}

TEST_F(CodecTest, EveryRecordSurvivesARoundTrip) {
    // Unusual values are wanted here, such as the extremes of each integer width.
    RandomRecords random(false);
    for (auto type : AllRecords())
        for (int i = 0; i < 5; ++i) {
            auto bytes = Encode(*random.Make(*type));
            auto record = type->New();
            std::string_view rest = bytes;
            // Bytes left over would mean that the encoder and decoder disagree about where the
            // record ends.
            ASSERT_TRUE(Decode(rest, *record) && rest.empty()) << type->name;
            ASSERT_EQ(Encode(*record), bytes) << type->name;
        }
}

TEST_F(CodecTest, NestingDepthIsLimited) {
    for (int depth : {63, 64}) { // unknown records, nested in a known one
        std::string bytes(depth, '\xFC');
        // One end for each nested record and one for the outer record. A depth of 63 thus makes 64
        // open records, which is still accepted, and one more is refused.
        bytes.append(depth + 1, '\0');
        EXPECT_EQ(Written("Orvo.RoadShop", ToHex(bytes)), depth == 63 ? "00" : "refused");
    }
}

TEST_F(CodecTest, DamagedRecordsDoNoHarm) {
    RandomRecords random(true);
    std::vector<std::string> good;
    // DecodeAnything takes the type's index from the first two bytes, low byte first: index 301
    // becomes 2D 01. Every seventh type is enough for a varied set.
    for (size_t i = 0; i < AllRecords().size(); i += 7)
        good.push_back(std::string{char(i), char(i >> 8)} + Encode(*random.Make(*AllRecords()[i], 3)));
    Fuzz(DecodeAnything, good, 200000);
}

static std::string FullOfNothing(const Field& field, size_t length) { // as many elements as bytes, all empty
    // Seven bits per byte, the lowest first, with the top bit set while more follow: 300 becomes
    // AC 02.
    auto varint = [](size_t n) {
        std::string bytes;
        for (; n > 127; n >>= 7) bytes += char(n | 128);
        return bytes + char(n);
    };
    std::string bytes(1, field.kind == Kind::List ? '\x09' : '\x0b');
    bytes += varint(size_t(field.id) * 2);
    if (field.kind == Kind::List) bytes += '\xfc';
    // A count above the number of remaining bytes would be refused at once. The 8 leaves room for
    // the header, so the count stays just small enough to be believed.
    bytes += varint(length - 8);
    bytes.resize(length);
    return bytes;
}

TEST_F(CodecTest, HostileLengthsAllocateNoMemory) {
    // mallinfo2 reports on the main arena, so the threads below must not get arenas of their own.
    mallopt(M_ARENA_MAX, 1);
    // Large blocks are mapped separately and are missing from the first number, so both are added.
    auto used = [] { return mallinfo2().uordblks + mallinfo2().hblkhd; };
    // Records count by their size and other elements by their negated kind, so that the two can't
    // be confused.
    std::set<int> sizes; // the sizes of the elements that have been tested
    for (auto type : AllRecords())
        for (auto& field : type->Fields()) {
            if (field.kind < Kind::List || !sizes.insert(field.record ? field.record->size : -int(field.item)).second)
                continue;
            // Joining at once keeps the captured variables alive and prevents two measurements
            // from overlapping.
            std::thread([&] { // the pool of a new thread is empty
                auto bytes = FullOfNothing(field, 100000);
                auto record = type->New();
                std::string_view rest = bytes;
                // Taken after the input and the record exist, so that neither counts as memory
                // used by decoding.
                size_t before = used();
                (void)Decode(rest, *record);
                // For 100,000 bytes the limit is 1,048,576 + 6,400,000 = 7,448,576 bytes.
                EXPECT_LE(used() - before, (1 << 20) + 64 * bytes.size()) << type->name << ' ' << field.name;
            })
                .join();
        }
    // Guards against a loop that skips nearly everything and passes without testing.
    EXPECT_GT(sizes.size(), 30);
}
