#pragma once
#include "protocol/names.h"

// The players whose towns were visited last, newest first, each once. It is kept on this device for each avatar:
//   VisitList_7=[{"AvatarId":9,"LevelPoint":3,"Nickname":"Ann","HeadId":1,"HeadUrl":"","HeadImageFrameId":0}]
class VisitListData final : public Obj {
public:
    void Init();                                       // reads it, the first time; what can't be read is left out
    List<Ref<Orvo::FriendPaperItem>> listData();       // to be read, not changed
    void AddItemData(Ref<Orvo::FriendPaperItem> item); // saves at once

private:
    void Save() const;

    List<Ref<Orvo::FriendPaperItem>> visits; // absent until it has been read
};
