/*
 * Connects a client to an echoing server within one thread, and times an idle frame and a burst of
 * messages.
 */
#include "bench.h"
#include "engine/net/net_connection.h"
#include "engine/net/net_server.h"
#include "engine/time/time.h"

BENCHMARK_OF(net) {
    NetServer server("127.0.0.1");
    NetConnection client;
    int responses = 0;
    server.onMessage = [&](HostId from, std::string_view unit) { server.Send(from, unit); };
    client.onMessage = [&](HostId, std::string_view) { ++responses; };
    client.Connect({{"127.0.0.1", server.Port()}});
    auto pump = [&] {
        // No scene frame runs here to advance the clock, so each turn adds 10 ms.
        Time::unscaled += 0.01;
        client.Pump();
        server.Pump();
    };
    while (client.LocalId() == noHost) pump();
    bench::ReportAtMost("a frame of an idle connection", bench::Micros(1000, [&] { client.Pump(); }), 20, "us");
    std::string unit(200, 'x');
    double round = bench::Micros(5, [&] {
        // The lambda runs 25 times, and an old count of 1,000 would end the wait at once.
        responses = 0;
        for (int i = 0; i < 1000; ++i) client.Send({}, unit);
        while (responses < 1000) pump();
    });
    bench::ReportAtMost("200 bytes there and back on this machine, each of 1,000 sent at once", round / 1000, 20, "us");
}
