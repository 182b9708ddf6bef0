/*
 * Runs the client and server sockets over real local connections, and uses a plain system socket
 * where the exact bytes or a misbehaving peer matter. The handlers of the fixture collect what
 * each side receives in two lists. Data takes an unknown number of frames to arrive, so the tests
 * keep running frames until the expected entries are there, and then compare the whole lists.
 */
#include "foundation/socket/net_socket.h"
#include "game_test.h"
#include <arpa/inet.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace {
struct NetSocketTest : GameTest {
    Ref<ServerSocket> server = New<ServerSocket>();
    Ref<ClientSocket> client = New<ClientSocket>();
    Ref<AcceptSocket> peer;
    Texts heard, responses;
    std::string connected = "?";

    NetSocketTest() {
        server->OnAccepted = [this](Ref<AcceptSocket> socket) {
            peer = socket;
            // A long message is recorded as its length, so 65535 letters become "65535" in the
            // expected list.
            peer->OnReceived = [this](std::string s) { heard.push_back(s.size() > 20 ? std::to_string(s.size()) : s); };
            peer->OnClosed = [this](int error, std::string s) { heard.push_back(std::to_string(error) + s); };
        };
        client->OnConnected = [this](std::string error) { connected = error; };
        client->OnReceived = [this](std::string s) { responses.push_back(s); };
        client->OnClosed = [this](int error, std::string) { responses.push_back("closed " + std::to_string(error)); };
        // Port 0 lets the system pick a free port, which Port() then tells.
        server->Listen(0);
    }

    template<class F> static bool Until(F done) { // the system may deliver late, even on one machine
        for (int i = 0; i < 20000 && !done(); ++i) {
            RunFrames(1);
            std::this_thread::yield();
        }
        return done();
    }

    void Connect() {
        client->Connect("localhost", server->Port());
        // Waits for both ends, as the client can be connected before the server has accepted. On a
        // second call `peer` still holds the earlier socket until OnAccepted replaces it.
        ASSERT_TRUE(Until([&] { return client->State() == SocketState::Connected && peer; }));
        EXPECT_EQ(connected, "");
    }

    int ConnectRaw() { // a peer that doesn't follow the protocol
        int raw = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in to{};
        to.sin_family = AF_INET;
        to.sin_port = htons(uint16_t(server->Port()));
        to.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        EXPECT_EQ(connect(raw, reinterpret_cast<sockaddr*>(&to), sizeof to), 0);
        EXPECT_TRUE(Until([&] { return bool(peer); }));
        return raw;
    }
};

TEST_F(NetSocketTest, MessagesArriveCompletelyAndInOrderInBothDirections) {
    client->Send("too early");
    Connect();
    client->Send("one");
    client->Send("");
    client->Send(std::string(65535, 'x'));
    // 65535 is the largest length that fits into 16 bits. The rejected message must not disturb
    // the connection: "last" still arrives.
    EXPECT_THROW(client->Send(std::string(65536, 'x')), std::length_error);
    client->Send("last");
    peer->Send("response");
    EXPECT_TRUE(Until([&] { return heard.size() == 4 && responses.size() == 1; }));
    client->Close();
    // The second call has no effect: `responses` gets a single "closed" entry.
    client->Close();
    EXPECT_TRUE(Until([&] { return heard.size() == 5; }));
    EXPECT_EQ(heard, (Texts{"one", "", "65535", "last", "-1接收数据为0,断开链接"}));
    EXPECT_EQ(responses, (Texts{"response", "closed 995"}));
    Connect();
}

TEST_F(NetSocketTest, AHandlerCanFailOrConnectAgain) {
    Connect();
    client->OnReceived = [this](std::string s) {
        if (s == "bad") throw std::runtime_error("it goes on");
        responses.push_back(s);
        // Replaces the connection while one of its messages is being handled. The third message
        // belongs to the old connection and must not show up in `responses`.
        client->Close();
        client->Connect("localhost", server->Port());
    };
    for (auto* message : {"bad", "move", "of the old connection"}) peer->Send(message);
    EXPECT_TRUE(Until([&] { return !responses.empty() && client->State() == SocketState::Connected; }));
    EXPECT_EQ(responses, (Texts{"move", "closed 995"}));
    // The exception for "bad" was logged, not passed on. Taking it out of the list keeps the
    // fixture's destructor from failing the test.
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(NetSocketTest, AFrameHasTheExpectedBytes) {
    int raw = ConnectRaw();
    peer->Send("\x01\x02\x03");
    unsigned char bytes[12];
    // 7 bytes of header, 2 of checksum and 3 of text. No frame runs between Send and this blocking
    // call.
    EXPECT_EQ(recv(raw, bytes, sizeof bytes, MSG_WAITALL), 12);
    close(raw);
    const unsigned char wanted[] = {0x23, 0, 0, 1, 0, 3, 0};
    EXPECT_TRUE(std::equal(wanted, wanted + 7, bytes));
    EXPECT_EQ(Crc16::GetCrc16("x123456789", 1, 9), 0x906E);
    EXPECT_EQ(bytes[7] | bytes[8] << 8, Crc16::GetCrc16({reinterpret_cast<char*>(bytes), 12}, 0, 7));
}

TEST_F(NetSocketTest, NothingIsReadAfterAnInvalidHeader) {
    int raw = ConnectRaw();
    std::string good("\x23\0\0\1\0\2\0", 7), bad = good;
    uint16_t check = Crc16::GetCrc16(good, 0, 7);
    good += {char(check), char(check >> 8), 'h', 'i'};
    bad += "??what is this";
    for (char c : good + bad) { // byte by byte
        // The other side may have closed the connection by now; without MSG_NOSIGNAL, sending
        // would then raise SIGPIPE and end the test program.
        send(raw, &c, 1, MSG_NOSIGNAL);
        RunFrames(1);
    }
    EXPECT_TRUE(Until([&] { return heard.size() == 2; }));
    EXPECT_EQ(heard, (Texts{"hi", "-1解析数据出错 : crc验证失败"}));
    close(raw);
}

TEST_F(NetSocketTest, APeerThatDoesNotReadIsDisconnected) {
    int raw = ConnectRaw();
    std::string message(65535, 'x');
    // Nobody reads from `raw`, so the data piles up. The loop gives up after 2000 messages, about
    // 131 MB.
    for (int i = 0; i < 2000 && peer->State() != SocketState::None; ++i) peer->Send(message);
    EXPECT_EQ(peer->State(), SocketState::None);
    close(raw);
}

TEST_F(NetSocketTest, AFailedConnectionReportsTheReason) {
    int port = server->Port();
    server->Close();
    client->Connect("127.0.0.1", port);
    EXPECT_TRUE(Until([&] { return client->State() == SocketState::None; }));
    EXPECT_TRUE(connected.starts_with("连接服务器出错 127.0.0.1:" + std::to_string(port))) << connected;
    EXPECT_EQ(responses, Texts());
}
}
