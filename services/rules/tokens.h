// Tokens that refill over time, one in each period, up to a limit.
//   Need(WaterBuckets().Take(), FarmResult::UnderflowWaterBucket);
#pragma once
#include "services/rules/rule.h"

namespace Rules {
// The tokens are stored in two fields. Changes aren't reported here, because each response does that in its own way.
struct RefillingTokens {
    int16_t& count;
    DateTime& updatedAt; // the next token is added one period later
    int limit;
    TimeSpan period;

    void Refill() const; // adds the tokens for the time that has passed
    bool Take() const;   // takes a token; false: none is left
};
RefillingTokens WaterBuckets();
RefillingTokens LetterPapers();
RefillingTokens FishFeed();
RefillingTokens PondTokens();
RefillingTokens HelpingHands();
RefillingTokens TokensOf(Blueprint::TokenType type, AvatarBag& player = Me());

void UseToken(Blueprint::TokenType type); // takes a token and reports the change; refuses if none is left
}
