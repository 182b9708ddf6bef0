// What the player has besides money, stores and what the subjects compare themselves: tokens, records, mail, the profile.
#include "features/main_hud/refill.h"
#include "play/audit.h"
#include "protocol/achievement.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/fish.h"
#include "protocol/gacha.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "services/rules/player.h"
#include "services/rules/tokens.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/multi_collect_data.h"
#include "state/social/mail_boxes.h"

namespace player_audits {
using Rules::Me;

static void CompareTokens(Audit& audit, RefillKind kind, const Rules::Tokens& kept) {
    auto shown = Refill::Of(kind);
    kept.Refill();
    audit.Same(Name(kind), shown.count, kept.count);
    if (!shown.IsFull())
        audit.Same("the next " + Name(kind), shown.nextAt->ticks, (kept.updatedAt + kept.period).ticks);
}

AUDIT(Tokens) {
    using Blueprint::TokenType;
    CompareTokens(audit, RefillKind::Water, Rules::WaterBuckets());
    CompareTokens(audit, RefillKind::Letter, Rules::LetterPapers());
    CompareTokens(audit, RefillKind::FishFeed, Rules::FishFeed());
    CompareTokens(audit, RefillKind::SpecialtyHand, Rules::HelpingHands());
    CompareTokens(audit, RefillKind::TreeWater, Rules::TokensOf(TokenType::TreeWater));
    CompareTokens(audit, RefillKind::LemurGame, Rules::TokensOf(TokenType::Lemur));
    CompareTokens(audit, RefillKind::ArtifactMixer, Rules::TokensOf(TokenType::ArtifiactMixerHelp));
    auto pond = Rules::PondTokens();
    pond.Refill();
    audit.Same("pond tokens", DataManager::Instance().MyAvatar->UpdatePondFishingToken()->TokenCount, pond.count);
}

template<class R>
static void CompareIds(
    Audit& audit, const std::string& what, Ref<R> held, Ref<R> kept, List<int32_t> R::*ids) { // either may be absent
    for (int32_t id : OrEmpty((*OrNew(held)).*ids)) audit.Client(what, id, 1);
    for (int32_t id : OrEmpty((*OrNew(kept)).*ids)) audit.Service(what, id, 1);
}

AUDIT(Records) {
    using namespace Orvo;
    auto& me = *DataManager::Instance().MyAvatar;
    CompareIds(audit, "clothes ever owned", me.ClothRecord, Me().ClothRecord, &ClothRecord::ClothList);
    CompareIds(
        audit, "furniture ever owned", me.FurnitureRecord, Me().FurnitureRecord, &FurnitureRecord::FurnitureList);
    CompareIds(audit, "artifacts ever owned", me.ArtifactRecord, Me().ArtifactRecord, &ArtifactRecord::ArtifactList);
    CompareIds(
        audit, "rewarded set of clothes", me.ClothCollection, Me().ClothCollection, &ClothCollection::RewardedList);
    CompareIds(audit, "rewarded set of furniture", me.FurnitureCollection, Me().FurnitureCollection,
        &FurnitureCollection::RewardedList);
    for (auto& known : me.Achievements) audit.Client("achievement", known->GroupRef, known->Value, known->State);
    for (auto& kept : Me().AchievementList) audit.Service("achievement", kept->GroupRef, kept->Value, kept->State);
}

// The service may have more: nothing tells the client of a letter that another player has caused.
AUDIT(Mail) {
    auto& me = *DataManager::Instance().MyAvatar;
    for (auto& mail : me.MailBox->Items)
        if (Rules::Now() < mail->ExpireAt)
            audit.Same("mail " + std::to_string(mail->MailNo), true,
                bool(Rules::Find(Me().AvatarMail->MailList, &Orvo::Mail::MailNo, mail->MailNo)));
    for (auto& mail : me.SocialMailBox->Items)
        if (Rules::Now() < mail->ExpireAt)
            audit.Same("friends' mail " + std::to_string(mail->SocialMailNo), true,
                bool(Rules::Find(
                    Me().AvatarSocialMail->SocialMailList, &Orvo::SocialMail::SocialMailNo, mail->SocialMailNo)));
}

AUDIT(Profile) {
    auto& me = *DataManager::Instance().MyAvatar;
    audit.Same("name", me.Nickname.Get() == Me().Nickname, true);
    audit.Same("last level whose reward is collected", me.RewardLevel, Me().AvatarLevel->RewardLevel);
    audit.Same("grade of fame", me.FameRefID, Me().AvatarFame->FameRef); // its points are told at the next login
    audit.Same("grade of the last fishing reward", me.FishingGrade->RewardGrade, Me().AvatarFishingGrade->RewardGrade);
    audit.Same("size of the last fishing reward", me.FishingGrade->RewardSize, Me().AvatarFishingGrade->RewardSize);
    if (auto tutorial = me.Tutorial) audit.Client("tutorial", 0, tutorial->TutorialRef, tutorial->State);
    if (auto tutorial = Me().Tutorial) audit.Service("tutorial", 0, tutorial->TutorialRef, tutorial->State);
    if (auto box = me.TreasureBox) audit.Client("treasure box", 0, box->TreasureBoxRef, box->State);
    if (auto box = Me().TreasureBox) audit.Service("treasure box", 0, box->TreasureBoxRef, box->State);
    for (auto& booster : Me().MultiCollectList)
        audit.Same("end of the booster for " + Name(booster->MultiCollectType),
            me.MultiCollects->Get(booster->MultiCollectType).ticks, booster->EndAt.ticks);
}
}
