#pragma once
#include <string>

// What the service does wrong with a request, so that the client's answer to it can be seen.
//   Parse("late:5")           answers after 5 seconds
//   Parse("slow:5")           the answer of the web trickles for 5 seconds
//   Parse("never")            Parse("garbage")       Parse("cut"): the connection ends in the middle of the answer
//   Parse("DuplicatedSession") answers so: a result's name, a number of ErrorAck, of the hub ("5103") or of HTTP ("404")
//   Parse("popup:9")          the hub has a message of this type, for "version" (8 must update, 9 may) or "login"
//   Parse("never*1")          the first time only
struct Fault {
    enum Kind { None, Late, Slow, Never, Garbage, Cut, Result, Popup };
    Kind kind = None;
    std::string result;
    double seconds = 0; // until the answer, also until a refusal
    int times = -1;     // for ever

    static Fault Parse(std::string text); // throws when a number is none
    // Throws when there is no such request, or it can't fail in this way.
    void CheckFor(const std::string& request) const;
};
