/*
 * Drives a NetKitClient against a NetServer in the same process and checks the order of requests,
 * the matching of responses and the reporting of failures. The fixture records what both sides
 * receive, and the server answers when a test calls Respond, so the test decides how long a
 * request stays pending. Until advances frames, server and client in turn until a condition holds.
 * Tests of timeouts instead run long frames or move LocalClock by hand.
 */
#include "core/config/entry_meta_info.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_manager.h"
#include "engine/net/net_server.h"
#include "engine/time/local_clock.h"
#include "foundation/log_lines.h"
#include "game_test.h"
#include "net/net_kit_client.h"
#include "net/net_message_context.h"
#include "net/net_stats.h"
#include "protocol/achievement.h"
#include "protocol/login.h"
#include "protocol/mail.h"
#include "protocol/message.h"
#include "step_until.h"
#include <random>

namespace {
// A client and a server with a real connection between them. The server responds when the test calls Respond().
class NetKitClientTest : public GameTest {
protected:
    NetServer server{"127.0.0.1"};
    HostId client = noHost;
    std::vector<Ref<Orvo::MailReadReq>> requests; // received by the server, which hasn't responded yet
    std::vector<Ref<Record>> arrived;             // received by the client without a request
    // A disconnection is noted as 0, so a comparison with {4007} also shows that no disconnection
    // was reported.
    std::vector<int> failures;
    std::vector<int> responses;
    // Declared last and therefore destroyed first: its handlers write to the vectors above, which
    // must outlive it.
    NetKitClient kit{
        false, {
                   .messageHandler =
                       [this](Ref<Record> message, Ref<Obj> context, HostId) {
                           context ? As<NetMessageContext>(context)->Run(message) : arrived.push_back(message);
                       },
                   .exceptionHandler = [this](Ref<SystemResult> r) { failures.push_back(int(r->ResultCode)); },
                   .disconnectionHandler = [this] { failures.push_back(0); },
               }};

    NetKitClientTest() {
        LocalClock::Set(DateTime() + Minutes(1000));
        GameManager->applicationFocusedAt = {};
        server.onJoin = [this](HostId id) { client = id; };
        server.onMessage = [this](HostId, std::string_view unit) {
            // The first four bytes of a unit are the message ID and the body follows. The cast
            // requires that MailReadReq is the only request a test lets through to the server.
            auto type = FindRequest(MessageIdOf(unit));
            requests.push_back(As<Orvo::MailReadReq>(ReadMessage(*type, unit.substr(4))));
        };
        kit.Open("127.0.0.1", server.Port());
        EXPECT_TRUE(Until([&] { return kit.GetConnectionState() == ConnectionState::Connected; }));
    }
    template<class F> bool Until(F done) {
        return StepUntil(done, [this] {
            RunFrames(1, 0.001f);
            server.Pump();
            kit.Update();
        });
    }
    // The handler notes the captured mailNo, because the response doesn't say which request it
    // answers. The context is returned so that a test can still add locks and handlers to it after
    // sending.
    Ref<NetMessageContext> Send(int mailNo) {
        auto request = New<Orvo::MailReadReq>();
        request->MailNo = mailNo;
        auto context = New<NetMessageContext>();
        context->Ack<Orvo::MailReadAck>([this, mailNo](auto, auto) { responses.push_back(mailNo); });
        kit.Send(request, context);
        return context;
    }
    // Answers the oldest request, so `requests` must not be empty. What remains in it is what the
    // server still has to answer.
    void Respond() {
        requests.erase(requests.begin());
        server.Send(client, WriteMessage(*New<Orvo::MailReadAck>()));
    }
};
}

TEST_F(NetKitClientTest, OnlyOneRequestIsPendingAtATimeAndNoneIsLost) {
    constexpr int count = 10'000;
    std::minstd_rand random;
    int sent = 0;
    ASSERT_TRUE(Until([&] {
        // Up to 59 requests are added per step but at most one is answered, so a long queue builds
        // up in the client. The generator has its default seed, which makes each run the same.
        for (int n = int(random() % 60); n && sent < count; --n) Send(sent++);
        EXPECT_LE(requests.size(), 1u);
        if (!requests.empty() && random() % 4) {
            // With three responses handled, for example, the next request has to be number 3.
            EXPECT_EQ(requests[0]->MailNo, int(responses.size())) << "in the order in which they were sent";
            Respond();
        }
        return int(responses.size()) == count;
    }));
    for (int i = 0; i < count; ++i) ASSERT_EQ(responses[size_t(i)], i);
    EXPECT_TRUE(failures.empty());
}

TEST_F(NetKitClientTest, ANotificationIsNotMistakenForAResponse) {
    Send(7);
    ASSERT_TRUE(Until([&] { return requests.size() == 1; }));
    server.Send(client, WriteMessage(*New<Orvo::MaintenanceChangeNoti>()));
    ASSERT_TRUE(Until([&] { return arrived.size() == 1; }));
    EXPECT_TRUE(responses.empty());
    Respond();
    EXPECT_TRUE(Until([&] { return responses.size() == 1; }));
}

TEST_F(NetKitClientTest, ASilentServerIsNoticedInTime) {
    auto model = New<LockableBase>();
    model->TryLock();
    Send(1)->Unlock(model);
    // Five seconds of waiting count as high latency, 15 as offline. Only the jump of LocalClock
    // makes the request fail, and then its context has to give the lock back.
    RunFrames(1, 5);
    kit.Update();
    EXPECT_TRUE(kit.IsHighLatency());
    EXPECT_FALSE(kit.IsOffline());
    RunFrames(1, 10);
    kit.Update();
    EXPECT_TRUE(kit.IsOffline());
    LocalClock::Set(LocalClock::Now() + Seconds(110)); // the connection itself stays alive
    kit.Update();
    EXPECT_EQ(failures, std::vector<int>{4007});
    EXPECT_FALSE(model->IsLocked()) << "there won't be any response";
}

TEST_F(NetKitClientTest, TenSecondsOfSilenceAreNotAFailure) {
    // Ten seconds pass with no request pending. They must not be added to the waiting time of the
    // request that follows.
    for (int i = 0; i < 100; ++i) {
        RunFrames(1, 0.1f);
        kit.Update();
    }
    Send(1);
    ASSERT_TRUE(Until([&] { return requests.size() == 1; }));
    EXPECT_TRUE(failures.empty());
}

TEST_F(NetKitClientTest, ARequestWithoutAConnectionLeavesNothingLocked) {
    kit.Close();
    auto model = New<LockableBase>();
    model->TryLock();
    Send(1)->Unlock(model);
    kit.Update();
    EXPECT_FALSE(model->IsLocked());
    EXPECT_TRUE(responses.empty());
}

TEST_F(NetKitClientTest, SilenceIsNoticedEvenIfAResponseHandlerSentTheRequest) {
    // Request 2 is sent while the client is still handling the response to request 1, so it has to
    // be timed like a request sent from outside.
    Send(1)->Ack<Orvo::MailReadAck>([this](auto, auto) { Send(2); });
    ASSERT_TRUE(Until([&] { return requests.size() == 1; }));
    Respond();
    ASSERT_TRUE(Until([&] { return requests.size() == 1; }));
    LocalClock::Set(LocalClock::Now() + Seconds(121));
    kit.Update();
    EXPECT_EQ(failures, std::vector<int>{4007});
}

TEST_F(NetKitClientTest, ARequestThatCannotBeSentDoesNotBlockOthers) {
    auto tooLarge = New<Orvo::ParentControlModifyReq>();
    // 5 << 20 is 5,242,880 characters. It is queued between two ordinary requests, and both of
    // those must still be answered.
    tooLarge->Password = std::string(5 << 20, 'x');
    auto givenUp = New<NetMessageContext>();
    Send(1);
    kit.Send(tooLarge, givenUp);
    Send(2);
    ASSERT_TRUE(Until([&] {
        if (!requests.empty()) Respond();
        return responses.size() == 2;
    }));
    EXPECT_EQ(failures, std::vector<int>{4003});
    EXPECT_TRUE(givenUp->IsDisposed);
    // Long enough to be noticed as high latency if the request that was given up still counted as
    // pending.
    RunFrames(1, 20);
    kit.Update();
    EXPECT_FALSE(kit.IsHighLatency()) << "no response is pending";
    TakeErrors();
}

TEST_F(NetKitClientTest, UnreadableMessagesAreReportedAndNotMistakenForResponses) {
    Send(1);
    ASSERT_TRUE(Until([&] { return requests.size() == 1; }));
    // "none" is just long enough to be read as a message ID, but no message has it. `garbled`
    // keeps the valid ID of MailReadAck and spoils the body.
    std::string unknown = "none", garbled = WriteMessage(*New<Orvo::MailReadAck>()).substr(0, 4) + "\xff\xff";
    for (auto& unit : {unknown, garbled, std::string()}) server.Send(client, unit);
    ASSERT_TRUE(Until([&] { return failures.size() == 3; }));
    GameManager->EntryMeta = New<EntryMetaInfo>();
    // In this mode an unknown message is no failure: the second "none" adds nothing to the three
    // codes expected below.
    GameManager->EntryMeta->CompatibilityMode = true;
    server.Send(client, unknown);
    Respond();
    ASSERT_TRUE(Until([&] { return responses.size() == 1; }));
    EXPECT_EQ(failures, (std::vector<int>{4002, 4001, 4002}));
    TakeErrors();
}

TEST_F(NetKitClientTest, StatisticsEstimateTheBytesOnTheNetwork) {
    auto log = LogLines::Listen();
    // The overhead grows in steps: it is 150 bytes for 0 as well as for 1438 bytes, but 283 for
    // 1439.
    for (auto [size, bytes] : {std::pair(0, "150"), {1438, "1,588"}, {1439, "1,722"}, {10000, "10,918"}}) {
        NetStats::Clear();
        NetStats::LogSend(New<Orvo::MailReadReq>()->type(), size_t(size));
        NetStats::Print();
        EXPECT_TRUE(log->lines.back().ends_with(std::string(" : ") + bytes + " bytes")) << log->lines.back();
    }
}
