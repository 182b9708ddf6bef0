// Analytics events for quests and tutorials.
#pragma once
#include "platform/eventlog/action_log.h"

namespace Analytics {
// ---- main and side quests, and tutorials
inline void OnMainQuestAccept(int32_t questRef, Ref<EventLogArgs> args) {
    // Main and side quests both log under QuestRef, as event quests do, so the Source is needed to
    // know which kind a reference belongs to.
    ActionLog(Source::MainQuestAccept).Tag(Key::QuestRef, questRef).OnEventLogArgs(args);
}
inline void OnMainQuestClose(int32_t questRef, Ref<EventLogArgs> args) {
    ActionLog(Source::MainQuestClose).Tag(Key::QuestRef, questRef).OnEventLogArgs(args);
}
// The facility, supply and talk events name the quest but not the facility or NPC; that detail, if
// wanted, has to come in args.
inline void OnMainQuestFacilityAction(int32_t questRef, Ref<EventLogArgs> args) {
    ActionLog(Source::MainQuestFacilityAction).Tag(Key::QuestRef, questRef).OnEventLogArgs(args);
}
inline void OnMainQuestFixedNpcOrderSupply(int32_t questRef, Ref<EventLogArgs> args) {
    ActionLog(Source::MainQuestFixedNpcOrderSupply).Tag(Key::QuestRef, questRef).OnEventLogArgs(args);
}
inline void OnMainQuestNpcTalk(int32_t questRef, Ref<EventLogArgs> args) {
    ActionLog(Source::MainQuestNpcTalk).Tag(Key::QuestRef, questRef).OnEventLogArgs(args);
}
// A skip has its own Source and does not log a close; a caller that also closes the quest must
// call OnMainQuestClose itself.
inline void OnMainQuestSkip(int32_t questRef, Ref<EventLogArgs> args) {
    ActionLog(Source::MainQuestSkip).Tag(Key::QuestRef, questRef).OnEventLogArgs(args);
}
inline void OnSideQuestAccept(int32_t questRef, Ref<EventLogArgs> args) {
    ActionLog(Source::SideQuestAccept).Tag(Key::QuestRef, questRef).OnEventLogArgs(args);
}
inline void OnSideQuestClose(int32_t questRef, Ref<EventLogArgs> args) {
    ActionLog(Source::SideQuestClose).Tag(Key::QuestRef, questRef).OnEventLogArgs(args);
}
// The state is accepted but not logged, so two saves of one tutorial in different states carry the
// same TutorialRef and can differ only by their args.
inline void OnTutorialSave(int32_t tutorialRef, Orvo::TutorialState /*state*/, Ref<EventLogArgs> args) {
    ActionLog(Source::TutorialSave).Record({{Key::TutorialRef, tutorialRef}}).OnEventLogArgs(args);
}

// ---- term quests
inline void OnTermQuestAccept(int32_t questRef, Ref<EventLogArgs> args) {
    // Term quests have their own key, TermQuestRef, so their references cannot be taken for those
    // of main or side quests.
    ActionLog(Source::TermQuestAccept).Tag(Key::TermQuestRef, questRef).OnEventLogArgs(args);
}
inline void OnTermQuestClose(int32_t questRef, Ref<EventLogArgs> args) {
    ActionLog(Source::TermQuestClose).Tag(Key::TermQuestRef, questRef).OnEventLogArgs(args);
}
inline void OnTermQuestExtend(int32_t questRef, Ref<EventLogArgs> args) {
    ActionLog(Source::TermQuestExtend).Tag(Key::TermQuestRef, questRef).OnEventLogArgs(args);
}
// Stage events tag the quest first and the stage second. Both parameters are int32_t, so swapping
// them still compiles: quest 12, stage 3 would be logged as quest 3, stage 12.
inline void OnTermQuestStageFacilityAction(int32_t questRef, int32_t stageNo, Ref<EventLogArgs> args) {
    ActionLog(Source::TermQuestStageFacilityAction)
        .Tag(Key::TermQuestRef, questRef)
        .Tag(Key::Stage, stageNo)
        .OnEventLogArgs(args);
}
inline void OnTermQuestStageFixedNpcOrderSupply(int32_t questRef, int32_t stageNo, Ref<EventLogArgs> args) {
    ActionLog(Source::TermQuestStageFixedNpcOrderSupply)
        .Tag(Key::TermQuestRef, questRef)
        .Tag(Key::Stage, stageNo)
        .OnEventLogArgs(args);
}
inline void OnTermQuestStageNpcTalk(int32_t questRef, int32_t stageNo, Ref<EventLogArgs> args) {
    ActionLog(Source::TermQuestStageNpcTalk)
        .Tag(Key::TermQuestRef, questRef)
        .Tag(Key::Stage, stageNo)
        .OnEventLogArgs(args);
}
inline void OnTermQuestStageRewardCollect(int32_t questRef, int32_t stageNo, Ref<EventLogArgs> args) {
    ActionLog(Source::TermQuestStageRewardCollect)
        .Tag(Key::TermQuestRef, questRef)
        .Tag(Key::Stage, stageNo)
        .OnEventLogArgs(args);
}
// Logs the skip of a single stage; no term quest event here covers skipping a whole quest as
// OnMainQuestSkip does.
inline void OnTermQuestStageSkip(int32_t questRef, int32_t stageNo, Ref<EventLogArgs> args) {
    ActionLog(Source::TermQuestStageSkip)
        .Tag(Key::TermQuestRef, questRef)
        .Tag(Key::Stage, stageNo)
        .OnEventLogArgs(args);
}
}
