/*
 * Sums and adjusts the deltas in a server response. Selectors such as Coins collect pointers to
 * the delta fields, and Sum, Split and SubtractShown work on those pointers whatever the kind of
 * change. The Get functions only read, but the Adjust functions write the reduced deltas back into
 * the response's objects. A Get call after an Adjust call therefore sees what is left, and
 * repeating an Adjust call subtracts the amount again. Fame is read directly from its changes.
 */
#include "state/changes/change_deltas.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/change_list.h"
#include <algorithm>
#include <vector>

namespace DataHelper {
// The pointers lead into the change objects, so they are valid only while the list keeps those
// objects alive.
template<class N> using Deltas = std::vector<N*>;

template<class Change, class Kind, class N>
static Deltas<N> Find(const List<Ref<Change>>& changes, Ref<Kind> Change::* kind, N Kind::* delta) {
    Deltas<N> deltas;
    for (auto& part : ChangesOfKind(changes, kind)) deltas.push_back(&((*part).*delta));
    return deltas;
}

static Deltas<int32_t> Coins(const MoneyChanges& changes) {
    return Find(changes, &Orvo::AvatarMoneyChangeBase::AvatarMoneyChangeCoin, &Orvo::AvatarMoneyChangeCoin::DeltaCoin);
}

static Deltas<int32_t> Crystals(const MoneyChanges& changes) {
    return Find(
        changes, &Orvo::AvatarMoneyChangeBase::AvatarMoneyChangeCrystal, &Orvo::AvatarMoneyChangeCrystal::DeltaCrystal);
}

static Deltas<int32_t> Hearts(const MoneyChanges& changes) {
    return Find(
        changes, &Orvo::AvatarMoneyChangeBase::AvatarMoneyChangeHeart, &Orvo::AvatarMoneyChangeHeart::DeltaHeart);
}

static Deltas<int32_t> Exps(const LevelChanges& changes) {
    Deltas<int32_t> deltas;
    if (changes)
        for (auto& c : changes) {
            // Both parts carry experience, and a change that has both contributes both deltas.
            if (c->AvatarLevelChangeExp) deltas.push_back(&c->AvatarLevelChangeExp->DeltaExp);
            if (c->AvatarLevelChangeLevel) deltas.push_back(&c->AvatarLevelChangeLevel->DeltaExp);
        }
    return deltas;
}

static Deltas<int64_t> SkillExps(const SkillChanges& changes) {
    return Find(changes, &Orvo::SkillChangeBase::SkillChangeExp, &Orvo::SkillChangeExp::DeltaExp);
}

// The detour through unsigned arithmetic is needed because overflow of a signed sum is undefined
// behaviour.
template<class N> static void Add(N& sum, N delta) { sum = N(uint64_t(sum) + uint64_t(delta)); } // wraps around

template<class N> static N Sum(const Deltas<N>& deltas) {
    N sum = 0;
    for (auto* d : deltas) Add(sum, *d);
    return sum;
}

static void Split(const Deltas<int32_t>& deltas, int32_t& deltaEarn, int32_t& deltaConsume) {
    deltaEarn = deltaConsume = 0;
    // Costs keep their sign: deltas of 5, -3 and 2 give 7 earned and -3 consumed.
    for (auto* d : deltas) Add(*d > 0 ? deltaEarn : deltaConsume, *d);
}

static int32_t Earned(const Deltas<int32_t>& deltas) {
    int32_t earned, consumed;
    Split(deltas, earned, consumed);
    return earned;
}

// Subtracts `reserved`, which the player has already been shown, from the deltas, and returns their new sum. A gain is
// only subtracted from gains, and a cost only from costs, starting with the first.
template<class N> static N SubtractShown(const Deltas<N>& deltas, N reserved) {
    for (auto* d : deltas) {
        // The part lies between 0 and `reserved`, so `reserved` shrinks towards 0 without changing
        // sign, and a delta of the opposite sign yields 0. With 6 reserved, deltas of 4 and 5
        // become 0 and 3.
        N part = reserved > 0 ? std::clamp<N>(*d, 0, reserved) : std::clamp<N>(*d, reserved, 0);
        *d -= part;
        reserved -= part;
    }
    // Any amount still reserved is dropped here. The sum is net, with costs included, unlike the
    // result of Earned.
    return Sum(deltas);
}

int32_t GetCoinDelta(MoneyChanges changes) { return Earned(Coins(changes)); }

int32_t GetCrystalDelta(MoneyChanges changes) { return Earned(Crystals(changes)); }

int32_t GetHeartDelta(MoneyChanges changes) { return Earned(Hearts(changes)); }

void GetCoinDelta(MoneyChanges changes, int32_t& deltaEarn, int32_t& deltaConsume) {
    Split(Coins(changes), deltaEarn, deltaConsume);
}

void GetCrystalDelta(MoneyChanges changes, int32_t& deltaEarn, int32_t& deltaConsume) {
    Split(Crystals(changes), deltaEarn, deltaConsume);
}

void GetHeartDelta(MoneyChanges changes, int32_t& deltaEarn, int32_t& deltaConsume) {
    Split(Hearts(changes), deltaEarn, deltaConsume);
}

// Unlike the single-result money functions, this includes negative deltas.
int32_t GetExpDelta(LevelChanges changes) { return Sum(Exps(changes)); }

// The values aren't added up: the last positive one in the list is returned, or 0 if there is
// none. Within one change, a positive DeltaFamePoint replaces NewFamePoint because it is checked
// second.
int32_t GetFameDelta(List<Ref<Orvo::FameChangeBase>> changes) {
    int32_t delta = 0;
    if (!changes) return delta;
    for (auto& c : changes) {
        if (c->FameChangeFame && c->FameChangeFame->NewFamePoint > 0) delta = c->FameChangeFame->NewFamePoint;
        if (c->FameChangePoint && c->FameChangePoint->DeltaFamePoint > 0) delta = c->FameChangePoint->DeltaFamePoint;
    }
    return delta;
}

int32_t AdjustCoin(MoneyChanges changes, int32_t reserved) { return SubtractShown(Coins(changes), reserved); }

int32_t AdjustCrystal(MoneyChanges changes, int32_t reserved) { return SubtractShown(Crystals(changes), reserved); }

int32_t AdjustHeart(MoneyChanges changes, int32_t reserved) { return SubtractShown(Hearts(changes), reserved); }

int32_t AdjustExp(LevelChanges changes, int32_t reserved) { return SubtractShown(Exps(changes), reserved); }

int64_t AdjustSkillExp(SkillChanges changes, int64_t reserved) { return SubtractShown(SkillExps(changes), reserved); }
}
