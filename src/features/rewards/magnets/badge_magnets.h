// The magnets that carry a single icon: mail, a portrait frame, an emblem, a raft's line, a task of the guild race, a
// gem.
#pragma once
#include "engine/ui/element.h"
#include "features/rewards/magnets/magnet.h"
#include "protocol/names.h"

class LandingPlace;

class MagnetMailBox final : public Magnet {
public:
    static constexpr char Id[] = "Magnet MailBox";

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
};

// A new frame for the player's portrait. Without a HUD it flies to the upper left corner, where the portrait would be.
class MagnetHeadFrame final : public Magnet {
public:
    static constexpr char Id[] = "Magnet HeadFrame";

protected:
    bool FindTarget() override;
    bool FindTargetOnHud(HUDPlaces& hud) override;
};

class MagnetEmblem final : public Magnet {
public:
    static constexpr char Id[] = "Magnet Emblem";
    void SetEmblem(Ref<Orvo::GuildEmblem> emblem);
    void SetValue(const std::string& text) { value->text = text; }

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;

private:
    Child<TextLabel> value{"Child/Label"};
};

class MagnetRaftLine final : public Magnet {
public:
    static constexpr char Id[] = "Magnet RaftLine";

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
};

// The card of a task in the guild race. It needs a targetObj and calls its handler only while the race's screen is
// open.
class MagnetGuildRaceTask final : public Magnet {
public:
    static constexpr char Id[] = "Magnet Guild Race Task";
    void UpdateView(int orderRef); // makes the card pop up and stay
    void PlayEffect();             // starts the flight

protected:
    bool StartsByItself() const override { return false; }
    Routine Appear() override { co_return; }
    std::optional<Vec2> Destination() override;
    void OnLanded() override;

private:
    Child<TextureView> picture{"Child/Icon"};
    Child<TextLabel> exp{"Child/Exp/Label"}, points{"Child/Point/Label"};
};

// A gem of the lemur game, which flies to the player's score.
class MagnetGem final : public Magnet {
public:
    static constexpr char Id[] = "Magnet Gem";
    int value = 0; // how much the gem adds to the score
    int gemRefID = 0;

protected:
    bool FindTarget() override;
    std::optional<Vec2> Destination() override;
    void OnLanded() override;

private:
    Ptr<LandingPlace> score;
};
