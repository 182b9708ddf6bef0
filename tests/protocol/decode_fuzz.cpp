#include "fuzz.h"
#include "protocol/record.h"

#ifdef FUZZER
#include "engine/object/per_game.h"
void detail::AtGameEnd(void (*)(void*), void*) {} // there are only records, and no game that could end
detail::Constructing::Constructing(bool& underWay, const std::type_info&) : underWay(underWay) {}
#endif

// The first two bytes choose the type of record. The others are decoded as such a record.
FUZZ_TARGET(DecodeAnything) {
    if (input.size() < 2) return;
    auto types = AllRecords();
    auto& type = *types[(uint8_t(input[0]) | uint8_t(input[1]) << 8) % types.size()];
    input.remove_prefix(2);
    auto record = type.New(), again = type.New();
    if (!Decode(input, *record)) return;
    std::string written = Encode(*record);
    std::string_view rest = written;
    if (!Decode(rest, *again) || !rest.empty() || Encode(*again) != written)
        throw std::logic_error("read once, but not again: " + std::string(type.name));
    Text(*record);
}
