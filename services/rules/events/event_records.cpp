#include "services/rules/events/event_records.h"
#include "protocol/mail.h"

namespace Rules {
void detail::CopyFields(const Record& from, Record& to) {
    for (const Field& field : to.type().Fields()) {
        const Field* source = from.type().Find(field.name);
        if (!source || source->kind != field.kind || source->record != field.record) continue;
        FieldValue value = GetField(from, *source);
        if (!std::holds_alternative<std::monostate>(value)) SetField(to, field, value);
    }
}

// Days and steps have single rewards or lists of them; a mail has lists.
void SendRewards(const Record& rewards) {
    auto gift = RecordOf<Mail>(rewards);
    for (const Field& field : rewards.type().Fields()) {
        auto list = gift->type().Find(field.name);
        FieldValue value = GetField(rewards, field);
        auto single = std::get_if<Ref<Record>>(&value);
        if (list && list->kind == Kind::List && single && *single)
            std::get<AnyList>(GetField(*gift, *list)).Add(*single);
    }
    gift->Title.clear();
    SendMail(MyId(), Blueprint::MailType::Coupon, gift);
}
}
