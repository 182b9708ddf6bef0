#pragma once
#include "engine/object/template.h"
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/pictures/guild_emblem_view.h"

enum class RaceZone { Rises, Stays, Falls };

// The lane of one guild on the track. Its airship flies over the hills, as far as the guild's points have taken it. If
// the airship is outside the window, a mark at the nearer edge shows the points.
class RaceLane final : public Component {
public:
    Ref<Template> terrainTemplate, cloudTemplate, boxTemplate;

    // `shownGuild` is null for an empty lane. The airship begins at the start, unless `fliesOn` is true and the lane
    // shows the same guild already.
    void Show(Ref<Orvo::GuildRaceInfo> shownGuild, int rank, RaceZone zone, float length, bool fliesOn);
    void SetTicket(List<Ref<Orvo::RewardItem>> tickets); // what each member of the guild will get; may be null
    void ScrollTo(float offset);
    bool IsMine() const;
    float ShipDistance() const;

    void OnClickGuildInfo();
    void OnDrag(Vec2 delta);
    void Update() override;

private:
    void MakeLandscape(float length);
    void MakeBoxes();
    void FadeReachedBoxes();

    Ref<Orvo::GuildRaceInfo> guild;
    int64_t shownScore = 0; // counts up to the guild's score
    float landscapeLength = 0;
    Child<SceneObject> track{"Window/Track"}, landscape{"Window/Track/Landscape"}, boxes{"Window/Track/Boxes"};
    Child<SpriteView> ship{"Window/Track/Ship"}, back{"Back"}, zoneMark{"Ranking/Zone"};
    Child<TextLabel> points{"Window/Track/Ship/Points"}, rankLabel{"Ranking/Rank"};
    Child<SceneObject> leftMark{"Window/Left"}, rightMark{"Window/Right"}, mine{"Ranking/Mine"};
    Child<GuildEmblemView> emblem{"Ranking/Emblem"};
    Child<TextureView> ticket{"Window/Ticket"};
    Child<TextLabel> ticketCount{"Window/Ticket/Count"};
};

// A cloud that drifts over the track endlessly.
class RaceCloud final : public Component {
public:
    float speed = 10, end = 1000;
    void Update() override;
};
