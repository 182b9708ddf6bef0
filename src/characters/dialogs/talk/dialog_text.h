#pragma once
#include <string>
#include <vector>

// The text for the dialog window: its pages, and the styles and tags that take effect while they are typed.
//   \n                      a line break
//   [:B] [:b]  [:M] [:m]    start and end of bold text, and of a monologue
//   [E:Smile]  [F:Joy]      the speaker's emotion, or only the facial expression; for the player, use ; instead of :
//   [A:InputName]           the player enters a name
//   [A:StandAbove]          the window moves to the upper edge, because the text is about something that it covers
// Any other [:...] is ignored, and any other bracket is text. Positions are counted in bytes, across all pages.
struct DialogText {
    enum class Style { Normal, Bold, Monolog, ClearMonolog };
    struct StyleMark {
        size_t pos;
        Style style;
    };
    enum class TagKind { Emotion, FacialExpr, Action };
    struct InlineTag {
        size_t pos;
        TagKind kind;
        std::string name;
        bool listener; // true: applies to the player, not to the speaker
    };

    static DialogText Parse(std::string_view written, int linesPerPage);

    std::vector<std::string> pages; // each line ends with a line feed
    std::vector<StyleMark> styles;
    std::vector<InlineTag> tags;
};
