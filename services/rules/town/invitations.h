#pragma once

namespace Rules {
// Returns whether the ticket is an invitation that the player can't use, because everybody has moved in and has the
// highest grade.
bool IsUselessInvitation(int ticketRef);
}
