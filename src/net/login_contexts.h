// The roads into a town: at the start of the game, to another player, and back home.
#pragma once
#include "net/auth_context.h"
#include "state/game_config.h"

// What the roads have in common. A session that the town server still holds is tried once more, after a while.
class AuthContextBase : public IAuthContext {
public:
    void OnTSAccountAuthAck(Ref<Orvo::TSAccountAuthAck> ack) override;

protected:
    virtual bool VisitsAnotherTown() const { return false; } // a failure then leads back instead of out of the game
    virtual void OnTownServerReady(const Orvo::TSAccountAuthAck& ack) = 0;

private:
    int authRetry = 0;
};

// Into the player's own town at the start, after a download, or with a new avatar. Who has no town yet makes an avatar first.
class AuthCtxStart final : public AuthContextBase {
public:
    explicit AuthCtxStart(Orvo::ConnectionMode mode) : connectionMode(mode) {}
    int64_t TownID() const override { return townID; } // 0 until the dispatch server has told it
    Orvo::ConnectionMode ConnectionMode() const override { return connectionMode; }

    void OnDSAccountAuthAck(Ref<Orvo::DSAccountAuthAck> ack) override;
    void OnDSTownBookingAck(Ref<Orvo::DSTownBookingAck> ack) override;
    void OnTSAccountAuthAck(Ref<Orvo::TSAccountAuthAck> ack) override;
    void OnAvatarRegisterAck(Ref<Orvo::AvatarRegisterAck> ack) override;
    Routine OnAvatarTownLoginVisitAck(Ref<Orvo::AvatarTownLoginVisitAck> ack) override;
    Routine LoadTown(); // builds the town, in its scene

    bool isTownReady = false; // its data is there
    Ref<Orvo::AvatarBag> avatarBag;
    Ref<Orvo::TownBag> townBag;

private:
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

    void OnDSAccountAuthAck(Ref<Orvo::DSAccountAuthAck> ack) override;
    void OnDSTownBookingAck(Ref<Orvo::DSTownBookingAck> ack) override;
    void OnAvatarTownLoginPrepare(Ref<Orvo::AvatarTownLoginPrepareAck> ack) override;
    Routine OnAvatarTownLoginVisitAck(Ref<Orvo::AvatarTownLoginVisitAck> ack) override;

private:
    bool VisitsAnotherTown() const override { return true; }
    void OnTownServerReady(const Orvo::TSAccountAuthAck& ack) override;
    const int64_t townID, homeTownID;
    int32_t townRefID; // the area of the town
    const bool tryVisitHouse;
    std::string townServerIp;
    int townServerPort = 0;
};

// Back into the player's own town, after a visit has failed on the way.
class AuthCtxRecoverToMyTown final : public AuthContextBase {
public:
    int64_t TownID() const override { return AvatarID(); } // a town has the number of its owner
    Orvo::ConnectionMode ConnectionMode() const override;

    void OnDSAccountAuthAck(Ref<Orvo::DSAccountAuthAck> ack) override;
    void OnDSTownBookingAck(Ref<Orvo::DSTownBookingAck> ack) override;
    Routine OnAvatarTownLoginVisitAck(Ref<Orvo::AvatarTownLoginVisitAck> ack) override;

private:
    void OnTownServerReady(const Orvo::TSAccountAuthAck& ack) override;
};

// Takes the player's avatar out of the game for good.
class AuthCtxUnregister final : public IAuthContext {
public:
    int64_t TownID() const override { return 0; }
    Orvo::ConnectionMode ConnectionMode() const override;
    void OnAvatarUnregisterAck(Ref<Orvo::AvatarUnregisterAck> ack) override;
};
