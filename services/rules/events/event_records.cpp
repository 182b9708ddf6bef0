#include "services/rules/events/event_records.h"
#include "protocol/mail.h"
#include "protocol/money.h"

namespace Rules {
void detail::CopyFields(const Record& from, Record& to) {
    for (const Field& field : to.type().Fields()) {
        const Field* source = from.type().Find(field.name);
        if (!source || source->kind != field.kind || source->record != field.record) continue;
        FieldValue value = GetField(from, *source);
        if (!std::holds_alternative<std::monostate>(value)) SetField(to, field, value);
    }
}

bool CanUse(Ref<RewardItem> ticket) {
    return !ticket || Row<Blueprint::Ticket>(ticket->ItemRef)->LevLimit <= MyLevel();
}

static void AddItem(List<Ref<RewardItem>> items, const RewardItem& item) {
    auto same = Find(items, &RewardItem::ItemRef, item.ItemRef);
    if (!same) same = Add(items, Make<RewardItem>(item.ItemRef));
    same->Count += item.Count;
}

// Adds the money and the items in `rewards` to the mail. Each field of `rewards` can be a single item or a list.
static void AddRewards(Mail& gift, const Record& rewards) {
    for (auto* money : {"Coin", "Crystal", "Heart"})
        if (auto source = rewards.type().Find(money))
            SetField(
                gift, money, std::get<int64_t>(GetField(gift, money)) + std::get<int64_t>(GetField(rewards, *source)));
    for (auto [name, items] : {std::pair{"Equipment", gift.Equipment}, {"Stuff", gift.Stuff},
             {"Furniture", gift.Furniture}, {"Artifact", gift.Artifact}, {"Ticket", gift.Ticket},
             {"Specialty", gift.Specialty}, {"HeadImageFrame", gift.HeadImageFrame}}) {
        auto field = rewards.type().Find(name);
        if (!field || !field->record || field->record->ShortName() != "RewardItem") continue;
        for (auto& item : RecordsIn(rewards, *field)) AddItem(items, *As<RewardItem>(item));
    }
}

void MailUncollected(const std::vector<Ref<Record>>& earned, int64_t player) {
    auto gift = Make<Mail>();
    for (auto& rewards : earned) AddRewards(*gift, *rewards);
    if (!earned.empty()) MailUncollected(gift, player);
}

static int GoodsIn(const Mail& mail) {
    int count = 0;
    for (auto& goods : mail.Stuff) count += goods->Count;
    return count;
}

// Returns true if the player is connected, but learns of new mail only when their client next requests it.
static bool LearnsOfMailLater(int64_t player) {
    return CurrentTownOf(player) != 0 && !(player == MyId() && CanTell<MailChangeAdd>());
}

// Adds the rewards to the previous mail of this kind if it is still in the mailbox, so a player who collects nothing
// for weeks finds only one entry. Goods are mailed separately if the barn might not have room for all of them at once,
// or if the player's client would still show the old content of the mail, because the barn may have room only for that.
void MailUncollected(Ref<Mail> gift, int64_t player) {
    constexpr int leftBehind = 3; // the row in the Mail table
    constexpr int mostGoods = 50;
    auto owner = FindStored<AvatarBag>(player);
    if (!owner || IsSimulated(player) || player == NpcTownId) return;
    const bool takesGoods = !LearnsOfMailLater(player);
    auto waiting = FindFirst(owner->AvatarMail->MailList, [&](auto& mail) {
        bool hasRoom = gift->Stuff.empty() || (takesGoods && GoodsIn(mail) + GoodsIn(*gift) <= mostGoods);
        return mail.MailRef == leftBehind && Now() < mail.ExpireAt && hasRoom;
    });
    if (waiting) {
        AddRewards(*waiting, *gift);
        waiting->ExpireAt = Now() + Minutes(Row<Blueprint::Mail>(leftBehind)->Time);
        if (player != MyId() || !CanTell<MailChangeAdd>()) return;
        auto asItWas = Make<MailChangeRemove>();
        asItWas->RemovedMailNoList = {waiting->MailNo};
        Tell(asItWas);
        Tell(Make<MailChangeAdd>(waiting));
        return;
    }
    gift->MailRef = leftBehind;
    SendMail(player, Blueprint::MailType::Coupon, gift);
}
}
