#pragma once
#include "engine/object/component.h"

// The shadow below a character, unless the quality setting disables it.
class CharacterShadow final : public Component {
public:
    void InitShadow(); // adapts the shadow to the quality setting, and to being indoors or outdoors
    void ShowShadow() { SetHidden(false); }
    void HideShadow() { SetHidden(true); } // used while the character is sitting, for example
    void ResetShadow();
    bool IsShown() const { return fxShadow && fxShadow->ActiveSelf(); }
    void AttachToSpine(); // the shadow follows the model while a clip moves it away from the character's position
    void ReleaseFromSpine();

    void OnEnable() override { InitShadow(); }
    void AfterUpdate() override;

private:
    void SetHidden(bool hide);

    bool hidden = false; // true: HideShadow was called, even if there is no shadow now
    Ptr<SceneObject> fxShadow, spineTransform;
};

// Enlarges `shadow` while one of the character's feet is off the ground.
class CharacterShadowScaler final : public Component {
public:
    Ptr<SceneObject> shadow;

    void Update() override;

private:
    Ptr<SceneObject> toeL, toeR;
};
