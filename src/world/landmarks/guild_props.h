// What belongs to guilds in the town, beside the puzzle board.
#pragma once
#include "core/game/instance_id.h"
#include "world/landmarks/watchful_prop.h"
#include <optional>

// The guild's house, or its storage: a ruin until the town's owner is old enough for a guild.
class GuildBuilding final : public WatchfulProp {
public:
    IdentifierType kind = IdentifierType::GuildHouse;
    void Start() override;

private:
    void Refresh() override;

    Child<SceneObject> broken{"Broken"}, unbroken{"Unbroken"};
};

class GuildNotice final : public Component {
public:
    void Start() override;
};

// Where the guilds' airships land. Its tips tell the player that he has an order of the race, or a reward of the last one.
class GuildRaceLandingPort final : public WatchfulProp {
public:
    void Start() override;
    void Update() override;

private:
    void Watch() override;
    void Refresh() override;

    std::optional<Blueprint::TipIconType> shownTip;
    Child<SceneObject> lockPort{"Locked"}, unlockPort{"Unlocked"};
};
