// A small map for characters to walk on, for tests and benchmarks.
#pragma once
#include "../drawn_map.h"
#include "characters/looks/character_outfit.h"
#include "characters/players/player_character.h"
#include "characters/states/character_state_idle.h"
#include "core/resources/layer_def.h"
#include "engine/physics/collider.h"
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include "state/avatar/character_appearence_data.h"

// Builds cells and their colliders from rows of an odd length: '.' is grass, '#' a building, '~' water. The cell in the
// middle is at 0, 0. The first row has the smallest y.
class Meadow {
public:
    explicit Meadow(std::vector<std::string> drawn) : rows(std::move(drawn)) {
        int width = int(rows[0].size()), depth = int(rows.size());
        AddBox(LayerDef::ground, {0, -0.5f, 0}, {float(width), 1, float(depth)});
        for (int row = 0; row < depth; ++row)
            for (int column = 0; column < width; ++column) {
                Vec3 place{float(column - width / 2), 0, float(row - depth / 2)};
                char cell = CellAt({place.x, place.z});
                if (cell == '#') AddBox(LayerDef::collision, place + Vec3{0, 1.5f, 0}, {1, 3, 1});
                if (cell == '~') AddBox(LayerDef::water, place, {1, 0.1f, 1});
            }
        LoadDrawnMap(rows);
    }
    static Meadow Open(size_t side) { return Meadow(std::vector<std::string>(side, std::string(side, '.'))); }

    char CellAt(Vec2 place) const {
        return rows.at(size_t(std::lround(place.y) + long(rows.size() / 2)))
            .at(size_t(std::lround(place.x) + long(rows[0].size() / 2)));
    }

    static Ptr<SceneObject> AddBox(int layer, Vec3 center, Vec3 size) {
        auto box = SceneObject::Create("Box");
        box->layer = layer;
        box->position = center;
        box->Add<BoxCollider>([&](auto& collider) { collider.size = size; });
        return box;
    }

private:
    std::vector<std::string> rows;
};

// Moves like the characters of the game.
class Stroller final : public CharacterBase {
public:
    void Update() override {
        if (moveType == MoveType::Path) FollowPath(Time::delta);
        if (moveType == MoveType::Waypoint) UpdateWaypoint(Time::delta);
        CharacterBase::Update();
    }
    void OnPathNotFound(Vec2) override { ++waysNotFound; }
    int waysNotFound = 0;
};

inline Ref<CharacterAppearenceData> LookOfPreset(int32_t id) {
    return CharacterHelper::LookOfPreset(*Row<Blueprint::PcPreset>(id));
}

// Creates a character who is dressed, outdoors and idle.
template<class Kind = Stroller> Ptr<Kind> NewCharacter(Vec2 place = {}, int32_t preset = 1) {
    auto look = LookOfPreset(preset);
    auto character = SceneObject::Create("Mira")->Add<Kind>();
    character->isOutdoor = true;
    character->ImmediatePartsLoading = true;
    character->InitBones("human", look->Gender);
    character->InitAnimation({"human", "human_emotion"});
    CharacterHelper::ApplyOutfit(look, character);
    character->WarpTo(place);
    return character;
}
