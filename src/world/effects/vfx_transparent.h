// What becomes see-through when it hides something from the camera. It works on the renderer beside it, and rests while
// that is highlighted.
#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

class Camera;

class VFXSeeThrough : public Component {
public:
    NESTED_ENUM(STATE, E_OPAQUE, E_TRANSPARENT)

    void Hide(); // for the next tenth of a second, unless it is switched off
    bool IsHidden() const { return state == STATE::E_TRANSPARENT; }
    void SetState(STATE newState, bool forced = false); // forced: also when it is in that state
    void OnEnable() override;

protected:
    static constexpr float RequestTime = 0.1f;

    virtual std::string ShaderFor(STATE wanted, const std::string& shader) const = 0; // that a material is to have
    virtual void OnAutoUnhide() { hide = false; }
    bool Step(); // a frame; false: it is opaque, and nobody asks
    void UpdateAlpha();

    STATE state = STATE::E_OPAQUE;
    float alpha = 1;
    bool hide = false;

private:
    virtual void KeepStepping() {}
    float checkAutoUnhideTime = 0;
};

// For as long as somebody keeps calling Hide. It costs nothing otherwise.
class VFXTransparent final : public VFXSeeThrough {
public:
    // The shaders between which it changes. Trees and belts have pairs of their own; all other materials keep theirs.
    std::string Opaque = "Custom/Prop", Transparent = "Custom/Prop - Transparent";

private:
    std::string ShaderFor(STATE wanted, const std::string& shader) const override;
    void KeepStepping() override { StartOnce(fading, Fade()); }
    Routine Fade();
    Ptr<Running> fading;
};

// A room's wall, while the camera looks at its back. Touches then pass through its box.
class VFXTransparentWall final : public VFXSeeThrough {
public:
    Vec3 forwardEulerOffset; // turns its object's z to where the wall faces
    Ptr<Camera> camera;      // none: the town's

    void SetDirty();                           // it has other materials now
    void Restore(Ptr<VFXTransparentWall> vfx); // goes on where that one is

    void OnEnable() override;
    void Update() override { Step(); }

private:
    std::string ShaderFor(STATE wanted, const std::string& shader) const override;
    void OnAutoUnhide() override;
};
