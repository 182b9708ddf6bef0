#pragma once
#include "engine/object/component.h"

// The shadow below a character. There is none at a quality without such shadows: then the rest does nothing.
class CharacterShadow final : public Component {
public:
    void InitShadow(); // after the quality has changed, or the character has gone in or out of doors
    void ShowShadow() { SetHidden(false); }
    void HideShadow() { SetHidden(true); } // as on a seat
    void ResetShadow();
    bool IsShown() const { return fxShadow && fxShadow->ActiveSelf(); }
    void AttachToSpine(); // it follows the figure, which a clip takes away from the character's place
    void ReleaseFromSpine();

    void OnEnable() override { InitShadow(); }
    void AfterUpdate() override;

private:
    void SetHidden(bool hide);

    bool hidden = false; // also while there is none
    Ptr<SceneObject> fxShadow, spineTransform;
};

// Widens `shadow` when the feet of the character beside it leave the ground.
class CharacterShadowScaler final : public Component {
public:
    Ptr<SceneObject> shadow;

    void Update() override;

private:
    Ptr<SceneObject> toeL, toeR;
};
