/*
 * Runs TCP connections from a frame callback that calls Update while the state isn't None. A
 * client goes from the address lookup through a pending connect to Connected; a listening socket
 * hands out sockets that start as Accepted. Open sockets first send what is left in `unsent`, then
 * collect bytes in `received` and cut whole messages out of them. Handlers run in the middle of
 * this work and may close or reconnect the socket, so the state is set before they are called and
 * checked again afterwards.
 */
#include "foundation/socket/net_socket.h"
#include "engine/object/guard.h"
#include "engine/rx/stream.h"
#include "foundation/socket/socket_logger.h"
#include <cerrno>
#include <cstring>
#include <netdb.h>
#include <netinet/in.h>
#include <poll.h>
#include <stdexcept>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace {
// One byte of magic code, four of version, two of length and two of checksum; the checksum covers
// the first seven.
constexpr size_t headerSize = 9, checkedSize = 7;
constexpr int aborted = 995, failed = -1;

// Writes the lowest byte first: 300 in two bytes becomes 2C 01.
void Put(std::string& to, uint32_t n, int bytes) {
    for (int i = 0; i < bytes; ++i) to += char(n >> 8 * i);
}

// Without the casts to uint8_t, a byte from 0x80 up could be sign-extended and spoil the other
// half.
uint16_t Get16(std::string_view bytes) { return uint16_t(uint8_t(bytes[0]) | uint8_t(bytes[1]) << 8); }

std::string SystemText(int error) { return std::strerror(error); }

void SetOption(int descriptor, int option) {
    int on = 1;
    setsockopt(descriptor, SOL_SOCKET, option, &on, sizeof on);
}

// Calls a handler. If it throws, logs the error, and the connection continues.
template<class... A> void Fire(const char* name, const Action<A...>& event, std::type_identity_t<A>... arguments) {
    try {
        Call(event, arguments...);
    } catch (const std::exception& e) {
        SocketLogger->error("Fire is error " + std::string(name) + " : " + e.what());
        LogCaught(name);
    }
}
}

uint16_t Crc16::GetCrc16(std::string_view data, int offset, int length) {
    if (length <= 0) return 0;
    // Works from the lowest bit up, so 0x8408 is the polynomial 0x1021 with its bits reversed. The
    // text "123456789" gives 0x906E.
    uint16_t crc = 0xFFFF;
    for (char c : data.substr(size_t(offset), size_t(length))) {
        crc ^= uint8_t(c);
        for (int bit = 0; bit < 8; ++bit) crc = uint16_t(crc & 1 ? crc >> 1 ^ 0x8408 : crc >> 1);
    }
    return uint16_t(~crc);
}

// ---- a connection
NetSocket::~NetSocket() { Release(); }

int NetSocket::ErrorCode(int systemError) {
    switch (systemError) {
    case ENETDOWN: return 10050;
    case ENETUNREACH: return 10051;
    case ECONNABORTED: return 10053;
    case ECONNRESET:
    case EPIPE: return 10054;
    case ETIMEDOUT: return 10060;
    case ECONNREFUSED: return 10061;
    case EHOSTUNREACH: return 10065;
    default: return failed;
    }
}

// Drops the previous descriptor and both buffers, so that half a message from an old connection
// can't run into the new one. A client comes here twice: with -1 for the lookup, then with its
// real descriptor.
void NetSocket::Begin(int newDescriptor, SocketState s) {
    Release();
    descriptor = newDescriptor;
    state = s;
    received.clear();
    unsent.clear();
    // The subscription outlives a connection, so a reused socket must not subscribe again, or it
    // would update twice per frame.
    if (std::exchange(updatesEveryFrame, true)) return;
    EveryFrame().Subscribe(this, [this](int) {
        Ref keep(this); // a handler may release the last other reference
        if (state != SocketState::None) Update();
    });
}

void NetSocket::Release() {
    // Resets the field as it closes, so a second call can't close a number that the system has
    // given to something else.
    if (descriptor >= 0) close(std::exchange(descriptor, -1));
}

void NetSocket::Close() { Disconnect(aborted, ""); }

void NetSocket::Disconnect(int error, std::string message) {
    // Setting None before the handler runs makes OnClosed fire once per connection and lets the
    // handler connect again.
    if (std::exchange(state, SocketState::None) == SocketState::None) return;
    Release();
    Fire("NetSocket.OnClosed", OnClosed, error, message);
}

void NetSocket::Send(std::string_view message) {
    if (!IsOpen()) return;
    if (message.size() > 0xFFFF) throw std::length_error("a message can't have more than 65,535 bytes");
    std::string header;
    Put(header, MagicCode, 1);
    Put(header, ProtocolVersion, 4);
    Put(header, uint32_t(message.size()), 2);
    // The checksum is computed before its own two bytes are appended, so it covers exactly the
    // seven bytes before it.
    Put(header, Crc16::GetCrc16(header, 0, checkedSize), 2);
    unsent += header;
    unsent += message;
    SendUnsent();
}

void NetSocket::SendUnsent() {
    while (!unsent.empty()) {
        // MSG_NOSIGNAL turns a write to a closed connection into an EPIPE error instead of a
        // signal that would end the process.
        ssize_t sent = send(descriptor, unsent.data(), unsent.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
        if (sent < 0 && errno == EINTR) continue;
        if (sent < 0 && errno != EAGAIN)
            return Disconnect(ErrorCode(errno), "SendAsyncCompleted is error : " + SystemText(errno) + " : 0");
        // The system's buffer is full; the rest stays in `unsent` for the next frame.
        if (sent < 0) break;
        unsent.erase(0, size_t(sent));
    }
    if (unsent.size() > MaxUnsent) Disconnect(failed, "SendInternal is error : the peer doesn't read");
}

void NetSocket::Update() {
    SendUnsent();
    if (IsOpen()) Receive(); // SendUnsent may have closed the socket, and OnClosed may be connecting it again
}

void NetSocket::Receive() {
    char bytes[MAX_BUFFER_LENGTH];
    for (int i = 0; i < 128; ++i) { // about a megabyte per frame; the next frame reads the rest
        ssize_t count = recv(descriptor, bytes, sizeof bytes, MSG_DONTWAIT);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0 && errno == EAGAIN) return;
        if (count < 0) return Disconnect(ErrorCode(errno), "接收数据出错 : " + SystemText(errno));
        // Zero bytes mean that the peer has closed its side.
        if (count == 0) return Disconnect(failed, "接收数据为0,断开链接");
        received.append(bytes, size_t(count));
        if (!DeliverMessages()) return;
    }
}

bool NetSocket::DeliverMessages() { // false: the connection was closed
    // `rest` is a view into `received`, so `received` must stay unchanged until the loop is done.
    std::string_view rest = received;
    while (rest.size() >= headerSize) {
        size_t length = Get16(rest.substr(5));
        // Checked before waiting for the body, so a damaged length is noticed without waiting for
        // bytes that may never come.
        if (Get16(rest.substr(checkedSize)) != Crc16::GetCrc16(rest, 0, checkedSize)) {
            Disconnect(failed, "解析数据出错 : crc验证失败");
            return false;
        }
        // With a length of 300, waits until all 309 bytes are there.
        if (rest.size() < headerSize + length) break;
        std::string message(rest.substr(headerSize, length));
        rest.remove_prefix(headerSize + length);
        Fire("NetSocket.OnReceived", OnReceived, message);
        // Must leave without touching `rest`: a handler that closed the socket and connected again
        // has cleared `received`.
        if (!IsOpen()) return false;
    }
    // Removes all delivered messages at once: of 700 bytes with two messages of 309, the last 82
    // stay.
    received.erase(0, received.size() - rest.size());
    return true;
}

// ---- the connecting side
void ClientSocket::Connect(std::string host, int port) {
    if (State() != SocketState::None) return;
    peer = host + ":" + std::to_string(port);
    NetSocket::Begin(-1, SocketState::Connecting);
    std::promise<Address> found;
    lookup = found.get_future();
    // getaddrinfo can block, so it runs on its own thread. The thread owns copies and the promise
    // but not the socket, which may therefore be destroyed during the lookup.
    std::thread([host, port, found = std::move(found)]() mutable { found.set_value(Resolve(host, port)); }).detach();
}

ClientSocket::Address ClientSocket::Resolve(const std::string& host, int port) {
    addrinfo wanted{}, *first = nullptr;
    wanted.ai_socktype = SOCK_STREAM;
    auto name = host == "localhost" ? "127.0.0.1" : host;
    if (int error = getaddrinfo(name.c_str(), std::to_string(port).c_str(), &wanted, &first))
        return {"", 0, gai_strerror(error)};
    // Copies the first address found, because freeaddrinfo releases the list that holds it.
    Address address{{reinterpret_cast<char*>(first->ai_addr), first->ai_addrlen}, first->ai_family, ""};
    freeaddrinfo(first);
    return address;
}

void ClientSocket::Begin(const Address& address) {
    if (!address.error.empty()) return Fail(address.error);
    int descriptor = socket(address.family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    if (descriptor < 0) return Fail(SystemText(errno));
    SetOption(descriptor, SO_KEEPALIVE);
    NetSocket::Begin(descriptor, SocketState::Connecting);
    auto* to = reinterpret_cast<const sockaddr*>(address.bytes.data());
    // EINPROGRESS is the normal answer of a non-blocking connect; Update finds out how it ends.
    if (connect(descriptor, to, socklen_t(address.bytes.size())) < 0 && errno != EINPROGRESS) Fail(SystemText(errno));
}

void ClientSocket::Update() {
    if (State() != SocketState::Connecting) return NetSocket::Update();
    if (lookup.valid()) {
        // get() makes `lookup` invalid, so later frames go on to the poll below.
        if (lookup.wait_for(std::chrono::seconds(0)) == std::future_status::ready) Begin(lookup.get());
        return;
    }
    // The descriptor becomes writable when the attempt ends, whether it worked or not; SO_ERROR
    // then tells which.
    pollfd answer{Descriptor(), POLLOUT, 0};
    if (poll(&answer, 1, 0) == 0) return;
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(Descriptor(), SOL_SOCKET, SO_ERROR, &error, &size);
    if (error) return Fail(SystemText(error));
    // Set before the handler, so that OnConnected can already call Send.
    SetState(SocketState::Connected);
    Fire("ClientSocket.OnConnected", OnConnected, "");
}

void ClientSocket::Fail(const std::string& why) {
    // As in Disconnect, None comes first so that the handler may call Connect again. OnClosed
    // isn't called for a failed attempt.
    SetState(SocketState::None);
    Release();
    Fire("ClientSocket.OnConnected", OnConnected, "连接服务器出错 " + peer + " " + why);
}

// ---- the listening side
void ServerSocket::Listen(int port) {
    if (State() != SocketState::None) return;
    int descriptor = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    SetOption(descriptor, SO_REUSEADDR);
    sockaddr_in any{};
    any.sin_family = AF_INET;
    any.sin_port = htons(uint16_t(port));
    bool listens = bind(descriptor, reinterpret_cast<sockaddr*>(&any), sizeof any) == 0 && listen(descriptor, 10) == 0;
    // Read at once, because close and the logger may change errno.
    std::string error = listens ? "" : SystemText(errno);
    if (listens)
        Begin(descriptor, SocketState::Listened);
    else {
        if (descriptor >= 0) close(descriptor);
        SocketLogger->error("服务器监听失败 [" + std::to_string(port) + "] " + error);
    }
    Fire("ServerSocket.OnListened", OnListened, error);
}

int ServerSocket::Port() const {
    sockaddr_in own{};
    socklen_t size = sizeof own;
    // Asks the system, so it also finds the port chosen after Listen(0).
    getsockname(Descriptor(), reinterpret_cast<sockaddr*>(&own), &size);
    return ntohs(own.sin_port);
}

void ServerSocket::Update() { // doesn't call the base function, because this socket only listens
    int descriptor;
    // Takes all waiting connections in one frame. The state is checked each time because
    // OnAccepted may close this socket.
    while (State() == SocketState::Listened &&
           (descriptor = accept4(Descriptor(), nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0)
        Fire("ServerSocket.OnAccepted", OnAccepted, New<AcceptSocket>(descriptor));
}
