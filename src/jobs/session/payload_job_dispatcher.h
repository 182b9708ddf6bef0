#pragma once
#include "protocol/names.h"

// What the player is told when a server refuses: on the road into a town, or later.
namespace PayloadJobDispatcher {
void Initialize();            // tells the network manager who handles errors, each NOTICE, and the routes
void InitializeP2PHandlers(); // its share for the routes of other players: jobs/social/peer_route_handlers.cpp

// The alerts of failed login answers. whileVisitAnotherTown: the player then stays, or is brought home.
void OnDSAccountAuthAck(const Orvo::DSAccountAuthAck& ack, bool whileVisitAnotherTown);
void OnDSTownBooking(const Orvo::DSTownBookingAck& ack, bool whileVisitAnotherTown);
void OnAvatarTownLoginPrepare(const Orvo::AvatarTownLoginPrepareAck& ack, bool whileVisitAnotherTown);
void OnTSAccountAuth(const Orvo::TSAccountAuthAck& ack, bool whileVisitAnotherTown);
void OnAvatarTownLoginVisit(const Orvo::AvatarTownLoginVisitAck& ack, bool whileVisitAnotherTown);
void OnAvatarRegister(const Orvo::AvatarRegisterAck& ack);
}
