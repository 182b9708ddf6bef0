// Jobs that keep the lists of friends and of other players in step with the server. An absent page changes nothing.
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
void ShowFriendPage(int tab, int16_t pageNo); // when the friends' screen is open on that tab

// Each change names its player. Also brings up to date what he is to the player, in his profile and his town.
Routine ApplyFriendChanges(List<Ref<Orvo::FriendChangeBase>> changes);
Routine ApplyFBFriendChanges(List<Ref<Orvo::FriendChangeBase>> changes); // of the friends from the social network
Routine ApplyBlockAvatarChange(List<Ref<Orvo::BlockAvatarChangeBase>> changes);
void AddVisitData(); // the town on screen is the one visited last
}
