// The roads into a town: at the start of the game, to another player, and back home.
// requests/session/login_requests.cpp hands each answer on the way to its method of the context;
// payload_job_dispatcher.cpp tells the player of a refusal.
#pragma once
#include "net/auth_context.h"
#include <string>

// What the roads have in common: the dispatch server books the town, then its server lets the player in. A session that
// the town server still holds is tried once more, after a while.
class AuthContextBase : public IAuthContext {
public:
    void OnDSAccountAuthAck(Ref<Orvo::DSAccountAuthAck> ack) final;
    void OnDSTownBookingAck(Ref<Orvo::DSTownBookingAck> ack) final;
    void OnAvatarTownLoginPrepare(Ref<Orvo::AvatarTownLoginPrepareAck> ack) final;
    void OnTSAccountAuthAck(Ref<Orvo::TSAccountAuthAck> ack) override;

    const std::string& TownServerIp() const { return townServerIp; } // once the town is booked
    int TownServerPort() const { return townServerPort; }

protected:
    virtual bool NeedsPreparation() const { return false; } // by the server of the town that is left
    virtual void OnDispatchServerReady(const Orvo::DSAccountAuthAck&) {}
    virtual void OnTownServerReady(const Orvo::TSAccountAuthAck& ack); // leaves the present town for the new one
    bool FinishLogin(const Orvo::AvatarTownLoginVisitAck& ack);        // false: it has failed, and the player is told

private:
    template<class Ack> bool Failed(const Ack& ack, void (*alert)(const Ack&, bool)) const;
    std::string townServerIp;
    int townServerPort = 0, authRetry = 0;
};

// Into the player's own town at the start, after a download, or with a new avatar. Who has no town yet makes an avatar first.
class AuthCtxStart final : public AuthContextBase {
public:
    explicit AuthCtxStart(Orvo::ConnectionMode mode) : connectionMode(mode) {}
    int64_t TownID() const override { return townID; } // 0 until the dispatch server has told it
    Orvo::ConnectionMode ConnectionMode() const override { return connectionMode; }

    void OnTSAccountAuthAck(Ref<Orvo::TSAccountAuthAck> ack) override;
    void OnAvatarRegisterAck(Ref<Orvo::AvatarRegisterAck> ack) override;
    Routine OnAvatarTownLoginVisitAck(Ref<Orvo::AvatarTownLoginVisitAck> ack) override;
    Routine LoadTown(); // builds the town, in its scene

    bool isTownReady = false; // its data is there
    Ref<Orvo::AvatarBag> avatarBag;
    Ref<Orvo::TownBag> townBag;

private:
    void OnDispatchServerReady(const Orvo::DSAccountAuthAck& ack) override;
    void OnTownServerReady(const Orvo::TSAccountAuthAck& ack) override;
    const Orvo::ConnectionMode connectionMode;
    int64_t townID = 0;
};

// From one town into another.
class AuthCtxVisitTown final : public AuthContextBase {
public:
    AuthCtxVisitTown(int64_t townID, int32_t townRefID, bool tryVisitHouse);
    int64_t TownID() const override { return townID; }
    Orvo::ConnectionMode ConnectionMode() const override;
    Routine OnAvatarTownLoginVisitAck(Ref<Orvo::AvatarTownLoginVisitAck> ack) override;

private:
    bool VisitsAnotherTown() const override { return true; }
    bool NeedsPreparation() const override { return townID != homeTownID; }
    const int64_t townID, homeTownID;
    int32_t townRefID; // the area of the town
    const bool tryVisitHouse;
};

// Back into the player's own town, after a visit has failed on the way.
class AuthCtxRecoverToMyTown final : public AuthContextBase {
public:
    int64_t TownID() const override { return AvatarID(); } // a town has the number of its owner
    Orvo::ConnectionMode ConnectionMode() const override;
    Routine OnAvatarTownLoginVisitAck(Ref<Orvo::AvatarTownLoginVisitAck> ack) override;
};

// Takes the player's avatar out of the game for good, on the connection that stands.
class AuthCtxUnregister final : public IAuthContext {
public:
    int64_t TownID() const override { return 0; }
    Orvo::ConnectionMode ConnectionMode() const override;
    void OnAvatarUnregisterAck(Ref<Orvo::AvatarUnregisterAck> ack) override;
};
