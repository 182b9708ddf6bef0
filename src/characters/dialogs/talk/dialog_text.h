#pragma once
#include <string>
#include <vector>

// A text of the dialog window, taken apart into pages and what happens while they are typed.
//   \n                      a line break
//   [:B] [:b]  [:M] [:m]    bold, and a monologue, each with its end
//   [E:Smile]  [F:Joy]      the speaker's emotion, or only the face; with ; in place of : the player's
//   [A:InputName]           the player enters a name
//   [A:StandAbove]          the window goes to the upper edge, as the text is about what it would cover
// Any other bracket is text. Positions count bytes, across all pages.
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
        bool listener; // it is about the player
    };

    static DialogText Unescape(std::string_view written, int linesPerPage);

    std::vector<std::string> pages; // each line ends with a line feed
    std::vector<StyleMark> styles;
    std::vector<InlineTag> tags;
};
