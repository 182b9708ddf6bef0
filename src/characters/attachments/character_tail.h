#pragma once
#include "characters/base/character_base.h"
#include "core/resources/poolable_component.h"

class Renderer;

// Wags a tail in step with who wears it, and hides it while that one sits. Its TraitCharacterTail names the clips.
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
