#pragma once
#include <string>

// An error that the service simulates when it responds to a request, to test how the client reacts.
//   Parse("late:5")             responds after 5 seconds
//   Parse("slow:5")             takes 5 seconds to send an HTTP response
//   Parse("never")              doesn't respond
//   Parse("garbage")            sends a response that can't be read
//   Parse("cut")                closes the connection before the whole response is sent
//   Parse("DuplicatedSession")  responds with this result, a code of ErrorAck or of the hub, or an HTTP status
//   Parse("popup:9")            the hub responds to "version" (8: forced update, 9: optional) or "login" with a popup
//   Parse("never*1")            only the first time
struct Fault {
    enum Kind { None, Late, Slow, Never, Garbage, Cut, Result, Popup };
    Kind kind = None;
    std::string result;
    double seconds = 0; // for "late" and "slow"
    int times = -1;     // -1: every time

    static Fault Parse(std::string text); // throws if a number is missing or invalid
    // Throws if there is no such request, or if it can't fail in this way.
    void CheckFitsRequest(const std::string& request) const;
};
