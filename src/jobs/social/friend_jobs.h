// Jobs that keep the lists of friends and of other players in sync with the server. A null page changes nothing.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyFriendList(Ref<Orvo::FriendPaper> page);
Routine ApplyFollowerList(Ref<Orvo::FriendPaper> page);
Routine ApplyHelperList(Ref<Orvo::FriendPaper> page);
Routine ApplySupplyHelpNeederList(Ref<Orvo::FriendNeedHelpPaper> page);
Routine ApplyHandHelpNeederList(Ref<Orvo::FriendNeedHelpPaper> page);
Routine ApplyFBFriendList(Ref<Orvo::FriendPaper> page);
void RefreshFriendPage(int tab, int16_t pageNo); // does nothing unless the friends' screen is open on that tab

// Updates the friend list, and the player's relation to the friend in the friend's profile and town.
Routine ApplyFriendChanges(List<Ref<Orvo::FriendChangeBase>> changes);
Routine ApplyFBFriendChanges(List<Ref<Orvo::FriendChangeBase>> changes); // for the friends from the social network
Routine ApplyBlockAvatarChange(List<Ref<Orvo::BlockAvatarChangeBase>> changes);
void AddVisitData(); // adds the town on screen to the recently visited towns
}
