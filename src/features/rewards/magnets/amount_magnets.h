// The magnets that carry an amount to a counter: money, experience and points.
#pragma once
#include "features/rewards/magnets/magnet.h"

class TextLabel;

class AmountMagnet : public Magnet {
public:
    std::string value;         // "+1,200"
    Ptr<TextLabel> valueLabel; // set by the template; null: the amount isn't shown
    void SetAmount(int64_t gain);

    void Start() override;
};

class MagnetCoin final : public AmountMagnet {
public:
    static constexpr char Id[] = "Magnet Coin";

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
};

class MagnetCrystal final : public AmountMagnet {
public:
    static constexpr char Id[] = "Magnet Crystal";

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
};

class MagnetHeart final : public AmountMagnet {
public:
    static constexpr char Id[] = "Magnet Heart";

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
};

class MagnetExp final : public AmountMagnet {
public:
    static constexpr char Id[] = "Magnet Exp";

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
};

class MagnetSkillExp final : public AmountMagnet {
public:
    static constexpr char Id[] = "Magnet Skill Exp";

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
};

class MagnetFame final : public AmountMagnet {
public:
    static constexpr char Id[] = "Magnet Fame";

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
};

class MagnetFavor final : public AmountMagnet {
public:
    static constexpr char Id[] = "Magnet Favor";

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
};

class MagnetFieldPoint final : public AmountMagnet {
public:
    static constexpr char Id[] = "Magnet FieldPoint";

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
};

class MagnetGuildExp final : public AmountMagnet {
public:
    static constexpr char Id[] = "Magnet Guild Exp";

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
};

class MagnetGuildRacePoint final : public AmountMagnet {
public:
    static constexpr char Id[] = "Magnet Guild Race Point";

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
};

class MagnetRaftPoint final : public AmountMagnet {
public:
    static constexpr char Id[] = "Magnet RaftPoint";

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
};

// Points of a mission, which fly within the missions' screen. The magnet lands immediately if its target is destroyed.
class MagnetMission final : public AmountMagnet {
public:
    static constexpr char Id[] = "Magnet Mission";
    void SetTargetTransform(Ptr<SceneObject> target) { targetObj = target; }

protected:
    std::optional<Vec2> Destination() override;
};

// Text without an icon. It pops up a second time during the flight and needs a target.
class MagnetText final : public AmountMagnet {
public:
    static constexpr char Id[] = "Magnet Text";
    void SetTargetTransform(Ptr<SceneObject> target) { targetObj = target; }

protected:
    void OnFlightStep(float progress) override { ScaleIcon(progress); }
};
