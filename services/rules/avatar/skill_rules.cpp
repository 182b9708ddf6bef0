// The four skills, which players improve in the laboratory.
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/factory.h"
#include "protocol/town.h"
#include "services/rules/avatar/skills.h"
#include "services/rules/player.h"
#include <cmath>

namespace Rules {
using Blueprint::SkillType;

static constexpr int perMille = 1000;

static Ref<AvatarSkill> MySkill(SkillType type) { // added if the player doesn't have it yet
    auto skill = Find(Me().SkillList, &AvatarSkill::SkillType, type);
    return skill ? skill : Add(Me().SkillList, Make<AvatarSkill>(type, /*level=*/1));
}

static Ref<Blueprint::Skill> RowOfSkill(SkillType type, int level) { // null: there is no such level
    return FindRow<Blueprint::Skill>([=](auto& row) { return row.SkillType == type && row.SkillLevel == level; });
}

// Reads the level through MySkill, so a skill that isn't in the list yet is added first and gives
// the row of level 1.
static Ref<Blueprint::Skill> RowOfMySkill(SkillType type) { return RowOfSkill(type, MySkill(type)->SkillLevel); }

// A laboratory that is still being built doesn't count.
static bool HasLaboratory() { return MyTown().Laboratory && MyTown().Laboratory->State == LaboratoryState::Normal; }

// Takes TimeBoostPml thousandths off the time and rounds to whole seconds. With a boost of 50, 100
// seconds become 100 * 950 / 1000 = 95.
TimeSpan TimeWithSkill(SkillType skill, TimeSpan time) {
    return Seconds(std::round(time.Seconds() * (perMille - RowOfMySkill(skill)->TimeBoostPml) / perMille));
}

void AddProductionExp(SkillType type, int stuffRef, int pieces) {
    auto row = RowOfMySkill(type);
    int plainExp = Row<Blueprint::Stuff>(stuffRef)->Exp;
    float factor = float(row->ExpBoostPml) / perMille + 1; // a float, so that the result equals what the client shows
    // Rounds up for one piece before multiplying. With a plain Exp of 3 and a boost of 100, a
    // piece gives ceil(3.3) = 4, so five pieces give 20 and not 17.
    AddExp(pieces * int(std::ceil(factor * float(plainExp))));

    auto skill = MySkill(type);
    // The skill gains the plain experience, without the boost, and stops at the Exp of its row. At
    // 95 of 100, a plain gain of 10 adds 5; a full skill gains nothing until it is upgraded.
    int64_t gain = std::min<int64_t>(pieces * plainExp, row->Exp - skill->SkillExp);
    if (gain > 0 && HasLaboratory()) Tell(Make<SkillChangeExp>(type, skill->SkillExp += gain, gain));
}

static void EnsureSkills() {
    for (auto type : {SkillType::Farm, SkillType::Factory, SkillType::Ranch, SkillType::Tree}) MySkill(type);
}

ON(NewPlayer) { EnsureSkills(); }
ON(Arrival) { EnsureSkills(); } // the town may have been saved before there were skills

ON(GrownPlayer) { // gives the factory skill enough experience for the next level
    MySkill(SkillType::Factory)->SkillExp = RowOfMySkill(SkillType::Factory)->Exp;
}

RULE(SkillLevelUpgrade) {
    Need(HasLaboratory(), SkillResult::NeedToBuildLaboratory);
    auto skill = MySkill(req.SkillType);
    auto row = Need(RowOfMySkill(req.SkillType), SkillResult::BadSkillType);
    auto next = Need(RowOfSkill(req.SkillType, skill->SkillLevel + 1), SkillResult::AlreadyMaxLevel);
    NeedLevel(next->SkillLevel);
    // The threshold and both costs come from the row of the present level, not from the next one.
    Need(skill->SkillExp >= row->Exp, SkillResult::UnderflowExp);
    Pay(Coin, row->CostCoin);
    Spend(row->CostTicket, Stock::Ticket);
    skill->SkillLevel = next->SkillLevel;
    skill->SkillExp = 0;
    Tell(Make<SkillChangeLevel>(req.SkillType, skill->SkillLevel, skill->SkillExp));
}

RULE(SkillTicketBuy) {
    auto offer = Need(RowWith(&Blueprint::SkillTicketExchange::StuffID, req.ItemRef), SkillResult::BadItemRef);
    // Spend negates its count, so a negative ItemCount would add goods instead of taking them.
    Need(req.ItemCount > 0, SkillResult::BadItemCount);
    Spend(req.ItemRef, req.ItemCount);
    Gain(Stock::Ticket, offer->Ticket->ItemRef, offer->Ticket->Count * req.ItemCount);
}
}
