// A part that touches neither the ground nor anything that stands on it hangs in the air, which is visible from nearby.
#include "engine/assets/assets.h"
#include "engine/render/library.h"
#include "game_test.h"
#include <algorithm>
#include <array>
#include <map>
#include <numeric>
#include <ranges>
#include <set>

namespace {
constexpr float UnseenGap = 0.02f, OnTheGround = 0.05f;

using Piece = std::vector<Vec3>; // the corners of a convex shape, or of its visible part

class Groups {
public:
    explicit Groups(size_t members) : next(members) { std::iota(next.begin(), next.end(), size_t(0)); }
    size_t Of(size_t member) const {
        while (next[member] != member) member = next[member];
        return member;
    }
    void Join(size_t one, size_t other) { next[Of(one)] = Of(other); }

private:
    std::vector<size_t> next;
};

// Faces belong to the same piece if they share a corner.
std::vector<Piece> PiecesOf(const Mesh& model) {
    Groups corners(model.vertices.size());
    std::map<std::array<float, 3>, size_t> firstAt;
    std::map<size_t, Piece> pieces;
    for (size_t part = 0; part < model.triangles.size(); ++part) {
        if (model.IsShadow(part)) continue;
        auto& faces = model.triangles[part];
        for (size_t i = 0; i < faces.size(); ++i) {
            Vec3 at = model.vertices[faces[i]];
            corners.Join(faces[i], firstAt.try_emplace({at.x, at.y, at.z}, faces[i]).first->second);
            corners.Join(faces[i], faces[i - i % 3]);
        }
    }
    for (auto& [at, corner] : firstAt) pieces[corners.Of(corner)].push_back({at[0], at[1], at[2]});
    std::vector<Piece> all;
    for (auto& [corner, piece] : pieces) all.push_back(piece);
    return all;
}

// Returns true if the gap between the pieces is too small to be seen. Approximates their shortest distance until that
// is certain.
bool Touch(const Piece& one, const Piece& other) {
    constexpr int enoughSteps = 200;
    Vec3 way = one[0] - other[0];
    for (int step = 0; step < enoughSteps && Length(way) > UnseenGap; ++step) {
        auto along = [&](Vec3 corner) { return Dot(corner, way); };
        Vec3 between = std::ranges::min(one, {}, along) - std::ranges::max(other, {}, along);
        if (Dot(between, way) > UnseenGap * Length(way)) return false;
        Vec3 change = between - way;
        way += change * std::clamp(-Dot(way, change) / SqrLength(change), 0.f, 1.f);
    }
    return true;
}

float Foot(const Piece& piece) { return std::ranges::min(piece, {}, &Vec3::y).y; }

// Returns how high the highest group of touching pieces hangs, or 0 if all pieces touch each other.
float HeightOfWhatHangsFree(const std::vector<Piece>& pieces) {
    Groups things(pieces.size());
    for (size_t i = 0; i < pieces.size(); ++i)
        for (size_t k = 0; k < i; ++k)
            if (things.Of(i) != things.Of(k) && Touch(pieces[i], pieces[k])) things.Join(i, k);
    std::map<size_t, float> feet;
    for (size_t i = 0; i < pieces.size(); ++i) {
        float& foot = feet.try_emplace(things.Of(i), Foot(pieces[i])).first->second;
        foot = std::min(foot, Foot(pieces[i]));
    }
    return feet.size() > 1 ? std::ranges::max(std::views::values(feet)) : 0;
}
}

TEST_F(GameTest, NoPartOfAModelHangsInTheAir) {
    const std::set<std::string> bubbling{"Aquarium", "Laboratory"}, strewn{"Flakes"};
    for (auto& name : Assets::Names("models")) {
        auto model = Library::Model(name);
        std::string file = *Assets::Find("models", name);
        bool joinsOthers = file.find("/parts/") != file.npos || file.find("/tiles/") != file.npos ||
                           name.ends_with(" Windows") || name == "Lamplight" || !model->bones[0].empty();
        if (joinsOthers || bubbling.contains(name) || strewn.contains(name)) continue;
        EXPECT_LT(HeightOfWhatHangsFree(PiecesOf(*model)), OnTheGround) << name;
    }
}
