#pragma once
#include "engine/object/fn.h"
#include "platform/native/notice_messages.h"

// The connection over which a notice server would push its messages, each numbered and acknowledged. The deployment has
// no such server: assets/deployment.ini names none, and the game never calls Connect.
namespace NoticeNetClient {
void Start(); // enables Reconnect; call this after the login
void Connect();
void Reconnect(); // connects again in five seconds, but only between Start and Stop
void Close();
void Stop();

void RegisterMessage(std::string_view type, Fn<Ref<NoticeNetMessageBase>()> make); // for messages from the server
template<class M> void RegisterMessage() { RegisterMessage(M::Type, &New<M>); }

void Send(std::string_view type, const std::string& json);
template<class M> void Send(const M& message) { Send(M::Type, message.ToJson()); }
void SendReceipt(int32_t index);
}
