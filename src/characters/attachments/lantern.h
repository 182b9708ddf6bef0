#pragma once
#include "engine/object/component.h"

class CharacterBase;

// The light that floats beside the player at night and on rainy days.
class Lantern final : public Component {
public:
    Vec3 offset{0.6f, 0.7f, 0.5f}; // the lantern's position in the player's local coordinates

    void ResetPosition();                                        // moves the lantern beside the player immediately
    void ApplyLuminance(float pointLightValue, float glowValue); // hides the lantern if `glowValue` is 0
    // Moves to the player's other side if it would hide any of these people from the camera. Call this every frame.
    void MoveAsideFor(const std::vector<Ptr<SceneObject>>& people) { peopleToBeSeen = people; }

    void OnEnable() override { ResetPosition(); }
    void Start() override { ResetPosition(); }
    void Update() override;

private:
    static constexpr float PositionSmoothTime = 0.4f, AngleSmoothTime = 0.3f;
    Vec3 TargetPosition() const;
    Ptr<CharacterBase> character;
    std::vector<Ptr<SceneObject>> peopleToBeSeen;
    Vec3 currentVelocity;
    float currentAngleVelocity = 0;
};
