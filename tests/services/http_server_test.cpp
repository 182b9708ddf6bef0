/*
 * Runs a real HttpServer on the loopback address and checks whom it cuts off: senders of bodies
 * that are too long, silent clients and other users of the computer. The server works only while
 * Pump() is called, so each test waits by means of PumpUntil(), which advances the game and the
 * server in turn.
 */
#include "engine/web/web_request.h"
#include "game_test.h"
#include "services/http_server.h"
#include "step_until.h"
#include <arpa/inet.h>
#include <unistd.h>

namespace {
class HttpServerTest : public GameTest {
protected:
    // The handler answers with the size of the body, which shows that all of it has arrived. Port
    // 0 lets the system choose a free port, so Connect() has to read it from the URL.
    HttpServer server{[](const HttpRequest& request) { return HttpResponse{std::to_string(request.body.size())}; },
        /*port=*/0, /*idleSeconds=*/1};

    template<class F> bool PumpUntil(F done) {
        return StepUntil(done, [this] {
            RunFrames(1, 0.01f);
            server.Pump();
        });
    }
    int Connect() const {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        address.sin_port = htons(uint16_t(std::stoi(server.Url().substr(server.Url().rfind(':') + 1))));
        int client = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        EXPECT_EQ(connect(client, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        return client;
    }
    std::string ResponseTo(size_t sent) {
        auto request = WebRequest::Post(server.Url(), std::string(sent, 'x'));
        request->Send();
        EXPECT_TRUE(PumpUntil([&] { return request->Done(); }));
        return request->Failed() ? "cut off" : request->response;
    }
};
}

TEST_F(HttpServerTest, AnEndlessRequestIsCutOff) {
    EXPECT_EQ(ResponseTo(HttpServer::LongestBody), std::to_string(HttpServer::LongestBody));
    EXPECT_EQ(ResponseTo(HttpServer::LongestBody + 1), "cut off");
    // The server must still serve others after it has cut somebody off.
    EXPECT_EQ(ResponseTo(5), "5");
}

TEST_F(HttpServerTest, SilentClientsAreDisconnected) {
    int idle = Connect();
    EXPECT_TRUE(PumpUntil([&] {
        char byte;
        // recv() returns 0 when the other side has closed, but -1 while the connection is open and
        // silent.
        return recv(idle, &byte, 1, MSG_DONTWAIT) == 0; // the connection has been closed
    }));
    close(idle);
}

TEST_F(HttpServerTest, OtherUsersOfThisComputerGetNoResponse) {
    constexpr uid_t nobody = 65534;
    if (seteuid(nobody)) GTEST_SKIP() << "only root can connect as another user";
    int client = Connect();
    // Only connecting happens as the other user. The process must be root again before anything
    // else runs.
    ASSERT_EQ(seteuid(0), 0);
    constexpr std::string_view request = "GET / HTTP/1.0\r\n\r\n";
    send(client, request.data(), request.size(), 0);
    char byte;
    ssize_t received = 0;
    EXPECT_TRUE(PumpUntil([&] {
        received = recv(client, &byte, 1, MSG_DONTWAIT);
        // A received byte ends the waiting too, so a wrong response fails at once in the check
        // below.
        return received >= 0 || errno == ECONNRESET;
    }));
    EXPECT_LE(received, 0);
    close(client);
}
