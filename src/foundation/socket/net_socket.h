// Sends and receives whole messages over TCP. Each has a header: 0x23, the version, the length, and a checksum of
// these. Nothing blocks: sockets are checked every frame, and call their handlers on the main thread.
//   auto socket = New<ClientSocket>();
//   socket->OnReceived = [](std::string message) { ... };      socket->Connect("localhost", 56311);
#pragma once
#include "engine/object/disposable.h"
#include <cstdint>
#include <future>
#include <string>
#include <string_view>

enum class SocketState { None, Connecting, Connected, Listened, Accepted };

namespace Crc16 {
uint16_t GetCrc16(std::string_view data, int offset, int length); // CRC-16/X-25
}

class NetSocket : public Obj {
public:
    static constexpr uint8_t MagicCode = 0x23;
    static constexpr uint32_t ProtocolVersion = 0x00010000;
    static constexpr size_t MAX_BUFFER_LENGTH = 8192; // maximum bytes per read
    static constexpr size_t MaxUnsent = 16 << 20;     // bytes; if more are unsent, the connection is closed

    Action<std::string> OnReceived;
    Action<int, std::string> OnClosed; // called once per connection, with a Winsock error code or -1, and a description

    ~NetSocket() override;
    SocketState State() const { return state; }
    void Send(std::string_view message); // does nothing if not connected; throws above 65,535 bytes
    void Send(std::string_view data, size_t offset, size_t length) { Send(data.substr(offset, length)); }
    void Close();

    void Own(Ref<Disposable> d) { frames.Add(std::move(d)); }

protected:
    void Begin(int descriptor, SocketState s); // checks the descriptor every frame from now on
    void SetState(SocketState s) { state = s; }
    void Release();
    void Disconnect(int error, std::string message);
    virtual void Update();
    int Descriptor() const { return descriptor; }
    static int ErrorCode(int systemError);

private:
    bool IsOpen() const { return state == SocketState::Connected || state == SocketState::Accepted; }
    void Receive();
    bool DeliverMessages();
    void SendUnsent();

    SocketState state = SocketState::None;
    int descriptor = -1;
    std::string received, unsent; // an incomplete message, and bytes that the system hasn't accepted yet
    Bag frames;
    bool updatesEveryFrame = false;
};

class ClientSocket final : public NetSocket {
public:
    Action<std::string> OnConnected; // the string is empty if connected; otherwise it describes the error
    void Connect(std::string host, int port);

private:
    struct Address {
        std::string bytes; // a sockaddr
        int family = 0;
        std::string error;
    };
    static Address Resolve(const std::string& host, int port);
    void Update() override;
    void Begin(const Address& address);
    void Fail(const std::string& why);

    std::string peer;
    std::future<Address> lookup; // looks up the host's address, which may take a long time
};

class AcceptSocket final : public NetSocket {
public:
    explicit AcceptSocket(int descriptor) { Begin(descriptor, SocketState::Accepted); }
};

class ServerSocket final : public NetSocket {
public:
    Action<std::string> OnListened;
    Action<Ref<AcceptSocket>> OnAccepted;
    void Listen(int port); // 0: any free port
    int Port() const;

private:
    void Update() override;
};
