#include "characters/base/character_base.h"
#include "characters/states/character_state_idle.h"
#include "engine/object/component_type.h"

COMPONENT(CharacterBase, PhysicalObject)
COMPONENT(PlayerCharacter, CharacterBase)

void CharacterBase::Awake() {
    stateManager = New<CharacterStateManager>(this);
    colliderOnRoot = GetOrAdd<CapsuleCollider>();
}

void CharacterBase::Update() {
    // A state that fails (its prop was destroyed, say) is left, which frees what it holds.
    if (!Guard(TypeName(), [&] { stateManager->Update(); })) ChangeState(New<CharacterStateIdle>(), true);
}

void CharacterBase::OnDestroy() { stateManager->ReleaseState(); }

E_CHARACTER_STATE CharacterBase::GetCurrentCharacterState() const {
    auto state = stateManager->GetCurrentState();
    return state ? E_CHARACTER_STATE(state->ID) : E_CHARACTER_STATE::INVALID;
}

bool CharacterBase::ChangeState(Ref<CharacterState> nextState, bool reset) {
    return stateManager->ChangeState(nextState, reset);
}

void CharacterBase::ChangeState(Ref<CharacterState> nextState, Action<> onFail) {
    if (!ChangeState(nextState)) Call(onFail);
}

float CharacterBase::ChangeCharacterAnimation(const std::string& clip, bool, bool) {
    played.push_back(clip);
    return At(clips, clip);
}
