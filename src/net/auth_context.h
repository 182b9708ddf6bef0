// The interface that all kinds of logins share.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

// One attempt to enter a town, or to delete the avatar. It is notified of each response and decides the next step. The
// network manager holds the current login.
class IAuthContext : public Obj {
public:
    virtual int64_t TownID() const = 0;
    virtual Orvo::ConnectionMode ConnectionMode() const = 0;
    int64_t UserID() const; // UserID and AvatarID return the account's IDs
    int64_t AvatarID() const;
    // If true, a failure returns the player to a town instead of ending the game.
    virtual bool VisitsAnotherTown() const { return false; }

    virtual void OnDSDisconnected() {} // nothing to do: the network manager shows the failure
    virtual void OnTSDisconnected() {}

    virtual void OnDSAccountAuthAck(Ref<Orvo::DSAccountAuthAck>) {}
    virtual void OnDSTownBookingAck(Ref<Orvo::DSTownBookingAck>) {}
    virtual void OnAvatarTownLoginPrepare(Ref<Orvo::AvatarTownLoginPrepareAck>) {}
    virtual void OnTSAccountAuthAck(Ref<Orvo::TSAccountAuthAck>) {}
    virtual void OnAvatarRegisterAck(Ref<Orvo::AvatarRegisterAck>) {}
    virtual void OnAvatarUnregisterAck(Ref<Orvo::AvatarUnregisterAck>) {}
    virtual Routine OnAvatarTownLoginVisitAck(Ref<Orvo::AvatarTownLoginVisitAck>) { return nullptr; }
};
