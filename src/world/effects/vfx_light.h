// Base of lamps, lit windows and halos, which shine at night and, more faintly, on rainy days. How brightly they shine
// is set by the component that holds their model or, with `attachToGround`, by the town's ground.
//   Lamp  @VFXGlow glow=Halo attachToGround  @VFXLight light=Bulb intensity=0.8 attachToGround
#pragma once
#include "engine/object/component.h"
#include "engine/rx/value.h"

class Ground;
class Light;
class Renderer;

class VFXLuminance : public Component {
public:
    float ratio = 0; // how brightly it shines; 0 on bright days
    bool attachToGround = false;

    void UpdateRatio(float newRatio);
    void TurnOn() { Switch(true); } // TurnOn and TurnOff leave the ratio as it is
    void TurnOff() { Switch(false); }
    void OnEnable() override;
    void Start() override;

protected:
    virtual void Switch(bool on) = 0;
    virtual void ApplyRatio() = 0;
    virtual const Value<float>& LuminanceOf(const Ground& ground) const = 0;

private:
    void FollowGroundLuminance();
    float currentRatio = -1; // the ratio that is shown
};

// Lit windows and halos: renderers that fade in as it gets dark.
class VFXGlow final : public VFXLuminance {
public:
    Ptr<Renderer> glow;
    std::vector<Ptr<Renderer>> glows;

private:
    std::vector<Ptr<Renderer>> All() const;
    void Switch(bool on) override;
    void ApplyRatio() override;
    const Value<float>& LuminanceOf(const Ground& ground) const override;
};

// Lamps that light up their surroundings.
class VFXLight final : public VFXLuminance {
public:
    struct VFXLightSetting {
        Ptr<Light> light;
        float intensity = 1; // at the darkest time of night
    };
    Ptr<Light> light;
    float intensity = 1;
    std::vector<VFXLightSetting> lights;

private:
    std::vector<VFXLightSetting> All() const;
    void Switch(bool on) override;
    void ApplyRatio() override;
    const Value<float>& LuminanceOf(const Ground& ground) const override;
};
