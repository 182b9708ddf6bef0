#pragma once
#include "platform/eventlog/event_log.h"
#include "state/changes/asset_args.h"

namespace Analytics {
using Key = EventKeys;
using Source = EventSources;
using MoneyChanges = List<Ref<Orvo::AvatarMoneyChangeBase>>;
using TicketChanges = List<Ref<Orvo::TicketChangeBase>>;

// The records of one action of the player, all under one new number: its own, if it has one, and then one for each thing
// that the answer has changed. Those name the action first and end with its tags. What is missing logs nothing.
//   ActionLog(Source::BoatAdd).Tag(Key::BoatRef, boatRef).OnAssetChanged(assets);
// Totals and quests are read from the player's model, so the answer is applied before it is logged.
class ActionLog {
public:
    explicit ActionLog(Source source, EventLog sourceData = {});
    ActionLog& Tag(Key key, EventValue value);
    ActionLog& Record(const EventPairs& pairs = {}, const std::vector<EventPairs>& sets = {}); // its own
    ActionLog& RecordOutcome(Source outcome, const EventPairs& pairs);                         // what it has completed
    ActionLog& RecordUntagged(Source change, const EventPairs& pairs); // a change of a quest or an order

    ActionLog& OnEventLogArgs(Ref<EventLogArgs> logArgs); // its assets, then the rest
    ActionLog& OnAssetChanged(Ref<AssetArgs> assetArgs);
    ActionLog& OnNonAssetChanged(Ref<NonAssetArgs> nassetArgs);
    ActionLog& OnNonAssetChanged(Ref<EventLogArgs> logArgs); // for actions so frequent that their items are left out

    ActionLog& OnMoneyChanged(MoneyChanges changes);
    ActionLog& OnBarnChanged(List<Ref<Orvo::BarnChangeBase>> changes);
    ActionLog& OnSiloChanged(List<Ref<Orvo::SiloChangeBase>> changes);
    ActionLog& OnTicketChanged(List<Ref<Orvo::TicketChangeBase>> changes);
    ActionLog& OnSkillChanged(List<Ref<Orvo::SkillChangeBase>> changes);
    ActionLog& OnGuildChanged(List<Ref<Orvo::GuildChangeBase>> changes);
    ActionLog& OnSocialMailChanged(List<Ref<Orvo::SocialMailChangeBase>> changes);

private:
    using Sets = std::vector<EventPairs>;
    void OnExpChanged(List<Ref<Orvo::AvatarLevelChangeBase>> changes);
    void OnEquipmentChanged(const AssetArgs& assets);
    void OnMailChanged(List<Ref<Orvo::MailChangeBase>> changes);
    void OnMailAdded(const Orvo::Mail& mail);
    void OnMailRemoved(Source change, List<int32_t> mailNos);
    void OnQuestsChanged(const NonAssetArgs& changes);
    void OnOrdersChanged(const NonAssetArgs& changes); // with the term quest and the attraction

    void RecordChange(Source change, const EventPairs& pairs, const Sets& sets = {});
    void RecordItems(Source change, const Sets& sets); // nothing without any

    const uint32_t seqID;
    const Source source;
    EventLog sourceData; // the tags
};
}
