/*
 * Draws the widgets of each UI layer in turn and judges the labels among them by the rectangles of
 * their printed letters. What isn't a label is added to a painted ground, against which the
 * contrast of later labels is measured, so the widgets have to come in the order in which they are
 * painted. Labels are compared with earlier ones of the same layer to find overlaps. A label with
 * several faults gets several lines.
 */
#include "ui/text_faults.h"
#include "engine/object/parse.h"
#include "engine/render/screen.h"
#include "engine/ui/element.h"
#include "engine/ui/scroll_view.h"
#include "features/rewards/magnets/magnet.h"
#include "ui/painted_ground.h"
#include <algorithm>
#include <cmath>

namespace {
constexpr int SmallestLegibleSize = 13;
// A ratio as returned by Contrast: 1 for equal brightness, 21 for black on white.
constexpr float LeastContrast = 1.5f;

struct Letter : gfx::Rect { // in pixels
    Color color;
};

struct PrintedLabel {
    const TextLabel* label;
    std::vector<Letter> letters;
};

float AreaOf(gfx::Rect r) { return r.w * r.h; }

// Takes the first and third of every six vertices as opposite corners of a quad, in whichever
// direction they lie. The number of vertices must be a multiple of six, or the last step would
// read past the end.
std::vector<Letter> LettersOf(const gfx::Canvas& canvas) {
    std::vector<Letter> letters;
    constexpr size_t verticesOfAQuad = 6;
    for (size_t i = 0; i < canvas.vertices.size(); i += verticesOfAQuad) {
        auto &corner = canvas.vertices[i], &opposite = canvas.vertices[i + 2];
        gfx::Rect box{std::min(corner.x, opposite.x), std::min(corner.y, opposite.y), std::abs(opposite.x - corner.x),
            std::abs(opposite.y - corner.y)};
        if (corner.isLetter) letters.push_back({box, corner.color});
    }
    return letters;
}

// Returns the area that must contain the letters of the label. It has no limits in directions in which the label can be
// scrolled.
gfx::Rect RoomOf(const TextLabel& label, const UIWalk::Layer& layer) {
    gfx::Rect room = layer.options.clip.Intersection({0, 0, float(Screen->width), float(Screen->height)});
    for (Ptr<SceneObject> above = label.object; above; above = above->Parent()) {
        auto list = above->Get<ScrollView>();
        if (!list) continue;
        // A list that isn't purely vertical moves sideways, so it lifts the limits on x; the next
        // test does the same for y. A list that moves both ways lifts both.
        if (list->movement != ScrollView::Movement::Vertical)
            room = {gfx::Everywhere.x, room.y, gfx::Everywhere.w, room.h};
        if (list->movement != ScrollView::Movement::Horizontal)
            room = {room.x, gfx::Everywhere.y, room.w, gfx::Everywhere.h};
    }
    return room;
}

// Tolerates a loss of 5 % per letter: one of 10 x 20 pixels may lose 10 of its 200 square pixels.
bool IsCut(const PrintedLabel& printed, gfx::Rect room) {
    return std::ranges::any_of(
        printed.letters, [&](gfx::Rect l) { return AreaOf(l.Intersection(room)) < 0.95f * AreaOf(l); });
}

bool IsCountOfPrize(const TextLabel& label) { // prizes can fly in from outside the screen
    return label.object->name == "Label" && label.object->GetInParents<Magnet>();
}

// Boxes of neighbouring letters may overlap a little: letters of 200 and 60 square pixels collide
// when they share more than 30.
bool Overlap(const PrintedLabel& one, const PrintedLabel& other) {
    for (auto& a : one.letters)
        for (auto& b : other.letters)
            if (AreaOf(a.Intersection(b)) > 0.5f * std::min(AreaOf(a), AreaOf(b))) return true;
    return false;
}

float Brightness(Color color) { // as perceived by the eye
    auto light = [](float part) { return std::pow(part, 2.2f); };
    return 0.21f * light(color.r) + 0.72f * light(color.g) + 0.07f * light(color.b);
}

float Contrast(Color one, Color other) {
    constexpr float glare = 0.05f;
    // The braces make minmax return copies. Without them it would return references to two
    // temporaries that are gone after this line.
    auto [dark, bright] = std::minmax({Brightness(one), Brightness(other)});
    return (bright + glare) / (dark + glare);
}

bool LacksContrast(const PrintedLabel& printed, const PaintedGround& ground, gfx::Rect clip) {
    auto& label = *printed.label;
    const bool isOutlined = label.effect == gfx::TextEffect::Outline || label.effect == gfx::TextEffect::Outline8;
    return std::ranges::any_of(printed.letters, [&](const Letter& letter) {
        const Vec2 middle{letter.x + letter.w / 2, letter.y + letter.h / 2};
        if (!clip.Has(middle.x, middle.y)) return false;
        // An outline that stands out from the letter makes it legible on any ground, so the ground
        // isn't asked.
        if (isOutlined && Contrast(letter.color, label.effectColor) >= LeastContrast) return false;
        auto below = ground.At(middle);
        return below && Contrast(letter.color, *below) < LeastContrast;
    });
}

bool LacksValue(const std::string& text) { // players' own texts can contain other braces
    auto place = text.find("{$");
    // If the text ends right after the dollar sign, this index is that of the terminating zero,
    // which may be read and isn't a digit.
    return place != text.npos && std::isdigit(uint8_t(text[place + 2]));
}

std::string Described(const TextLabel& label) {
    return label.object->Parent()->name + "/" + label.object->name + " \"" + label.text + "\"";
}
}

std::vector<std::string> TextFaults() {
    std::vector<std::string> faults;
    UIWalk walk;
    PaintedGround ground;
    for (auto& layer : walk.layers) {
        std::vector<PrintedLabel> earlier;
        for (auto& widget : layer.widgets) {
            gfx::Canvas canvas = Drawn(widget, layer);
            auto* label = dynamic_cast<const TextLabel*>(widget.element);
            if (!label) ground.Add(std::move(canvas));
            if (!label || label->text.empty() || LowerCase(label->object->name) == "shadow") continue;
            PrintedLabel printed{label, LettersOf(canvas)};
            auto isSeen = [&](gfx::Rect letter) { return AreaOf(letter.Intersection(layer.options.clip)) > 0; };
            if (std::ranges::none_of(printed.letters, isSeen)) continue;
            if (LacksValue(label->text)) faults.push_back(Described(*label) + " lacks a value");
            if (!IsCountOfPrize(*label) && IsCut(printed, RoomOf(*label, layer)))
                faults.push_back(Described(*label) + " is cut");
            // A label designed at size 10 may stay at 10, but one of size 30 mustn't fall below
            // 13.
            if (label->CurrentLayout().style.size < std::min(SmallestLegibleSize, label->fontSize))
                faults.push_back(Described(*label) + " has shrunk too far");
            if (LacksContrast(printed, ground, layer.options.clip))
                faults.push_back(Described(*label) + " lacks contrast");
            for (auto& other : earlier)
                if (Overlap(printed, other))
                    faults.push_back(Described(*label) + " stands on " + Described(*other.label));
            // Added after the comparison, so that a label never meets itself and each pair is
            // reported once.
            earlier.push_back(std::move(printed));
        }
    }
    return faults;
}
