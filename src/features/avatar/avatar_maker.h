#pragma once
#include "features/avatar/look_chooser.h"

// The screen of the avatar scene: a new player chooses a look, and moves in.
class AvatarMaker final : public Component {
public:
    void Reset(Blueprint::Gender newGender); // begins a new avatar, with a preset look; Undefined: a woman
    void OnGenderChanged();
    void OnRandom(); // one of the preset looks
    void OnLookChanged();
    void OnClickGameStart(); // registers the avatar, and so begins the new town
    void OnClickConnect();   // to the game of an account that was linked before
    void OnClickLanguage();

    void Start() override;
    void Update() override;

private:
    size_t FindRandomIndex(size_t count); // never the one before, unless there is no other

    Child<LookChooser> chooser{"Chooser"};
    Child<GenderTabs> genderButtons{"Gender"};
    Child<SceneObject> randomPS{"Random/Stars"};
    Child<TextLabel> shardName{"Screen/BottomLeft/Shard"};
    Blueprint::Gender gender = Blueprint::Gender::Female;
    Orvo::AvatarRegisterRandomType randomType = Orvo::AvatarRegisterRandomType::Outfit; // until a choice by hand
    size_t beforeIndex = 0;
    float unchangedFor = 0; // seconds since the last change or greeting
};
