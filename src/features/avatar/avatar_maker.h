#pragma once
#include "features/avatar/look_chooser.h"

// The screen of the avatar scene, in which a new player chooses a look and starts a town.
class AvatarMaker final : public Component {
public:
    void Reset(Blueprint::Gender newGender); // starts over with a preset look; Undefined: a woman
    void OnGenderChanged();
    void OnRandom(); // chooses one of the preset looks
    void OnLookChanged();
    void OnClickGameStart(); // registers the avatar, which starts the new town
    void OnClickConnect();   // opens the page that loads the game of a linked account
    void OnClickLanguage();

    void Start() override;
    void Update() override;

private:
    size_t FindRandomIndex(size_t count); // never returns the same index twice in a row, unless `count` is 1

    Child<LookChooser> chooser{"Chooser"};
    Child<GenderTabs> genderButtons{"Gender"};
    Child<SceneObject> randomPS{"Random/Stars"};
    Child<TextLabel> shardName{"Screen/BottomLeft/Shard"};
    Blueprint::Gender gender = Blueprint::Gender::Female;
    // How the current look was chosen. Outfit: at random; None: by the player.
    Orvo::AvatarRegisterRandomType randomType = Orvo::AvatarRegisterRandomType::Outfit;
    size_t beforeIndex = 0;
    float unchangedFor = 0; // seconds since the look changed, or the avatar greeted the player
};
