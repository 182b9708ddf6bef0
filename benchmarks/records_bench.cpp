// Compares the codec with Apache Thrift's own C++ code, in the same run and with the same bytes.
#include "bench.h"
#include "protocol/random_records.h"
#include <memory>
#include <string>
#include <vector>
#ifdef WITH_THRIFT
#include "records_types.h" // from benchmarks/thrift/schema.cpp
#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/transport/TBufferTransports.h>
#endif

namespace {
using Bytes = std::vector<std::string>;

// Has the same Read and Write as Theirs, so that Times::Round can measure either codec with the
// same code.
struct Ours {
    const RecordType& type;

    Ref<Record> Read(std::string& bytes) {
        auto record = type.New();
        // Decode gets a view of its own, which leaves the bytes as they are for the next round.
        std::string_view rest = bytes;
        if (!Decode(rest, *record)) throw FormatError("benchmark");
        return record;
    }

    void Write(const Ref<Record>& record) { Encode(*record); }
};

#ifdef WITH_THRIFT
// Keeps its buffers and protocols for all records, so that their construction isn't part of the
// measured time.
template<class T> struct Theirs {
    using Buffer = apache::thrift::transport::TMemoryBuffer;
    // Must be declared before the reader and writer, which are initialized from these buffers.
    std::shared_ptr<Buffer> in = std::make_shared<Buffer>(), out = std::make_shared<Buffer>();
    apache::thrift::protocol::TCompactProtocol reader{in}, writer{out};

    std::unique_ptr<T> Read(std::string& bytes) {
        // The buffer only refers to the bytes and doesn't copy them, so they must stay alive while
        // the record is read.
        in->resetBuffer(reinterpret_cast<uint8_t*>(bytes.data()), uint32_t(bytes.size()));
        auto record = std::make_unique<T>();
        record->read(&reader);
        return record;
    }

    void Write(const std::unique_ptr<T>& record) {
        // Otherwise, the output of all records and rounds would pile up.
        out->resetBuffer();
        record->write(&writer);
    }
};
#endif

struct Times { // microseconds per record, in the best round
    double decode = 1e18, encode = 1e18;

    template<class Codec> void Round(Codec& codec, Bytes& all) {
        std::vector<decltype(codec.Read(all[0]))> records;
        // Reserved in advance, so that decoding isn't charged for a growing vector. The records
        // are kept for the encoding below, and freed outside both measurements.
        records.reserve(all.size());
        decode = std::min(decode, Once(all.size(), [&] {
            for (auto& bytes : all) records.push_back(codec.Read(bytes));
        }));
        encode = std::min(encode, Once(all.size(), [&] {
            for (auto& record : records) codec.Write(record);
        }));
    }

    static double Once(size_t records, auto work) { return bench::MicrosOnce(work) / double(records); }
};

template<class T>
void Compare(const char* what, const char* name, size_t count, size_t rows, size_t least, size_t most) {
    auto& type = *FindRecord(name);
    RandomRecords random(true);
    Bytes all;
    // Draws random records until enough of them have a size within the bounds. Bounds that no
    // record meets would make this endless.
    while (all.size() < count)
        if (auto bytes = Encode(*random.Make(type, rows)); bytes.size() >= least && bytes.size() <= most)
            all.push_back(bytes);

    Ours ours{type};
    Times our, their;
#ifdef WITH_THRIFT
    Theirs<T> theirs;
#endif
    // The codecs take turns, so a disturbance of some rounds hardly favors one of them, and each
    // keeps its best time.
    for (int round = 0; round < 100; ++round) {
        our.Round(ours, all);
#ifdef WITH_THRIFT
        their.Round(theirs, all);
#endif
    }
    bench::Info(what, double(all[0].size()) / 1000, "KB");
    bench::Info("  decode", our.decode, "us");
    bench::Info("  encode", our.encode, "us");
#ifdef WITH_THRIFT
    // Their time is divided by ours, so 2.2 means that Thrift takes 2.2 times as long.
    bench::ReportAtLeast("  decode, times as fast as Apache Thrift", their.decode / our.decode, 2.2, "x");
    bench::ReportAtLeast("  encode, times as fast as Apache Thrift", their.encode / our.encode, 1.4, "x");
#endif
}
}

#ifdef WITH_THRIFT
#define THEIRS(name) theirs::name
#else
// Without Thrift, Compare doesn't use its type parameter, so void will do.
#define THEIRS(name) void
#endif

BENCHMARK_OF(records) {
    // One record of any size: ~0u is the largest unsigned number, and so sets no practical limit.
    Compare<THEIRS(Orvo_AvatarBag)>("a full avatar bag", "Orvo.AvatarBag", 1, 0, 0, ~0u);
    Compare<THEIRS(Orvo_TownBag)>("a full town bag", "Orvo.TownBag", 1, 0, 0, ~0u);
    Compare<THEIRS(Orvo_FactoryProductCollectAck)>("a response", "Orvo.FactoryProductCollectAck", 64, 4, 800, 1300);
    Compare<THEIRS(Orvo_Blueprint_EquipmentTable)>(
        "a table of 20,000 rows", "Orvo.Blueprint.EquipmentTable", 1, 20000, 0, ~0u);
}
