#pragma once
#include "engine/object/component.h"

struct AssetArgs;

// One of the mail's rewards, on the same object as the TItemView that shows it.
class MailBoxMultiSlot : public Component {
public:
    void SetFitsInStorage(bool fits) { // shows a lock unless the reward's storage has room for it
        storageLock->SetActive(!fits);
    }
    void PlayRewardEffect(AssetArgs& effects);

private:
    Child<SceneObject> storageLock{"Lock"};
};
