/*
 * Runs the screen on which a new player picks a gender and a look and then registers. Reset stores
 * the gender, prepares the character and draws a preset through OnRandom; later choices reach
 * OnLookChanged, and OnClickGameStart sends the final outfit. randomType is kept up to date along
 * the way, so that the registration tells a drawn look from one altered by hand. Update counts the
 * seconds without a change and makes the avatar greet the player.
 */
#include "features/avatar/avatar_maker.h"
#include "characters/looks/character_outfit.h"
#include "characters/players/own_look.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "characters/states/character_state_gestures.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "features/account/account_widget.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/random.h"
#include "jobs/session/scene_helper.h"
#include "net/auth_context.h"
#include "net/network_manager.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "requests/session/login_requests.h"
#include "state/avatar/character_appearence_data.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/connection_info.h"
#include "state/session/player_local_data.h"
#include "ui/framework/widget_manager.h"
#include <set>

COMPONENT(AvatarMaker, Component, (),
    (OnGenderChanged, OnRandom, OnLookChanged, OnClickGameStart, OnClickConnect, OnClickLanguage))

// Returns what a new player can choose from. If several clothes have names with the same ending after the last
// underscore, includes only the first of them.
static LookChooser::Offer OfferForAvatarMaker(Blueprint::Gender gender) {
    LookChooser::Offer offer;
    std::set<std::string> clothGroups;
    for (auto [id, listed] : Table<Blueprint::AvatarMakeItem>()) {
        auto item = Row<Blueprint::Equipment>(id);
        if (!item) DCon::LogWarning("item not found: ItemRefID={0}", id);
        if (!item || (listed->Gender != gender && listed->Gender != Blueprint::Gender::Both)) continue;
        // Names that end in "_coat" all share the group "coat". Without an underscore, rfind
        // returns npos and adding 1 wraps to 0, so the whole name is the group.
        std::string group = item->Name.substr(item->Name.rfind('_') + 1);
        // Only clothes that passed the gender test claim a group, so clothes for the other gender
        // cannot use one up.
        if (item->Socket != Blueprint::Socket::Body || clothGroups.insert(group).second) offer.Add(item);
    }
    offer.hairColors = LookChooser::HairColorsWith(&Blueprint::HairColor::AvatarMaker);
    return offer;
}

void AvatarMaker::Start() {
    auto local = DataManager::Instance().Local;
    // The old data goes first, so that the deletion cannot take the new timestamp with it.
    local->DeleteUserData();
    local->Set(PlayerLocalData::Key::Timestamp_AvatarMake, ServerClock->Now());
    shardName->text = GameManager->Connection->ShardName;
}

void AvatarMaker::Reset(Blueprint::Gender newGender) {
    gender = newGender == Blueprint::Gender::Undefined ? Blueprint::Gender::Female : newGender;
    if (auto player = AvatarManager::Instance().GetPlayerCharacter()) {
        player->isOutdoor = true;
        player->useGravity = false;
        player->InitBones("human", gender);
        player->InitAnimation({"human_select"});
        player->ForceUpdatePhysics();
    }
    // The chooser needs a look before a tab is opened, because laying out the hair tab reads the
    // look's hair colour.
    OnRandom();
    chooser->OpenFirstTab();
    genderButtons->Select(gender);
}

void AvatarMaker::OnGenderChanged() { Reset(genderButtons->Current()); }

size_t AvatarMaker::FindRandomIndex(size_t count) {
    if (count < 2) return 0;
    // Starting from the previous index forces at least one draw. With a count of 4 and a previous
    // index of 2, the result is 0, 1 or 3. After a change of gender the previous index may lie
    // beyond the new list, and then the first draw is accepted.
    size_t index = beforeIndex;
    while (index == beforeIndex) index = size_t(Random::Range(0, int(count)));
    return beforeIndex = index;
}

void AvatarMaker::OnRandom() {
    std::vector<Ref<Blueprint::PcPreset>> presets;
    for (auto [id, preset] : Table<Blueprint::PcPreset>())
        if (preset->Active && preset->Gender == gender) presets.push_back(preset);
    // Each gender needs at least one active preset, since at throws on an empty list. Show does
    // not raise onChange, so this look is not marked as chosen by hand.
    chooser->Show(
        CharacterHelper::LookOfPreset(*presets.at(FindRandomIndex(presets.size()))), OfferForAvatarMaker(gender));
    randomType = Orvo::AvatarRegisterRandomType::Outfit;
    unchangedFor = 0;
    OwnLook::PlayMakeOver();
    randomPS->SetActive(false);
    randomPS->SetActive(true); // restarts the burst of stars
}

void AvatarMaker::OnLookChanged() {
    randomType = Orvo::AvatarRegisterRandomType::None;
    unchangedFor = 0;
    if (chooser->IsClothesTab()) OwnLook::PlayMakeOver();
}

void AvatarMaker::Update() {
    constexpr float GreetsAfter = 15;
    unchangedFor += Time::delta;
    if (unchangedFor <= GreetsAfter) return;
    // The count starts again after a greeting too, so an idle player is greeted about every 15
    // seconds.
    unchangedFor = 0;
    if (auto player = AvatarManager::Instance().GetPlayerCharacter()) player->ChangeState(New<CharacterStateWelcome>());
}

void AvatarMaker::OnClickConnect() { AccountWidget::Open(AccountWidget::AccountWidgetState::Connect); }

void AvatarMaker::OnClickLanguage() { WidgetManager::Instance().Show("Language Widget"); }

void AvatarMaker::OnClickGameStart() {
    if (!chooser->Look()) return; // null before the scene's first frame
    auto outfit = chooser->Look()->GetAvatarOutfit();
    // Whatever the preset wears, the avatar is registered without head and body accessories.
    outfit->HeadAccRef = outfit->BodyAccRef = 0;
    SceneHelper::SwitchToSceneTransition();
    NetworkHelper::SendAvatarRegister(
        GameManager->Account->UserID(), gender, outfit, randomType, NetworkManager::Instance().GetAuthContext());
}
