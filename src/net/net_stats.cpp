/*
 * Keeps running totals per message type and prints them as a table. LogSend adds a message's size
 * and estimated wire cost to the entry for its type, and Print sorts copies of the entries. They
 * are keyed by the address of the RecordType, which must outlive them.
 */
#include "net/net_stats.h"
#include "core/config/game_config.h"
#include "foundation/log/log_channels.h"
#include "protocol/record.h"
#include <algorithm>
#include <map>

namespace {
struct PacketStats {
    const RecordType* packetType = nullptr;
    int64_t count = 0, payloadSize = 0, packetSize = 0, maxSegCount = 0, totalSegCount = 0;
};

struct Counted final : Obj {
    std::map<const RecordType*, PacketStats> packets;
};

PerGame<Counted> counted;

struct WireCost {
    int64_t segments, bytes;
};

// Estimates what a message takes on the wire, as if it were sent in TCP segments, each with its acknowledgement.
WireCost CostOf(int64_t size) {
    using Settings = GameConfig::NetworkSettings;
    constexpr int64_t acknowledgement = Settings::EthernetHeaderSize + Settings::TcpAckSize;
    int64_t whole = size + Settings::PayloadHeaderSize;
    // If the header took 10 bytes and a segment held 1000, a size of 2490 would make 2500: two
    // full segments and a rest of 500, so three segments.
    int64_t full = whole / Settings::TcpMSSSize, rest = whole % Settings::TcpMSSSize;
    // The MTU already includes the TCP and IP headers, so they aren't added here.
    int64_t bytes = full * (Settings::EthernetHeaderSize + Settings::TcpMTUSize + acknowledgement);
    if (rest) {
        // Ethernet pads short frames, so even a tiny rest costs the minimum payload.
        int64_t last = std::max<int64_t>(rest + Settings::TcpIpHeaderSize, Settings::EthernetMinPayloadSize);
        bytes += Settings::EthernetHeaderSize + last + acknowledgement;
    }
    return {full + (rest > 0), bytes};
}

// The widths 30, 6, 10 and 7 match the columns in Print and must change with them.
void PrintRule() {
    constexpr const char* dashes = "------------------------------";
    DevCon::LogWarning("{0} | {1} | {2} | {2} | {3} | {3} | {3} | ", dashes, std::string(dashes, 6),
        std::string(dashes, 10), std::string(dashes, 7));
}
}

void NetStats::LogSend(const RecordType& type, size_t size) {
    auto& stats = counted->packets[&type];
    auto cost = CostOf(int64_t(size));
    stats.packetType = &type;
    ++stats.count;
    stats.payloadSize += int64_t(size);
    stats.packetSize += cost.bytes;
    stats.maxSegCount = std::max(stats.maxSegCount, cost.segments);
    stats.totalSegCount += cost.segments;
}

void NetStats::Clear() {
    counted->packets.clear();
    DevCon::LogWarning("Cleared.");
}

void NetStats::Print() {
    DevCon::LogWarning("{0,-30} | {1,6} | {2,10} | {3,10} | {4,7} | {5,7} | {6,7} | ", "Packet", "#", "Total Pld",
        "Total Pck", "Pld/Pck", "AveSeg#", "MaxSeg#");
    PrintRule();
    std::vector<PacketStats> rows;
    int64_t total = 0;
    for (auto& [type, stats] : counted->packets) {
        rows.push_back(stats);
        total += stats.packetSize;
    }
    std::ranges::sort(rows, std::greater(), &PacketStats::count);
    // The percentage is cut, not rounded, to two decimals: 1000 payload bytes of 1500 give 6666,
    // then 66.66. The count is never zero, because LogSend increments it as soon as it creates an
    // entry.
    for (auto& row : rows)
        DevCon::LogWarning("{0,-30} | {1,6:N0} | {2,10:N0} | {3,10:N0} | {4,6}% | {5,7:N0} | {6,7:N0} | ",
            row.packetType->ShortName(), row.count, row.payloadSize, row.packetSize,
            double(row.payloadSize * 10000 / row.packetSize) / 100, double(row.totalSegCount * 10 / row.count) / 10,
            row.maxSegCount);
    PrintRule();
    DevCon::LogWarning("Estimated Snd/Rcv data via network : {0:N0} bytes", total);
}
