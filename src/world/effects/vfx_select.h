// What tints one renderer for a while. SceneHelper::SelectVFX adds them.
#pragma once
#include "engine/object/component.h"

class VFXSelect final : public Component { // TODO the glow
public:
    void Play() { playing = true; }
    void PlayOnce() {}
    void DeselectTargetFX() { playing = false; }
    bool IsPlaying() const { return playing; }

private:
    bool playing = false;
};

class VFXFadeOut final : public Component { // TODO the fading
public:
    void StartVFX(float /*time*/) {}
};
