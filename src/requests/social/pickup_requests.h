// What is sent when the player has picked up something that others left in the town.
// TODO all of them, with their rules; each goes to the other requests of its kind
#pragma once
#include "foundation/log/not_built.h"
#include "foundation/text/format.h"

namespace NetworkHelper {
inline void SendLetterRead(int64_t letterNo) { NotBuilt(Format("SendLetterRead {0}", letterNo)); }
inline void SendPackageRead(int64_t packageNo) { NotBuilt(Format("SendPackageRead {0}", packageNo)); }
inline void SendPosyRead(int64_t posyNo) { NotBuilt(Format("SendPosyRead {0}", posyNo)); }
inline void SendFriendGiftRead(int64_t friendGiftNo) { NotBuilt(Format("SendFriendGiftRead {0}", friendGiftNo)); }
}
