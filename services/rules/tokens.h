// What comes back with time, one in each period, up to a limit.
//   Need(WaterBuckets().Take(), FarmResult::UnderflowWaterBucket);
#pragma once
#include "services/rules/rule.h"

namespace Rules {
// A view of two fields of Me(). It tells nothing: answers carry these counts in many ways.
struct Tokens {
    int16_t& count;
    DateTime& updatedAt; // the next one comes a period later
    int most;
    TimeSpan period;

    void Refill() const; // by the time that has passed
    bool Take() const;   // false: none is left
};
Tokens WaterBuckets();
Tokens LetterPapers();
Tokens FishFeed();
Tokens PondTokens();
Tokens HelpingHands();
Tokens TokensOf(Blueprint::TokenType type);

void UseToken(Blueprint::TokenType type); // takes one or refuses, and tells
}
