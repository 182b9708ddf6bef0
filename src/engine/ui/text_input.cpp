/*
 * Edits a text of whole characters with strokes, touches and assignments to value, and shows it
 * through a label. Strokes and assignments go through Insert or Erase to ApplyEdit, which copies
 * the text to value, refreshes the label and calls onChange if the value has changed. Touches and
 * arrow keys only move cursor_ and mark_. Both index text_, whereas the label of a single-line
 * field holds just the part from first_ on, so CursorPlace and CursorAt convert between the two.
 * The router owns the focus and reports its changes through OnSelect.
 */
#include "engine/ui/text_input.h"
#include "engine/object/component_type.h"
#include "engine/object/text_marks.h"
#include "engine/render/flat/fonts.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include <cmath>
#include <tuple>
#include <unicode/uchar.h>

COMPONENT(TextInput, Element,
    (value, defaultText, defaultColor, label, characterLimit, validation, returnKey, kind, selectsAllOnFocus, onChange,
        onSubmit),
    (OnSelect, OnPress, OnDrag))

void TextInput::Awake() {
    object->GetOrAdd<TouchBox>()->keepsDrags = true;
    if (!size.x)
        if (auto widget = Get<Element>()) size = widget->size;
    // Show measures the text against this width, because a label with Fit::Free has no limit of
    // its own. A later change of the label's size has no effect on it.
    room_ = label->size.x;
    label->plain = true;
    if (OneLine()) label->fit = TextLabel::Fit::Free; // Show cuts the text to the part that fits
    // Passes the initial value through the same filter as typed text. onChange is called only if
    // the filter has altered it.
    Set(value);
}

void TextInput::OnDisable() { // gives up the focus and closes the keyboard
    if (!HasFocus()) return;
    RemoveFocus();
    Input->textWanted = false;
}

// ---- focus
bool TextInput::HasFocus() const { return UITouches && UITouches->Selected() == object; }

// If the field isn't selected yet, the router answers with OnSelect(true), which asks for the
// keyboard and sets the selection.
void TextInput::Focus() { UITouches->Select(object); }

// The check keeps this from taking the focus away from another object.
void TextInput::RemoveFocus() {
    if (HasFocus()) UITouches->Select(nullptr);
}

bool TextInput::AnyHasFocus() {
    auto selected = UITouches ? UITouches->Selected() : nullptr;
    return selected && selected->Get<TextInput>();
}

// Runs for both gain and loss of the focus. The router has already changed its selection by then,
// so HasFocus() gives the new state in Show. With "abc" and selectsAllOnFocus, a gain sets the
// cursor to 3 and the mark to 0; a loss sets both to 3, which selects nothing.
void TextInput::OnSelect(bool on) {
    Input->textWanted = on;
    Input->composed.clear();
    movedAt_ = Time::unscaled;
    cursor_ = text_.size();
    mark_ = on && selectsAllOnFocus ? 0 : cursor_;
    Show();
}

void TextInput::OnPress(bool down) {
    if (!down) return;
    // Must be read before Focus(), which makes it true.
    bool had = HasFocus();
    Focus();
    // The press that brings the focus leaves the whole text selected. Only a further press places
    // the cursor.
    if (had || !selectsAllOnFocus) MoveCursor(CursorAt(UITouches->current->position), false);
}

void TextInput::OnDrag(Vec2) {
    const size_t to = CursorAt(UITouches->current->position);
    if (mark_ == 0 && cursor_ == text_.size()) { // the press may have selected the whole text
        const size_t from = CursorAt(UITouches->current->start);
        if (from == to) return; // only a tap that has slipped
        // Replaces the selection of the whole text by one that begins where the finger went down.
        mark_ = from;
    }
    MoveCursor(to, true);
}

// ---- text
// Returns false for characters that no font has, and for invisible ones, such as those that join several emoji into
// one. Those would remain in the text when the emoji are rejected.
static bool IsVisibleCharacter(char32_t c) {
    return c == EscapedBracket ||
           (gfx::UIFonts->Has(c) && !u_hasBinaryProperty(UChar32(c), UCHAR_DEFAULT_IGNORABLE_CODE_POINT));
}

// Judges a character against the current text and cursor, so Insert asks anew for each one. With
// Validation::Float, inserting "1.2.3" into an empty field gives "1.23", because the second point
// finds the first.
bool TextInput::Accepts(char32_t c) const {
    // A line break passes before the validation is looked at, so a field for numbers with several
    // lines accepts it too.
    if (c < ' ') return c == '\n' && !OneLine();
    if (!IsVisibleCharacter(c)) return false;
    switch (validation) {
    case Validation::Integer: return (c >= '0' && c <= '9') || (c == '-' && cursor_ == 0);
    case Validation::Float:
        return (c >= '0' && c <= '9') || (c == '-' && cursor_ == 0) || (c == '.' && text_.find(U'.') == text_.npos);
    // The comparison comes first because isalnum is defined only for small values.
    case Validation::Alphanumeric: return c < 128 && std::isalnum(int(c));
    default: return true;
    }
}

void TextInput::Insert(std::u32string_view more) {
    // Taken before the selection is erased, so that the last line can restore it.
    const auto before = std::tuple(text_, cursor_, mark_);
    if (cursor_ != mark_) Erase(0);
    const size_t start = cursor_;
    for (char32_t c : more) {
        // Rejected characters are skipped one by one, and the rest is still tried. With a limit of
        // 5 and 4 units in use, an emoji of 2 units is left out, but a letter after it still fits.
        if (!Accepts(c) || (characterLimit > 0 && gfx::Utf16Length(text_) + gfx::Utf16Length({&c, 1}) > characterLimit))
            continue;
        text_.insert(cursor_++, 1, c);
        mark_ = cursor_;
    }
    if (cursor_ == start) std::tie(text_, cursor_, mark_) = before; // keeps the selected text if nothing replaces it
}

void TextInput::Erase(int step) {
    if (cursor_ == mark_) {
        if (step < 0 ? !cursor_ : cursor_ == text_.size()) return;
        // For -1 the conversion wraps around, and so does the sum: a cursor at 3 gives a mark at
        // 2. The check above excludes a cursor at 0.
        mark_ = cursor_ + size_t(step);
    }
    size_t from = std::min(cursor_, mark_);
    text_.erase(from, std::max(cursor_, mark_) - from);
    cursor_ = mark_ = from;
}

// Takes a copy of the text, since AfterUpdate passes value itself and ApplyEdit writes to it.
void TextInput::Set(std::string text) {
    std::u32string wanted = gfx::Characters(text);
    text_.clear();
    // Insert needs a cursor within the emptied text, and a leading minus is accepted only at 0.
    cursor_ = mark_ = 0;
    Insert(wanted);
    ApplyEdit();
}

void TextInput::ApplyEdit() {
    shown_ = gfx::Utf8(text_);
    movedAt_ = Time::unscaled;
    Show();
    // The new value is stored before the handler runs. An edit that leaves the text as it was
    // calls nothing.
    if (std::exchange(value, shown_) != shown_) Call(onChange);
}

// ---- keys
void TextInput::MoveCursor(size_t to, bool selects) {
    // Callers may pass a position past the end, as Key::Right does with the cursor at the end.
    cursor_ = std::min(to, text_.size());
    if (!selects) mark_ = cursor_;
    movedAt_ = Time::unscaled;
    Show();
}

// CursorPlace gives the top of a line, and y points up. So half a line above it is the middle of
// the previous line, and one and a half below it is the middle of the next. A single-line field
// jumps to its start or end instead.
size_t TextInput::Line(int step) const {
    if (OneLine()) return step < 0 ? 0 : text_.size();
    Vec2 at = CursorPlace(cursor_);
    return label->CharacterAt({at.x, at.y - (float(step) + 0.5f) * label->CurrentLayout().LineHeight()});
}

void TextInput::Read(const Stroke& s) {
    auto selected = [&] {
        size_t from = std::min(cursor_, mark_);
        return gfx::Utf8(text_.substr(from, std::max(cursor_, mark_) - from));
    };
    if (!s.text.empty()) {
        Insert(gfx::Characters(s.text));
        return ApplyEdit();
    }
    switch (s.key) {
    case Key::Backspace: Erase(-1); return ApplyEdit();
    case Key::Delete: Erase(1); return ApplyEdit();
    // Without the check, 0 - 1 would wrap to a huge number, which MoveCursor would turn into the
    // end of the text.
    case Key::Left: return MoveCursor(cursor_ ? cursor_ - 1 : 0, s.shift);
    case Key::Right: return MoveCursor(cursor_ + 1, s.shift);
    case Key::Up: return MoveCursor(Line(-1), s.shift);
    case Key::Down: return MoveCursor(Line(1), s.shift);
    case Key::Home: return MoveCursor(0, s.shift);
    case Key::End: return MoveCursor(text_.size(), s.shift);
    case Key::SelectAll: mark_ = 0; return MoveCursor(text_.size(), true);
    case Key::Copy: Input->clipboard = selected(); return;
    case Key::Cut:
        Input->clipboard = selected();
        if (cursor_ != mark_) Erase(0);
        return ApplyEdit();
    case Key::Enter:
        // Holding the key down submits only once.
        if (OneLine()) return s.isRepeat ? void() : Call(onSubmit);
        Insert(U"\n");
        return ApplyEdit();
    case Key::Back: return RemoveFocus();
    default: return;
    }
}

void TextInput::AfterUpdate() {
    // Set finds value already assigned, so onChange stays silent unless the filter changes it:
    // with a limit of 3, "abcd" becomes "abc" and is reported. This comes before the strokes, so
    // that they edit the new text.
    if (value != shown_) Set(value);
    if (showsDefault_ && label && label->text != defaultText) Show();
    if (!HasFocus()) return;
    auto root = object->GetInParents<UIRoot>();
    if (!root || !root->takesKeys || !TouchRouter::IsInteractable(object)) return;
    // Works on a copy, because handlers called by Read may affect the list. The focus is checked
    // for each stroke, since an earlier one may have given it up.
    for (auto& s : std::vector(Input->Strokes()))
        if (HasFocus()) Read(s);
    if (Input->composed != composed_) Show();
    Vec2 at = CursorPlace(cursor_);
    Input->textAt = root->ToScreen(label->object->ToWorld({at.x, at.y, 0}));
}

// ---- display
void TextInput::Show() {
    composed_ = HasFocus() ? Input->composed : "";
    // One dot for each character keeps the indices the same as in text_.
    std::u32string seen = kind == Kind::Password ? std::u32string(text_.size(), U'•') : text_;
    // Text still being composed appears only here; text_ doesn't contain it.
    seen.insert(cursor_, gfx::Characters(composed_));
    bool empty = seen.empty() && !HasFocus();
    // Uses the label itself for measuring and so overwrites its text. The final text must be set
    // after the last call.
    auto width = [&](size_t from, size_t to) {
        label->text = gfx::Utf8(std::u32string_view(seen).substr(from, to - from));
        return label->TextSize().x;
    };
    if (!OneLine())
        first_ = 0;
    else {
        size_t cursor = cursor_ + gfx::Characters(composed_).size();
        // Moves the window left to the cursor, then right until the cursor fits, then left again
        // while the whole rest fits, which fills the room freed by erasing. With room for 5 equal
        // characters and the cursor at the end of "abcdefgh", first_ goes from 0 to 3 and "defgh"
        // is seen.
        first_ = std::min(first_, cursor_);
        while (first_ < cursor && width(first_, cursor) > room_) ++first_;
        while (first_ > 0 && width(first_ - 1, seen.size()) <= room_) --first_;
        size_t end = seen.size();
        while (end > cursor && width(first_, end) > room_) --end;
        seen = seen.substr(first_, end - first_);
    }
    label->text = empty ? defaultText : gfx::Utf8(seen);
    // While the default text is shown, defaultColor holds the label's normal colour. Swapping
    // without a change of state would mix up the two.
    if (empty != showsDefault_) std::swap(label->color, defaultColor);
    showsDefault_ = empty;
}

Vec2 TextInput::CursorPlace(size_t at) const { return label->CharacterPlace(at > first_ ? at - first_ : 0); }

size_t TextInput::CursorAt(Vec2 pixel) const {
    auto root = object->GetInParents<UIRoot>();
    Vec3 at = label->object->ToLocal(root->ToWorld(pixel));
    // The default text isn't part of text_, so a touch on it must not count its characters.
    return first_ + (showsDefault_ ? 0 : label->CharacterAt({at.x, at.y}));
}

void TextInput::Draw(gfx::Canvas& canvas, gfx::Rect, Color tint) const {
    if (!HasFocus()) return;
    auto& white = gfx::Sprites->Get("White");
    Vec3 shift = label->object->position;
    // An empty label has no lines to measure, so the height is estimated: 26 for a font size of
    // 20.
    float line =
        label->CurrentLayout().lines.empty() ? float(label->fontSize) * 1.3f : label->CurrentLayout().LineHeight();
    auto mark = [&](Vec2 from, float width, Color color) {
        canvas.Draw(white, {from.x + shift.x, from.y + shift.y - line, width, line}, color);
    };
    Color blue{0.35f, 0.62f, 0.95f, 0.45f * tint.a};
    for (size_t i = std::min(cursor_, mark_), end = std::max(cursor_, mark_); i < end; ++i) { // marks each character
        Vec2 from = CursorPlace(i), to = CursorPlace(i + 1);
        // Skips characters to the left of the window, and the last one of a line, whose end is
        // already the start of the next line.
        if (i >= first_ && to.y == from.y) mark(from, to.x - from.x, blue);
    }
    // The cursor is seen for 0.55 of every second, counted from the last move or edit. So it is
    // visible while the player types: 1.3 seconds later it is drawn, 1.7 seconds later it isn't.
    if (std::fmod(Time::unscaled - movedAt_, 1) < 0.55)
        mark(CursorPlace(cursor_ + gfx::Characters(composed_).size()), 2, label->color);
}
