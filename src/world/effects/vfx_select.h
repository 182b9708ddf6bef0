// Effects that temporarily replace a renderer's materials. The renderer gets its own back when the effect is disabled.
#pragma once
#include "engine/object/component.h"

class Material;

class VFXMaterialSwap : public Component {
public:
    void OnDisable() override { RestoreMaterials(); }

protected:
    // Replaces each material with the result of `replace`. Shadow materials, and those for which `replace` returns
    // null, stay as they are.
    void Swap(Ref<Material> (*replace)(const Material&));
    void RestoreMaterials(); // also stops all routines
    bool IsSwapped() const { return !replacements.empty(); }
    const std::vector<Ref<Material>>& Replacements() const { return replacements; }

private:
    std::vector<Ref<Material>> originalMaterials, replacements;
};

// Highlights an object that the player has touched. Has no effect on some shaders, or while the renderer is fading out.
class VFXSelect final : public VFXMaterialSwap {
public:
    void Play() { SelectTargetFX(/*once=*/false); }
    void PlayOnce() { SelectTargetFX(/*once=*/true); } // highlights the renderer for a second
    void SelectTargetFX(bool once);                    // does nothing if the effect is already playing
    void DeselectTargetFX() { RestoreMaterials(); }
    bool IsPlaying() const { return IsSwapped(); }

private:
    Routine WaitAndStopFX(float time);
};

// Fades out a renderer that is about to disappear. The renderer stays invisible until EndVFX.
class VFXFadeOut final : public VFXMaterialSwap {
public:
    void StartVFX(float time);
    void EndVFX() { RestoreMaterials(); }
    bool HasBegun() const { return IsSwapped(); }

private:
    Routine Fade(float time);
};
