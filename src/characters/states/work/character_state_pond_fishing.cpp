/*
 * Plays the clips and sounds of a character fishing at the pond and handles its rod, cork and
 * fish, with one state for each phase. Both casts share CastLine and then change to Hold. Hold,
 * Pull and Release start their clips and leave the next change to code outside these states.
 * Cancel, Catch and Nice put the rod away in Leave, so that this also happens when another state
 * interrupts them.
 */
#include "characters/states/work/character_state_pond_fishing.h"
#include "characters/attachments/pond_fishingrod.h"
#include "characters/base/character_helper.h"
#include "characters/players/friend_character.h"
#include "core/config/game_config.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "features/rewards/magnets/item_magnets.h"
#include "foundation/math/random.h"
#include "protocol/fish.h"
#include "protocol/lookup.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/fish/fish_manager.h"
#include "world/fish/pond_fish_object.h"
#include "world/objects/identity.h"

// ---- shared functions

void CharacterStatePondFishing::TakeRod() {
    if (!PondFishingrod::Of(character))
        CharacterHelper::EquipTool(character, Row<Blueprint::Equipment>(GameConfig::Contents::ItemRefID_PondFishingrod),
            /*playAnim=*/false);
}

void CharacterStatePondFishing::DropCork(Vec3 place) {
    if (auto rod = PondFishingrod::Of(character)) rod->DropCork(place, /*fishingSpotFX=*/nullptr);
}

// The functions that play a clip return its length in seconds, and the wait uses it, so each step
// starts when the clip before it has ended.
Routine CharacterStatePondFishing::CastLine() {
    TakeRod();
    YIELD();
    YIELD(StateWaitForSeconds(Play("equip01")));
    PlaySound("3D-Fish-Cast", /*volume=*/0.8f);
    YIELD(StateWaitForSeconds(PlayBodyAndRodClips("casting")));
}

// ---- casting and waiting

Routine CharacterStatePondFishingCast::Run() {
    YIELD(CastLine());
    character->ChangeState(New<CharacterStatePondFishingHold>());
}

Routine CharacterStatePondFishingCastSync::Run() {
    YIELD(CastLine());
    DropCork(corkPos);
    // This ends the state, so the leaveHandler owned by the base class runs when Hold takes over,
    // not when the fishing is over.
    character->ChangeState(New<CharacterStatePondFishingHold>());
}

Routine CharacterStatePondFishingHold::Run() {
    YIELD();
    PlayBodyAndRodClips("hold");
}

// DropCork silently does nothing without a rod, so the rod has to be taken first. There is no
// swing and no wait before the cork is dropped, unlike in CastSync.
Routine CharacterStatePondFishingHoldSync::Run() {
    TakeRod();
    character->EnsurePartsLoaded();
    DropCork(corkPos);
    YIELD();
    // This state and the next one share the id POND_FISHING_HOLD, so the change is requested with
    // a reset. The casts have a different id and do without it.
    character->ChangeState(New<CharacterStatePondFishingHold>(), /*reset=*/true);
}

// ---- the fight

Routine CharacterStatePondFishingPull::Run() {
    YIELD();
    PlayBodyAndRodClips("looping");
}

Routine CharacterStatePondFishingRelease::Run() {
    YIELD();
    PlayBodyAndRodClips("release");
}

// ---- the end of the fight

Routine CharacterStatePondFishingCancel::Run() {
    YIELD();
    PlaySound("3D-Fish-Strike", /*volume=*/0.8f);
    // Without the rod there is no clip to wait for, and the character becomes idle at once.
    if (PondFishingrod::Of(character)) YIELD(StateWaitForSeconds(PlayBodyAndRodClips("strike")));
    BecomeIdle();
}

void CharacterStatePondFishingCancel::Leave() {
    RodWithCork::PutAway(character, /*playAnim=*/false);
    Call(leaveHandler);
}

// The rod must be in the hand before the fish can be hooked. If it is still missing, the state
// goes on without a fish on the line.
void CharacterStatePondFishingCatch::Enter() {
    TakeRod();
    character->EnsurePartsLoaded();
    if (auto rod = PondFishingrod::Of(character)) rod->Hook(fish.refID);
}

Routine CharacterStatePondFishingCatch::Run() {
    YIELD();
    PlaySound("3D-Fish-Strike", /*volume=*/0.8f);
    YIELD(StateWaitForSeconds(PlayBodyAndRodClips("releasestrike")));
    ShowCatchInUI();
    YIELD(
        StateWaitForSeconds(character->ChangeItemAnimation(EquipmentSocket::RightHand, "fishidle01", /*reset=*/false)));
    // The rod goes away before the cheer. Leave repeats the call for a state that was interrupted
    // earlier, so after a full run PutAway is called twice and has to accept a character without
    // the rod.
    RodWithCork::PutAway(character, /*playAnim=*/false);
    YIELD(StateWaitForSeconds(Play("levelup01")));
    Call(endAnimHandler);
}

void CharacterStatePondFishingCatch::Leave() {
    RodWithCork::PutAway(character, /*playAnim=*/false);
    Call(leaveHandler);
}

void CharacterStatePondFishingCatch::ShowCatchInUI() {
    constexpr float kilogramsPerGram = 0.001f;
    constexpr int aside = 100; // each message is moved randomly, up to this far, so that several can be read
    auto row = Row<Blueprint::Fish>(fish.refID);
    std::string name = L10N(row)->ExtName, weight = StringUtil::GetWeight(float(fish.grams) * kilogramsPerGram);
    auto& widgets = WidgetManager::Instance();
    // The player and friends get a message with the name and the weight, where 2500 grams become
    // 2.5 kilograms. For any other character nothing is shown.
    if (IsPlayer()) {
        ShowFlyingFish(*row);
        widgets.AlertWithString(
            AlertMessageType::Info, StringUtil::GetUIString("PondFishing_CatchMyself", name, weight));
    } else if (As<FriendCharacter>(character)) {
        Vec3 place{float(Random::Range(-aside, aside + 1)), float(Random::Range(-aside, aside + 1)), 0};
        widgets.AlertWithString(place, AlertMessageType::Info,
            StringUtil::GetUIString("PondFishing_Catch", character->identity()->GetUIName(), name, weight));
    }
}

void CharacterStatePondFishingCatch::ShowFlyingFish(const Blueprint::Fish& row) {
    auto magnet = Magnet::Spawn<MagnetFish>(GUIUtil::TownWorldToUIScreenPoint(fish.spot));
    // In the tutorial the magnet is still spawned at the fish's spot on the screen, but it gets
    // neither the icon nor the weight. Otherwise its value is in grams, unlike the weight in the
    // message.
    if (UIManager::Instance().IsTutorialMode()) return;
    magnet->SetItemTexture(ResourceHelper::GetFishIconTexture(row.Name), {}, {});
    magnet->value = fish.grams;
}

void CharacterStatePondFishingNice::Enter() {
    if (!IsPlayer()) return;
    PlayBodyAndRodClips("nice");
    character->StopMove(/*lookAtCamera=*/true);
    if (!target) return;
    // The fish is attached to the hand first and reset afterwards, because its local position has
    // to be cleared relative to its new parent.
    target->object->SetParent(character->GetSocket(EquipmentSocket::LeftHand));
    ResetLocal(target->object);
    target->ChangeAnimation(FishBody::CaughtClip, /*reset=*/false);
    target->SetColor(GameConfig::Contents::FishColorInAir);
}

// The result screen has to be open already when the player enters this state, or the first update
// ends it.
void CharacterStatePondFishingNice::Update() {
    if (IsPlayer() && UIManager::Instance().GetCurrentState() != UIState::FishingResult) BecomeIdle();
}

void CharacterStatePondFishingNice::Leave() {
    // The fish may be attached to the hand by now, so it is removed here, however the state ends.
    if (target) FishManager::Instance().Despawn(target->identity()->ID());
    RodWithCork::PutAway(character, /*playAnim=*/false);
}
