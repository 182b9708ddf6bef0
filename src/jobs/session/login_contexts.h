// The contexts for entering a town: at the start of the game, on a visit to another player, and on the way back home.
// The NetworkManager connects to the dispatch server, then to the new town's server, and sends each its first request.
// Each response is passed to the context's function for it, which sends the next request:
//   dispatch server   SendAuth > OnDSAccountAuthAck > SendTownBooking > OnDSTownBookingAck
//   current town      SendAvatarTownLoginPrepare > OnAvatarTownLoginPrepare    (only before a visit to another player)
//   new town          SendTSAccountAuth > OnTSAccountAuthAck > SendAvatarTownLoginVisit > OnAvatarTownLoginVisitAck
// If a server refuses the login, payload_job_dispatcher.cpp informs the player.
#pragma once
#include "net/auth_context.h"
#include <string>

// Base of the contexts that take the player into a town. The dispatch server books the town, and then the town's server
// lets the player in. If that server still has an old session of the player, the login is repeated once, after a while.
class AuthContextBase : public IAuthContext {
public:
    void OnDSAccountAuthAck(Ref<Orvo::DSAccountAuthAck> ack) final;
    void OnDSTownBookingAck(Ref<Orvo::DSTownBookingAck> ack) final;
    void OnAvatarTownLoginPrepare(Ref<Orvo::AvatarTownLoginPrepareAck> ack) final;
    void OnTSAccountAuthAck(Ref<Orvo::TSAccountAuthAck> ack) override;

    const std::string& TownServerIp() const { return townServerIp; } // empty until the town is booked
    int TownServerPort() const { return townServerPort; }

protected:
    virtual bool NeedsPreparation() const { return false; } // true: the current town's server has to prepare the visit
    virtual void OnDispatchServerReady(const Orvo::DSAccountAuthAck&) {}
    virtual void OnTownServerReady(const Orvo::TSAccountAuthAck& ack); // leaves the current town for the new one
    bool FinishLogin(const Orvo::AvatarTownLoginVisitAck& ack); // false: it has failed, and the player is informed

private:
    template<class Ack> bool AlertIfFailed(const Ack& ack, void (*alert)(const Ack&, bool)) const;
    std::string townServerIp;
    int townServerPort = 0, authRetry = 0;
};

// Takes the player into their own town: at the start of the game, after a download, or after creating an avatar.
// Players without a town first create an avatar.
class AuthCtxStart final : public AuthContextBase {
public:
    explicit AuthCtxStart(Orvo::ConnectionMode mode) : connectionMode(mode) {}
    int64_t TownID() const override { return townID; } // 0 until the dispatch server has sent it
    Orvo::ConnectionMode ConnectionMode() const override { return connectionMode; }

    void OnTSAccountAuthAck(Ref<Orvo::TSAccountAuthAck> ack) override;
    void OnAvatarRegisterAck(Ref<Orvo::AvatarRegisterAck> ack) override;
    Routine OnAvatarTownLoginVisitAck(Ref<Orvo::AvatarTownLoginVisitAck> ack) override;
    Routine LoadTown(); // builds the town, in its scene

    bool isTownReady = false; // true: the town's data has arrived
    Ref<Orvo::AvatarBag> avatarBag;
    Ref<Orvo::TownBag> townBag;

private:
    void OnDispatchServerReady(const Orvo::DSAccountAuthAck& ack) override;
    void OnTownServerReady(const Orvo::TSAccountAuthAck& ack) override;
    const Orvo::ConnectionMode connectionMode;
    int64_t townID = 0;
};

// Takes the player from one town into another.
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

// Takes the player back into their own town, after a failure on the way to another scene.
class AuthCtxRecoverToMyTown final : public AuthContextBase {
public:
    int64_t TownID() const override { return AvatarID(); } // a town has the ID of its owner
    Orvo::ConnectionMode ConnectionMode() const override;
    Routine OnAvatarTownLoginVisitAck(Ref<Orvo::AvatarTownLoginVisitAck> ack) override;
};

// Deletes the player's avatar, on the existing connection.
class AuthCtxUnregister final : public IAuthContext {
public:
    int64_t TownID() const override { return 0; }
    Orvo::ConnectionMode ConnectionMode() const override;
    void OnAvatarUnregisterAck(Ref<Orvo::AvatarUnregisterAck> ack) override;
};
