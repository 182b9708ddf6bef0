// What a login tells, step by step, whoever drives it.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

// One pass along the road into a town: told of each answer, it decides the next step. The network manager holds the one
// under way.
class IAuthContext : public Obj {
public:
    virtual int64_t TownID() const = 0;
    virtual Orvo::ConnectionMode ConnectionMode() const = 0;
    int64_t UserID() const; // both are the account's
    int64_t AvatarID() const;
    virtual bool VisitsAnotherTown() const { return false; } // a failure then leads back instead of out of the game

    virtual void OnDSDisconnected() {} // the network manager tells the player
    virtual void OnTSDisconnected() {}

    virtual void OnDSAccountAuthAck(Ref<Orvo::DSAccountAuthAck>) {}
    virtual void OnDSTownBookingAck(Ref<Orvo::DSTownBookingAck>) {}
    virtual void OnAvatarTownLoginPrepare(Ref<Orvo::AvatarTownLoginPrepareAck>) {}
    virtual void OnTSAccountAuthAck(Ref<Orvo::TSAccountAuthAck>) {}
    virtual void OnAvatarRegisterAck(Ref<Orvo::AvatarRegisterAck>) {}
    virtual void OnAvatarUnregisterAck(Ref<Orvo::AvatarUnregisterAck>) {}
    virtual Routine OnAvatarTownLoginVisitAck(Ref<Orvo::AvatarTownLoginVisitAck>) { return nullptr; }
};
