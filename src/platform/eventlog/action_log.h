#pragma once
#include "platform/eventlog/event_log.h"
#include "state/changes/asset_args.h"

namespace Analytics {
using Key = EventKeys;
using Source = EventSources;
using MoneyChanges = List<Ref<Orvo::AvatarMoneyChangeBase>>;
using TicketChanges = List<Ref<Orvo::TicketChangeBase>>;

// Logs one action of the player: first a record of the action itself, if it has one, and then records of the changes in
// the response. They all share a new number. The records of changes begin with the action's name and end with its tags.
// Null arguments log nothing.
//   ActionLog(Source::BoatAdd).Tag(Key::BoatRef, boatRef).OnAssetChanged(assets);
// Totals and quests are read from the player's model, so apply the response to it before you log.
class ActionLog {
public:
    explicit ActionLog(Source source, EventLog sourceData = {});
    ActionLog& Tag(Key key, EventValue value);
    // Logs the record of the action itself.
    ActionLog& Record(const EventPairs& pairs = {}, const std::vector<EventPairs>& sets = {});
    ActionLog& RecordOutcome(Source outcome, const EventPairs& pairs);          // logs what the action completed
    ActionLog& RecordWithoutSourceData(Source change, const EventPairs& pairs); // logs a change to a quest or an order

    ActionLog& OnEventLogArgs(Ref<EventLogArgs> logArgs); // logs the changes to assets, then all others
    ActionLog& OnAssetChanged(Ref<AssetArgs> assetArgs);
    ActionLog& OnNonAssetChanged(Ref<NonAssetArgs> nassetArgs);
    ActionLog& OnNonAssetChanged(Ref<EventLogArgs> logArgs); // leaves out the assets; for very frequent actions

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
    void OnOrdersChanged(const NonAssetArgs& changes); // also logs the term quest and the attraction

    void RecordChange(Source change, const EventPairs& pairs, const Sets& sets = {});
    void RecordItems(Source change, const Sets& sets); // does nothing if there are no sets

    const uint32_t seqID;
    const Source source;
    EventLog sourceData; // the tags
};
}
