// Makes the renderer on its object see-through while the renderer hides something from the camera. The effect pauses
// while the renderer is highlighted.
#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

class Camera;

class VFXSeeThrough : public Component {
public:
    NESTED_ENUM(STATE, E_OPAQUE, E_TRANSPARENT)

    void Hide(); // hides the renderer for the next tenth of a second; does nothing if disabled
    bool IsHidden() const { return state == STATE::E_TRANSPARENT; }
    void SetState(STATE newState, bool forced = false); // forced: enters the state even if it is the current one
    void OnEnable() override;

protected:
    static constexpr float RequestTime = 0.1f;

    // Returns the shader that replaces `shader` in the state `wanted`.
    virtual std::string ShaderFor(STATE wanted, const std::string& shader) const = 0;
    virtual void OnAutoUnhide() { hide = false; }
    bool Step(); // advances the fade by a frame; false: the renderer is opaque, and needn't be hidden
    void UpdateAlpha();

    STATE state = STATE::E_OPAQUE;
    float alpha = 1;
    bool hide = false;

private:
    virtual void StartFading() {}
    float checkAutoUnhideTime = 0;
};

// Keeps the renderer see-through for as long as Hide keeps being called. Costs nothing otherwise.
class VFXTransparent final : public VFXSeeThrough {
public:
    // The two shaders that it switches between. Trees and moving textures have their own pairs. All other materials
    // keep their shader.
    std::string Opaque = "Custom/Prop", Transparent = "Custom/Prop - Transparent";

private:
    std::string ShaderFor(STATE wanted, const std::string& shader) const override;
    void StartFading() override { StartUnlessRunning(fading, Fade()); }
    Routine Fade();
    Ptr<Running> fading;
};

// Makes a room's wall see-through while the camera looks at its back. Taps then pass through its BoxCollider.
class VFXTransparentWall final : public VFXSeeThrough {
public:
    Vec3 forwardEulerOffset; // turns the object's z axis to the direction that the wall faces
    Ptr<Camera> camera;      // null: the town's camera

    void SetDirty();                           // call this after changing the wall's materials
    void Restore(Ptr<VFXTransparentWall> vfx); // copies the state of `vfx`

    void OnEnable() override;
    void Update() override { Step(); }

private:
    std::string ShaderFor(STATE wanted, const std::string& shader) const override;
    void OnAutoUnhide() override;
};
