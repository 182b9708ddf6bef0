#pragma once
#include "engine/object/component.h"

// The menu in the HUD's lower right corner.
class MainHUDSubMenu final : public Component { // TODO its buttons: until then all rewards fly to its corner
public:
    bool IsActive() const { return false; } // it is open

    // A button is raised while rewards fly to it: each Attach is followed by one Detach.
    void AttachSubMenuFX(Ptr<SceneObject> /*menuTarget*/) { ++incoming; }
    void DetachSubMenuFX(Ptr<SceneObject> /*menuTarget*/) { --incoming; }
    bool AwaitsRewards() const { return incoming != 0; }
    void PlayStorageFX() {}
    void PlayEquipmentFX() {}

    Ptr<SceneObject> GetStorageTarget() const { return corner; }
    Ptr<SceneObject> GetClothBagTarget() const { return corner; }
    Ptr<SceneObject> GetRandomBoxTarget() const { return corner; }
    Ptr<SceneObject> GetRoseTarget() const { return corner; }
    Ptr<SceneObject> GetMailBoxTarget() const { return corner; }
    Ptr<SceneObject> GetFriendTarget() const { return corner; }

private:
    Child<SceneObject> corner{"RBSafe/H"};
    int incoming = 0;
};
