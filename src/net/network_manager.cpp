#include "net/network_manager.h"
#include "net/net_message_context.h"
#include "protocol/message.h"

Ref<NetMessageContext> NetworkManager::SendToTS(Ref<Record> request) {
    auto context = New<NetMessageContext>();
    auto arrived = Ref<Record>::Adopt(request->type().make());
    std::string bytes = Encode(*request);
    std::string_view rest = bytes;
    Decode(rest, *arrived);
    auto answer = server(*arrived);
    inFlight.push_back({context, answer ? WriteMessage(*answer) : ""});
    return context;
}

void NetworkManager::Update() {
    for (size_t n = inFlight.size(); n; --n) {
        InFlight next = std::move(inFlight.front());
        inFlight.pop_front();
        if (next.answer.empty())
            next.context->Dispose(); // dropped: nothing will come
        else
            Guard("answer", [&] { next.context->Run(ReadMessage(next.answer)); });
    }
}
