#include "features/avatar/avatar_maker.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "jobs/session/scene_helper.h"
#include "net/auth_context.h"
#include "net/network_manager.h"
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include "requests/session/login_requests.h"
#include "state/session/account_info.h"
#include <stdexcept>

COMPONENT(AvatarMaker, Component, (), (OnClickGameStart))

static Ref<Blueprint::PcPreset> FirstPreset() {
    for (auto [id, preset] : Table<Blueprint::PcPreset>())
        if (preset->Active) return preset;
    throw std::runtime_error("the table PcPreset has no active row");
}

static Ref<Orvo::AvatarOutfit> OutfitOf(const Blueprint::PcPreset& preset) {
    auto outfit = New<Orvo::AvatarOutfit>();
    outfit->FaceRef = preset.Face;
    outfit->HairRef = preset.Hair;
    outfit->BodyRef = preset.Body;
    outfit->HairColorRef = preset.HairColorID;
    outfit->SkinColorRef = preset.SkinColorID;
    return outfit;
}

void AvatarMaker::OnClickGameStart() {
    auto preset = FirstPreset();
    SceneHelper::SwitchToSceneTransition();
    NetworkHelper::SendAvatarRegister(GameManager->Account->UserID(), preset->Gender, OutfitOf(*preset),
        Orvo::AvatarRegisterRandomType::Outfit, NetworkManager::Instance().GetAuthContext(), nullptr);
}
