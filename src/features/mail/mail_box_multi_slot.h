#pragma once
#include "engine/object/component.h"

struct AssetArgs;

// Shows whether one of the mail's rewards fits in the storage. Belongs on the object of the reward's TItemView.
class MailBoxMultiSlot : public Component {
public:
    void SetFitsInStorage(bool fits) { // shows a lock if there isn't enough room
        storageLock->SetActive(!fits);
    }
    void PlayRewardEffect(AssetArgs& effects);

private:
    Child<SceneObject> storageLock{"Lock"};
};
