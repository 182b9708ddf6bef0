#pragma once
#include "characters/base/character_base.h"
#include "core/resources/poolable_component.h"

class Renderer;

// Animates a tail to match how its character moves, and hides it while the character rests on a prop. The object's
// TraitCharacterTail names the set of clips.
class CharacterTail final : public PoolableComponent {
public:
    void PlayAnim(const std::string& clipName);

    void OnLoadPool() override;
    void OnFreePool() override { actor = nullptr; }
    void Update() override;

private:
    Ptr<CharacterBase> actor;
    Ptr<ClipPlayer> tailAnim;
    Ptr<Renderer> meshRenderer;
    Blueprint::Gender gender = {};
    ClipNames clipNames;
    CharacterAnimState lastAnimState = CharacterAnimState::None;
};
