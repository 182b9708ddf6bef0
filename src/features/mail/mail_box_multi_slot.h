#pragma once
#include "engine/object/component.h"

struct AssetArgs;

// One reward of a mail, beside the TItemView that shows it.
class MailBoxMultiSlot : public Component {
public:
    void SetFits(bool fits) { storageLock->SetActive(!fits); } // into its storage
    void PlayRewardEffect(AssetArgs& effects);

private:
    Child<SceneObject> storageLock{"Lock"};
};
