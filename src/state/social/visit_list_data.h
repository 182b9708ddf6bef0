#pragma once
#include "protocol/names.h"

// The players whose towns were visited last, newest first, without duplicates. Saved on this device, here for avatar 7:
//   VisitList_7=[{"AvatarId":9,"LevelPoint":3,"Nickname":"Ann","HeadId":1,"HeadUrl":"","HeadImageFrameId":0}]
class VisitListData final : public Obj {
public:
    void Init();                                       // loads the list at the first call; skips what can't be read
    List<Ref<Orvo::FriendPaperItem>> listData();       // callers must not change the list
    void AddItemData(Ref<Orvo::FriendPaperItem> item); // saves immediately

private:
    void Save() const;

    List<Ref<Orvo::FriendPaperItem>> visits; // null until the list has been loaded
};
