// The guilds' props in the town, except the puzzle board.
#pragma once
#include "core/game/instance_id.h"
#include "world/landmarks/watchful_prop.h"
#include <optional>

// The guild's house or its storage. It is a ruin until the town's owner reaches the level for guilds.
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

// The guilds' airships land here. Tip icons show that the player has a race order, or a reward from the last race.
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
