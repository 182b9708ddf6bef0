#pragma once
#include "engine/object/fn.h"
#include "protocol/record.h"
#include <string>
#include <vector>

// A template as a player meets it. A sample fills the models that it needs, from the starter tables, and then opens its
// screen as the game would. Every screen has one, in the file SUBJECT_samples.cpp of its folder:
//   SAMPLE("MailBox Widget") { FillMailBoxes(); WidgetManager::Instance().Show<MailBoxWidget>(); }
//   SAMPLE("MailBox Widget: empty") { WidgetManager::Instance().Show<MailBoxWidget>(); }
// `./run --template "MailBox Widget: empty"` shows it. The tests run each sample in both languages, check its texts,
// and press all that can be pressed: so give a sample to each state with other buttons or texts.
// A sample finds a new player without belongings or a town (app/sample_game.h), and may be run many times in one game.
class Sample {
public:
    Sample(std::string name, void (*show)());
    static const std::vector<const Sample*>& All();
    static const Sample* Find(const std::string& name); // null when there is none

    const std::string& Name() const { return name; }
    std::string TemplateName() const { return name.substr(0, name.find(':')); }
    void Show() const { show(); }

    // Requests get an empty answer of their own type, which reads as a success. A screen that needs more says what:
    //   Sample::Answer<Orvo::MailReadReq>([](auto& request) { auto ack = New<Orvo::MailReadAck>(); ...; return ack; });
    template<class Request, class F> static void Answer(F answer) {
        SetAnswer(New<Request>()->type(),
            [answer](const Record& request) -> Ref<Record> { return answer(static_cast<const Request&>(request)); });
    }
    static Ref<Record> AnswerOf(const Record& message); // null for what expects no answer

private:
    static void SetAnswer(const RecordType& request, Fn<Ref<Record>(const Record&)> answer);
    std::string name;
    void (*show)();
};

#define SAMPLE(name) SAMPLE_NUMBERED(name, __COUNTER__)
#define SAMPLE_NUMBERED(name, number) SAMPLE_DEFINED(name, number)
#define SAMPLE_DEFINED(name, number)                                                                                   \
    static void ShowSample##number();                                                                                  \
    static const Sample sample##number(name, ShowSample##number);                                                      \
    static void ShowSample##number()
