// Effects that show a renderer with other materials for a while. It gets its own back when it is switched off.
#pragma once
#include "engine/object/component.h"

class Material;

class VFXMaterialSwap : public Component {
public:
    void OnDisable() override { GiveBack(); }

protected:
    // Shows what `replace` makes of each material; where that is null, and for a shadow, the material stays.
    void Swap(Ref<Material> (*replace)(const Material&));
    void GiveBack(); // also ends its routines
    bool IsSwapped() const { return !replacements.empty(); }
    const std::vector<Ref<Material>>& Replacements() const { return replacements; }

private:
    std::vector<Ref<Material>> originalMaterials, replacements;
};

// The highlight of what the player has touched. Some shaders take none, nor does what is fading out.
class VFXSelect final : public VFXMaterialSwap {
public:
    void Play() { SelectTargetFX(/*once=*/false); }
    void PlayOnce() { SelectTargetFX(/*once=*/true); } // for a second
    void SelectTargetFX(bool once);                    // does nothing while it plays
    void DeselectTargetFX() { GiveBack(); }
    bool IsPlaying() const { return IsSwapped(); }

private:
    Routine WaitAndStopFX(float time);
};

// Lets what leaves fade away. It stays invisible until EndVFX.
class VFXFadeOut final : public VFXMaterialSwap {
public:
    void StartVFX(float time);
    void EndVFX() { GiveBack(); }
    bool HasBegun() const { return IsSwapped(); }

private:
    Routine Fade(float time);
};
