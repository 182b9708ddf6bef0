// The messages between the notice server and the client. They are sent as JSON, with the names of their fields.
#pragma once
#include "engine/object/obj.h"
#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <string>

struct NoticeNetMessageBase : Obj {
    virtual void Read(const nlohmann::json& fields) = 0;
    virtual void OnReceive() {}
};

struct PlayerLoginRst { // sent to the server
    static constexpr char Type[] = "PlayerLoginRst";
    int64_t playerId = 0;
    std::string token;
    std::string ToJson() const;
};

struct PlayerLoginAck final : NoticeNetMessageBase {
    static constexpr char Type[] = "PlayerLoginAck";
    int error = 0;
    std::string errorMessage;
    void Read(const nlohmann::json& fields) override;
    void OnReceive() override;
};

struct OnePayment {
    int PaymentRef = 0, SaleItemRef = 0;
};

struct PaymentCallbackNoti final : NoticeNetMessageBase {
    static constexpr char Type[] = "PaymentCallbackNoti";
    OnePayment Payment;
    std::string OrderId;
    void Read(const nlohmann::json& fields) override;
};
