// Compares what the player has, except what the tests of a subject compare themselves.
#include "core/locale/number_extensions.h"
#include "engine/ui/element.h"
#include "play/audit.h"
#include "play/spot.h"
#include "protocol/achievement.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/event.h"
#include "protocol/fish.h"
#include "protocol/gacha.h"
#include "protocol/interior.h"
#include "protocol/list_search.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "protocol/storage.h"
#include "services/rules/player.h"
#include "services/rules/tokens.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/refill.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/events/avatar_event_data.h"
#include "state/events/item_event_data.h"
#include "state/events/multi_collect_data.h"
#include "state/social/mail_boxes.h"
#include "state/town/prop_manage_data.h"
#include "ui/framework/widget_manager.h"
#include <array>

namespace player_audits {
using Rules::Me;
using Rules::Stock;

// The client's own copy of the player. The audits hold it against Rules::Me(), the record that the
// service keeps.
static MyAvatarData& Mine() { return *DataManager::Instance().MyAvatar; }

AUDIT(Money) {
    auto& money = *Mine().Money;
    auto& kept = *Me().AvatarMoney;
    audit.Compare("coins", money.Coin(), kept.Coin);
    audit.Compare("crystals", money.Crystal(), kept.Crystal);
    audit.Compare("hearts", money.Heart(), kept.Heart);
    audit.Compare("level", Mine().Level, Rules::MyLevel());
    audit.Compare("experience", Mine().Stat->Exp(), Me().AvatarLevel->Exp);
}

// The displayed counters are fields of their own, beside the balances that Money compares.
// Comparing them directly with the service reveals a counter that has stopped short of the right
// amount, even where the balance beneath it agrees.
AUDIT(WhatTheHudShows) {
    audit.Compare("shown coins", Mine().Money->FxCoin, Me().AvatarMoney->Coin);
    audit.Compare("shown crystals", Mine().Money->FxCrystal, Me().AvatarMoney->Crystal);
    audit.Compare("shown hearts", Mine().Money->FxHeart, Me().AvatarMoney->Heart);
    audit.Compare("shown level", Mine().FXLevel, Rules::MyLevel());
    audit.Compare("shown experience", Mine().Stat->FxExp, Me().AvatarLevel->Exp);
    audit.Compare("shown in the barn", Mine().Stuff->FxTotalCount, Me().Barn->TypeCount);
    audit.Compare("shown in the silo", Mine().Seed->FxTotalCount, Me().Silo->TypeCount);
    // Without this button there is no badge to judge, and the audit ends here. A comparison that
    // doesn't depend on the button therefore belongs above this line.
    if (!Spot("Main HUD Widget/FieldDeco").Object()) return;
    auto badge = Spot("Main HUD Widget/FieldDeco/New/Text").Object(); // null: nothing is left to build
    audit.Compare("shown as left to build", badge ? badge->Get<TextLabel>()->text : "0",
        ToNumberString(DataManager::Instance().PropInfo->GetAllNewCount()));
}

AUDIT(Screens) {
    // Objects without a WidgetBase are passed over. The object's name tells which screen a finding
    // is about.
    for (auto& object : WidgetManager::Instance().ToEnumerable())
        if (auto widget = object->Get<WidgetBase>()) audit.CheckUnlocked(object->name, widget->requests);
}

// R is the blueprint whose table is gone through. Because the ids come from the table and not from
// either side's belongings, an item that just one side has is compared as well, for example 3 held
// by the client against 0 owned according to the service.
template<class R>
static void CountEachRow(Audit& audit, const std::string& kind, Stock stock, const Fn<int(int32_t)>& held) {
    for (auto [id, row] : Table<R>())
        audit.Compare(kind + " " + std::to_string(id), held(id), Rules::OwnedCount(stock, id));
}

// Goods, tickets, furniture, artifacts and specialties have a count for each row of their tables.
// Clothes lie in bags, so both sides' bags are gathered as values instead.
AUDIT(Stores) {
    auto& me = Mine();
    CountEachRow<Blueprint::Stuff>(audit, "goods", Stock::Stuff, [&](int32_t id) { return me.GetStuffCount(id); });
    CountEachRow<Blueprint::Ticket>(
        audit, "ticket", Stock::Ticket, [&](int32_t id) { return me.Ticket->GetCount(id); });
    CountEachRow<Blueprint::Furniture>(
        audit, "furniture", Stock::Furniture, [&](int32_t id) { return me.Furniture->GetCount(id); });
    CountEachRow<Blueprint::Artifact>(
        audit, "artifact", Stock::Artifact, [&](int32_t id) { return me.Artifact->GetCount(id); });
    CountEachRow<Blueprint::Specialty>(
        audit, "specialty", Stock::Specialty, [&](int32_t id) { return me.Specialty->GetCount(id); });
    // A bag of the client may have no list at all. Entries with a count of zero are left out here
    // and below, so that a used-up entry which one side still keeps and the other has dropped
    // isn't taken for a difference.
    for (auto& bag : me.ClothBagList)
        for (auto& item : OrEmpty(bag->ItemList))
            if (item->ItemCount > 0) audit.AddClientValues("clothes", item->EquipmentRef, item->ItemCount);
    for (auto& bag : Me().ClothBagList)
        for (auto& item : bag->ItemList)
            if (item->ItemCount > 0) audit.AddServiceValues("clothes", item->EquipmentRef, item->ItemCount);
    // The service's TypeCount is the counterpart of the client's total, not of a number of
    // different goods.
    audit.Compare("goods in the barn", me.Stuff->TotalCount(), Me().Barn->TypeCount);
    audit.Compare("goods in the silo", me.Seed->TotalCount(), Me().Silo->TypeCount);
    audit.Compare("room in the barn", me.Stuff->Capacity(), Me().Barn->BarnCapacity);
    audit.Compare("room in the silo", me.Seed->Capacity(), Me().Silo->SiloCapacity);
    audit.CheckUnlocked("the barn", me.Stuff);
    audit.CheckUnlocked("the silo", me.Seed);
}

// Compares one kind of token that comes back with time: first the number, then the moment at which
// the next one is due.
static void CompareTokens(Audit& audit, RefillKind kind, const Rules::RefillingTokens& kept) {
    auto shown = Refill::Of(kind);
    // Brings the service's tokens up to the present before they are read. Otherwise those that
    // have come due since its last update would be missing from the count.
    kept.Refill();
    audit.Compare(Name(kind), shown.count, kept.count);
    // With a full stock no next token is awaited, so there is no time to compare. Otherwise the
    // times must agree to the tick: if the service last updated at 12:00 and the period is ten
    // minutes, the client has to say 12:10.
    if (!shown.IsFull())
        audit.Compare("the next " + Name(kind), shown.nextAt->ticks, (kept.updatedAt + kept.period).ticks);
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
    // The client reads its pond tokens through MyAvatarData and not through Refill, so
    // CompareTokens can't be used. Just the count is compared, not the time of the next token.
    auto pond = Rules::PondTokens();
    pond.Refill();
    audit.Compare("pond tokens", Mine().UpdatePondFishingToken()->TokenCount, pond.count);
}

// The pointer to member says which list of the record is meant, so that one function serves
// records whose lists have different names. A missing record and a missing list both count as
// empty, and so agree with an empty list on the other side.
template<class R>
// `held` and `kept` may be null.
static void CompareIds(Audit& audit, const std::string& what, Ref<R> held, Ref<R> kept, List<int32_t> R::* ids) {
    // The value is 1 on both sides, so what matters is whether an id is present.
    for (int32_t id : OrEmpty((*OrNew(held)).*ids)) audit.AddClientValues(what, id, 1);
    for (int32_t id : OrEmpty((*OrNew(kept)).*ids)) audit.AddServiceValues(what, id, 1);
}

AUDIT(Records) {
    using namespace Orvo;
    auto& me = Mine();
    CompareIds(audit, "clothes ever owned", me.ClothRecord, Me().ClothRecord, &ClothRecord::ClothList);
    CompareIds(
        audit, "furniture ever owned", me.FurnitureRecord, Me().FurnitureRecord, &FurnitureRecord::FurnitureList);
    CompareIds(audit, "artifacts ever owned", me.ArtifactRecord, Me().ArtifactRecord, &ArtifactRecord::ArtifactList);
    CompareIds(
        audit, "rewarded set of clothes", me.ClothCollection, Me().ClothCollection, &ClothCollection::RewardedList);
    CompareIds(audit, "rewarded set of furniture", me.FurnitureCollection, Me().FurnitureCollection,
        &FurnitureCollection::RewardedList);
    // The group identifies the achievement, and its progress and state are compared together. An
    // achievement known to one side alone has no counterpart among the other side's values.
    for (auto& known : me.Achievements)
        audit.AddClientValues("achievement", known->GroupRef, known->Value, known->State);
    for (auto& kept : Me().AchievementList)
        audit.AddServiceValues("achievement", kept->GroupRef, kept->Value, kept->State);
}

// The service may have more mail, because the client isn't notified of mail that another player has caused.
AUDIT(Mail) {
    // The search runs from the client's mail to the service's, by number. Mail that has expired is
    // skipped, so it doesn't matter which side still keeps it.
    auto& me = Mine();
    for (auto& mail : me.MailBox->Items)
        if (Rules::Now() < mail->ExpireAt)
            audit.Compare("mail " + std::to_string(mail->MailNo), true,
                bool(Rules::Find(Me().AvatarMail->MailList, &Orvo::Mail::MailNo, mail->MailNo)));
    for (auto& mail : me.SocialMailBox->Items)
        if (Rules::Now() < mail->ExpireAt)
            audit.Compare("friends' mail " + std::to_string(mail->SocialMailNo), true,
                bool(Rules::Find(
                    Me().AvatarSocialMail->SocialMailList, &Orvo::SocialMail::SocialMailNo, mail->SocialMailNo)));
    audit.CheckUnlocked("the mailbox", me.MailBox);
    audit.CheckUnlocked("the friends' mailbox", me.SocialMailBox);
    // Of the notices just the lock is checked; their contents aren't compared here.
    audit.CheckUnlocked("the notices' mailbox", me.NoticeMailBox);
}

AUDIT(Offers) {
    auto& known = *Mine().AvatarEventData;
    // Serves the lists of both sides, whose element types differ. Empty entries are skipped, and
    // an offer that ends at this very moment counts as over.
    auto running = [](const auto& offers, const Fn<void(int32_t, int64_t)>& add) {
        for (auto& offer : offers)
            if (offer && Rules::Now() < offer->ExpireAt) add(offer->SaleItemRef, offer->ExpireAt.ticks);
    };
    // The end is the value compared, so the same item offered until another time is a difference.
    auto client = [&](int32_t ref, int64_t end) { audit.AddClientValues("offer", ref, end); };
    auto service = [&](int32_t ref, int64_t end) { audit.AddServiceValues("offer", ref, end); };
    running(OrEmpty(known.AvatarChanceShopList), client);
    running(Me().AvatarChanceShopList, service);
    running(OrEmpty(known.AvatarFlashItemEventList), client);
    running(Me().AvatarFlashItemEventList, service);
    // The offer for a new level is a single pointer that may be null. In an array of one element
    // it passes through the same filter as the lists.
    running(std::array{known.AvatarLevelChanceShop}, client);
    running(std::array{Me().AvatarLevelChanceShop}, service);
    // This offer is made to everybody. The client attaches the player's own part to the sale,
    // where it may be missing, while the service has a list of such parts. Parts without a
    // purchase are left out on both sides, so having none equals having bought nothing.
    for (auto& sale : known.LimitedItemEventList)
        if (auto mine = sale->AvatarData; mine && mine->BuyCount > 0)
            audit.AddClientValues("bought of the offer to all", mine->SaleItemRef, mine->BuyCount);
    for (auto& mine : Me().AvatarLimitedItemEventList)
        if (mine->BuyCount > 0) audit.AddServiceValues("bought of the offer to all", mine->SaleItemRef, mine->BuyCount);
}

AUDIT(Profile) {
    auto& me = Mine();
    audit.Compare("name", me.Nickname.Get(), Me().Nickname);
    audit.Compare("last level whose reward is collected", me.RewardLevel, Me().AvatarLevel->RewardLevel);
    audit.Compare("grade of fame", me.FameRefID, Me().AvatarFame->FameRef); // its points may arrive later
    audit.Compare(
        "grade of the last fishing reward", me.FishingGrade->RewardGrade, Me().AvatarFishingGrade->RewardGrade);
    audit.Compare("size of the last fishing reward", me.FishingGrade->RewardSize, Me().AvatarFishingGrade->RewardSize);
    // There is at most one tutorial, so its id is a fixed 0 and the reference is part of the
    // value. Adding each side separately also covers a tutorial that just one side has. The
    // treasure box below is handled likewise.
    if (auto tutorial = me.Tutorial) audit.AddClientValues("tutorial", 0, tutorial->TutorialRef, tutorial->State);
    if (auto tutorial = Me().Tutorial) audit.AddServiceValues("tutorial", 0, tutorial->TutorialRef, tutorial->State);
    if (auto box = me.TreasureBox) audit.AddClientValues("treasure box", 0, box->TreasureBoxRef, box->State);
    if (auto box = Me().TreasureBox) audit.AddServiceValues("treasure box", 0, box->TreasureBoxRef, box->State);
    // The service's list decides which boosters are compared; the client is asked for the end of
    // each by its type.
    for (auto& booster : Me().MultiCollectList)
        audit.Compare("end of the booster for " + Name(booster->MultiCollectType),
            me.MultiCollects->Get(booster->MultiCollectType).ticks, booster->EndAt.ticks);
}
}
