#pragma once
#include "protocol/names.h"

// Tells the player if a server refuses something, either while they are entering a town or later.
namespace PayloadJobDispatcher {
void Initialize();            // registers the handlers of errors, notifications and peer messages
void InitializeP2PHandlers(); // handles the messages from other players: jobs/social/peer_route_handlers.cpp

// These show why a login has failed. whileVisitAnotherTown: the player was on the way to another town, and now stays in
// this one or returns home.
void OnDSAccountAuthAck(const Orvo::DSAccountAuthAck& ack, bool whileVisitAnotherTown);
void OnDSTownBooking(const Orvo::DSTownBookingAck& ack, bool whileVisitAnotherTown);
void OnAvatarTownLoginPrepare(const Orvo::AvatarTownLoginPrepareAck& ack, bool whileVisitAnotherTown);
void OnTSAccountAuth(const Orvo::TSAccountAuthAck& ack, bool whileVisitAnotherTown);
void OnAvatarTownLoginVisit(const Orvo::AvatarTownLoginVisitAck& ack, bool whileVisitAnotherTown);
void OnAvatarRegister(const Orvo::AvatarRegisterAck& ack);
}
