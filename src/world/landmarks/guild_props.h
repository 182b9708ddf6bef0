// What belongs to guilds in the town, beside the puzzle board.
#pragma once
#include "core/game/instance_id.h"
#include "world/landmarks/watchful_prop.h"

// The guild's house, or its storage: a ruin until the town's owner is old enough for a guild.
class GuildBuilding final : public WatchfulProp {
public:
    IdentifierType kind = IdentifierType::GuildHouse;
    void Start() override;

private:
    void Watch() override;
    void Refresh() override;

    Child<SceneObject> broken{"Broken"}, unbroken{"Unbroken"};
};

class GuildNotice final : public Component {
public:
    void Start() override;
};
