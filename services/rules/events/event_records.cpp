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

// Days and steps have single items or lists of them; a mail has lists.
static void AddRewards(Mail& gift, const Record& rewards) {
    for (auto* money : {"Coin", "Crystal", "Heart"})
        if (auto source = rewards.type().Find(money))
            SetField(
                gift, money, std::get<int64_t>(GetField(gift, money)) + std::get<int64_t>(GetField(rewards, *source)));
    for (const Field& field : rewards.type().Fields()) {
        auto list = gift.type().Find(field.name);
        if (!list || !field.record || field.record->ShortName() != "RewardItem") continue;
        auto items = std::get<AnyList>(GetField(gift, *list));
        FieldValue value = GetField(rewards, field);
        if (auto several = std::get_if<AnyList>(&value))
            for (size_t i = 0; i < several->size(); ++i) items.Add((*several)[i]);
        else if (std::holds_alternative<Ref<Record>>(value))
            items.Add(value);
    }
}

void SendLeftBehind(const std::vector<Ref<Record>>& earned) {
    auto gift = Make<Mail>();
    for (auto& rewards : earned) AddRewards(*gift, *rewards);
    if (!earned.empty()) SendLeftBehind(gift);
}

void SendLeftBehind(Ref<Mail> gift) {
    constexpr int leftBehind = 3; // the row that says so
    SendMail(MyId(), Blueprint::MailType::Coupon, gift);
    gift->MailRef = leftBehind;
}
}
