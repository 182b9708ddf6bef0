/*
 * Turns the text of templates into trees of TemplateNode, expanding pieces and included templates
 * while it reads. LoadTemplate finds a file and passes its text to ParseTemplate; Read then goes
 * through the lines, stores the bodies of pieces unread and hands object lines to a Reader. Where
 * a line uses a piece, a nested Reader reads the body into the same node with the parameters'
 * values filled in; if no piece has the name, a copy of another template's root is merged in.
 * LoadTemplate keeps finished templates in `loaded`, next to the common pieces.
 */
#include "engine/object/template.h"
#include "engine/assets/assets.h"
#include "engine/object/layers.h"
#include "engine/object/loader.h"
#include "engine/object/per_game.h"
#include "engine/object/provide_template.h"
#include <algorithm>
#include <stdexcept>
#include <unordered_map>
#include <unordered_set>

struct Piece {
    struct Param {
        std::string name, value;
        bool needed;
    };

    struct Line {
        int number;
        std::string text;
    };

    std::string file;
    int line;
    std::vector<Param> params;
    std::vector<Line> body;
};

// The template's own pieces are searched first, so one of them can hide a common piece of the same
// name.
struct Pieces final : Obj {
    std::unordered_map<std::string, Piece> own;
    Ref<Pieces> common;

    const Piece* Find(const std::string& name) const {
        auto it = own.find(name);
        return it != own.end() ? &it->second : common ? common->Find(name) : nullptr;
    }
};

namespace {
struct Sum { // computes expressions such as w/2-40 with the values of the parameters
    std::string_view rest;
    Fn<std::string(std::string_view)> value;

    [[noreturn]] void Bad() const { throw std::runtime_error("cannot compute '" + std::string(rest) + "'"); }

    bool Take(char c) {
        if (!rest.starts_with(c)) return false;
        rest.remove_prefix(1);
        return true;
    }

    // Reads a number, a parameter or a whole group in brackets, and removes it from `rest`. A word
    // that begins with a letter is looked up through `value`; any other must parse as a number.
    float Item() {
        if (Take('-')) return -Item();
        if (bool round = Take('('); round || Take('[')) {
            float v = All();
            if (!Take(round ? ')' : ']')) Bad();
            return v;
        }
        size_t n = 0;
        while (n < rest.size() && (std::isalnum(uint8_t(rest[n])) || rest[n] == '.')) ++n;
        if (!n) Bad();
        auto word = rest.substr(0, n);
        float v;
        if (!Parse(std::isalpha(uint8_t(word[0])) ? value(word) : std::string(word), v)) Bad();
        rest.remove_prefix(n);
        return v;
    }

    float Product() {
        for (float v = Item();;)
            if (Take('*'))
                v *= Item();
            else if (Take('/'))
                v /= Item();
            else
                return v;
    }

    // Products are completed before they are added, which gives * and / precedence, and both loops
    // work from left to right. With w=200, w/2-40 becomes 100, then 60.
    float All() {
        for (float v = Product();;)
            if (Take('+'))
                v += Product();
            else if (Take('-'))
                v -= Product();
            else
                return v;
    }
};

// Marks an included object and everything below it, so that later lines can add to them. Also stores the template that
// their components and fields come from, unless it is already known.
void MarkAsIncluded(TemplateNode& node, const TemplateNode::Origin& origin) {
    node.fromPiece = true;
    for (auto& comp : node.comps) {
        comp.fromPiece = true;
        // If A includes B and B includes C, what C contributed keeps pointing to C.
        if (!comp.origin.from) comp.origin = origin;
        for (auto& field : comp.fields)
            if (!field.origin.from) field.origin = origin;
    }
    for (auto& child : node.children) MarkAsIncluded(child, {origin.from, origin.depth + 1});
}

// Includes a template's root in an object, whose own transform, layer and tag take precedence over the root's.
void Include(Ref<Template> other, TemplateNode& into) {
    // A value equal to the default counts as not given, so even a written scale=1 gives way to the
    // root's scale.
    const TemplateNode unsaid;
    // Must be a copy: the template may be cached, and the marks and moves below would change it
    // for its other users.
    TemplateNode root = other->root;
    MarkAsIncluded(root, {other, 0});
    if (into.position == unsaid.position) into.position = root.position;
    if (into.scale == unsaid.scale) into.scale = root.scale;
    if (into.rotation == unsaid.rotation) into.rotation = root.rotation;
    if (into.layer == unsaid.layer) into.layer = root.layer;
    if (into.tag == unsaid.tag) into.tag = root.tag;
    into.active = into.active && root.active;
    std::ranges::move(root.comps, std::back_inserter(into.comps));
    std::ranges::move(root.children, std::back_inserter(into.children));
}

struct Reader {
    std::string file;
    int line;
    Ref<Pieces> pieces;
    const Piece* inside = nullptr; // the piece being used, with its parameters' values
    std::vector<std::string> values = {};
    int usedAt = 0;                                        // the line that uses the piece, for errors in components
    std::vector<std::pair<long, TemplateNode*>> open = {}; // indentation and object, from the root down
    std::string token = {};
    int depth = 0;

    [[noreturn]] void Fail(const std::string& m) const {
        throw std::runtime_error(file + ":" + std::to_string(line) + ": " + m);
    }

    bool Next(std::string_view& l) { // reads a word into `token`; parts in quotation marks can contain blanks
        token.clear();
        size_t i = l.find_first_not_of(" \r");
        if (i == l.npos) {
            l = {};
            return false;
        }
        for (bool quoted = false; i < l.size() && (quoted || l[i] != ' '); ++i)
            if (l[i] == '"')
                quoted = !quoted;
            else if (l[i] != '\r')
                token += l[i];
        l.remove_prefix(i);
        // Values are filled in after the split, so one with blanks stays in a single word. The
        // search goes on behind each inserted value, so a $ inside a value isn't replaced again.
        if (inside)
            for (size_t at = 0; (at = token.find('$', at)) != token.npos;) at = Fill(at);
        return true;
    }

    size_t Fill(size_t at) { // replaces a parameter or expression: $size, ${size}Wide, $(w/2-40), $[w/2]
        size_t end = at + 1;
        std::string v;
        if (token[end] == '(' || token[end] == '[') {
            Sum sum{std::string_view(token).substr(end), [this](std::string_view n) { return Param(n); }};
            try {
                // Item stops after the closing bracket, and what is left in `rest` tells where
                // that was. In 0,$(h/2-20) with h=64 it gives 12, so the word becomes 0,12. $[...]
                // writes six decimals, such as 2.500000.
                v = token[end] == '(' ? std::to_string(int(sum.Item())) : std::to_string(sum.Item());
            } catch (const std::runtime_error& e) {
                Fail(e.what());
            }
            end = token.size() - sum.rest.size();
        } else if (token[end] == '{') {
            size_t close = token.find('}', end);
            if (close == token.npos) Fail("${ without }");
            v = Param(std::string_view(token).substr(end + 1, close - end - 1));
            end = close + 1;
        } else {
            while (end < token.size() && std::isalnum(uint8_t(token[end]))) ++end;
            v = Param(std::string_view(token).substr(at + 1, end - at - 1));
        }
        token.replace(at, end - at, v);
        return at + v.size();
    }

    std::string Param(std::string_view name) const {
        for (size_t i = 0; i < values.size(); ++i)
            if (inside->params[i].name == name) return values[i];
        Fail("the piece has no parameter " + std::string(name));
    }

    void Line(std::string_view l, long indent) { // reads an object, whose parent is the last one with less indentation
        if (!Next(l)) return;
        while (!open.empty() && open.back().first >= indent) open.pop_back();
        // A line indented no more than the root has removed the root itself. This can't happen in
        // a piece, whose lowest entry has indentation -1.
        if (open.empty()) Fail("a template can't have a second root");
        TemplateNode* n = open.back().second;
        // A dot adds no entry to `open`. If A has indentation 2, a dot at 4 continues A, but a dot
        // at 2 continues A's parent.
        if (token != ".") {
            auto& all = n->children;
            auto known = std::ranges::find_if(all, [&](auto& c) { return c.fromPiece && c.name == token; });
            if (known != all.end())
                n = &*known;
            else {
                // This can move the parent's other children in memory. No entry in `open` points
                // to them or below them, because those were removed above.
                n = &all.emplace_back();
                n->name = token;
                n->fromPiece = inside;
            }
            open.push_back({indent, n});
        }
        Attributes(l, *n);
    }

    // The component is kept as an index because adding components can move them in memory. New
    // ones go to the end, so the index stays right.
    void Attributes(std::string_view l, TemplateNode& n) {
        long c = -1; // index of the component whose fields follow; -1: the object's own attributes follow
        for (bool more = Next(l); more;) {
            if (token.size() > 1 && token[0] == '+') {
                // Use has already read the word after the parameters, so calling Next here would
                // skip it.
                more = Use(l, n);
                continue;
            }
            if (token == "@" && !n.comps.empty())
                c = long(n.comps.size()) - 1;
            else if (token.size() > 1 && token[0] == '@')
                c = FindComp(n, token.substr(1));
            else if (size_t equals = token.find('='); equals == token.npos)
                Set(n, c, token, "1", true);
            else if (equals + 1 < token.size())
                Set(n, c, token.substr(0, equals), token.substr(equals + 1), false);
            more = Next(l);
        }
    }

    // Finds a component that a piece or included template brought in, or adds a new one at the
    // end. The template's own components aren't marked, so naming one of them again adds a second.
    long FindComp(TemplateNode& n, const std::string& type) const {
        auto known = std::ranges::find_if(n.comps, [&](auto& c) { return c.fromPiece && c.type == type; });
        if (known == n.comps.end())
            known = n.comps.insert(known, {type, {}, usedAt ? usedAt : line, inside != nullptr});
        return known - n.comps.begin();
    }

    void Set(TemplateNode& n, long comp, const std::string& key, const std::string& v, bool flag) const {
        if (comp >= 0) {
            // Nothing is checked here. A repeated key is appended, so sprite=red comes after the
            // piece's sprite=green and both are kept.
            n.comps[size_t(comp)].fields.push_back({key, v});
            return;
        }
        Loader none;
        try {
            if (key == "off")
                n.active = false;
            else if (key == "layer") {
                n.layer = Layers::Number(v);
                if (n.layer < 0) Loader::ThrowExpected(v, "layer");
            } else if (key == "tag")
                n.tag = v;
            else if (key == "scale") {
                ReadField(n.scale, v, none);
                if (v.find(',') == v.npos) n.scale.y = n.scale.z = n.scale.x;
            } else if (key == "angles") {
                Vec3 angles;
                ReadField(angles, v, none);
                n.rotation = Quat::Of(angles);
            } else if (flag)
                ReadField(n.position, key, none);
            else
                throw std::runtime_error("unknown attribute " + key);
        } catch (const std::runtime_error& e) {
            Fail(e.what());
        }
    }

    bool UseTemplate(const std::string& name, std::string_view& l, TemplateNode& n) {
        auto other = LoadTemplate(name);
        if (!other) Fail("no piece or template " + name);
        Include(other, n);
        bool more = Next(l);
        if (more && token[0] != '@' && token[0] != '+') Fail("template " + name + " has no parameter " + token);
        return more;
    }

    // Adds the piece or template that `token` names. Returns true if `token` now holds what follows its parameters.
    bool Use(std::string_view& l, TemplateNode& n) {
        std::string name = token.substr(1);
        auto* p = pieces->Find(name);
        if (!p) return UseTemplate(name, l, n);
        // The body is read with this reader's `pieces`, so a +Name inside a common piece finds the
        // template's own piece first. `usedAt` is passed on through nested pieces, so their
        // components carry the line of the outermost use.
        Reader r{p->file, p->line, pieces, p, {}, usedAt ? usedAt : line};
        std::vector<bool> given(p->params.size());
        for (auto& x : p->params) r.values.push_back(x.value);
        bool more;
        // This is the outer reader's Next, so text=$label gets the outer piece's value before it
        // is passed on.
        while ((more = Next(l)) && token[0] != '@' && token[0] != '+') {
            size_t equals = token.find('='), i = 0;
            while (i < given.size() && p->params[i].name != token.substr(0, equals)) ++i;
            if (i == given.size()) Fail("piece " + name + " has no parameter " + token.substr(0, equals));
            // A bare name means 1. An empty value, as in text=, still counts as given.
            r.values[i] = equals == token.npos ? "1" : token.substr(equals + 1);
            given[i] = true;
        }
        for (size_t i = 0; i < given.size(); ++i)
            if (p->params[i].needed && !given[i]) Fail("piece " + name + " needs " + p->params[i].name);
        // Allows 50 levels. Without a limit, a piece that contains itself would recurse until the
        // stack overflows.
        if ((r.depth = depth + 1) > 50) Fail("piece " + name + " uses itself");
        // Every indentation is greater than -1, so the body's outermost objects become children of
        // `n`, and a dot there continues `n` itself.
        r.open = {{-1, &n}};
        for (auto& [number, text] : p->body) {
            r.line = number;
            size_t indent = text.find_first_not_of(' ');
            r.Line(std::string_view(text).substr(indent), long(indent));
        }
        return more;
    }
};

// Object lines take effect at once, so a template's own piece must be defined above the line that
// uses it. Bodies are read only when used, so they can name pieces that are defined later.
void Read(Template& t, std::string_view text) {
    Reader r{t.file, 0, t.pieces};
    Piece* piece = nullptr;
    while (!text.empty()) {
        size_t end = text.find('\n');
        std::string_view l = text.substr(0, end);
        text = end == text.npos ? "" : text.substr(end + 1);
        ++r.line;
        size_t indent = l.find_first_not_of(" \r");
        if (indent == l.npos || l[indent] == '#') continue;
        // An unindented line ends the piece. Blank lines and comments don't, since they were
        // skipped above.
        if (indent == 0) piece = nullptr;
        if (l.starts_with("piece ")) {
            l.remove_prefix(6);
            r.Next(l);
            // Only `own` is searched, so hiding a common piece is no error. The common files share
            // one `own`, so a name can't be defined in two of them.
            if (auto known = t.pieces->own.find(r.token); known != t.pieces->own.end())
                r.Fail("piece " + r.token + " is already defined in " + known->second.file);
            piece = &(t.pieces->own[r.token] = {t.file, r.line, {}, {}});
            while (r.Next(l)) {
                size_t equals = r.token.find('=');
                // In `text onClick= w=200`, text is needed, onClick has an empty default and w has
                // 200.
                piece->params.push_back({r.token.substr(0, equals),
                    equals == r.token.npos ? "" : r.token.substr(equals + 1), equals == r.token.npos});
            }
        } else if (piece)
            piece->body.push_back({r.line, std::string(l)});
        else if (t.root.name.empty()) {
            r.Next(l);
            t.root.name = r.token;
            r.open = {{long(indent), &t.root}};
            r.Attributes(l, t.root);
        } else
            r.Line(l.substr(indent), long(indent));
    }
}

// Without a slash, npos + 1 wraps to 0 and the whole name is returned.
std::string ShortFileName(const std::string& file) { return file.substr(file.find('/') + 1); } // relative to templates/

Ref<Pieces> ReadCommonPieces() {
    Template all;
    all.pieces = New<Pieces>();
    for (auto& file : Assets::FindAll("templates", "pieces")) {
        all.file = ShortFileName(file);
        Read(all, Assets::Read(file).value());
    }
    return all.pieces;
}

struct Loaded final : Obj {
    std::unordered_map<std::string, Ref<Template>> byName;
    std::unordered_set<std::string> beingRead;
    Ref<Pieces> common = ReadCommonPieces();
};

PerGame<Loaded> loaded;
}

Ref<Template> ParseTemplate(std::string_view text, const std::string& file, Ref<Pieces> common) {
    auto t = New<Template>();
    t->file = file;
    t->pieces = New<Pieces>();
    t->pieces->common = common;
    Read(*t, text);
    if (t->root.name.empty()) throw std::runtime_error(file + ": empty");
    return t;
}

const AssetKind Template::Kind{{".txt"},
    [](const std::string& text, std::string name) -> Ref<Obj> {
        return ParseTemplate(text, name + ".txt", loaded->common);
    },
    [](const std::string& name) -> Ref<Obj> { return LoadTemplate(name); },
    /*namesHaveFolders=*/true};

Ref<Template> LoadTemplate(const std::string& name) {
    // The reference stays valid while parsing loads other templates, since an unordered_map
    // doesn't move its elements when it grows. After a missing file or an exception the entry
    // stays null, so the next call tries again.
    auto& t = loaded->byName[name];
    if (t) return t;
    auto file = Assets::Find("templates", name);
    if (!file) return nullptr;
    // AtEnd is created only after this check, so the call that fails here doesn't remove the name
    // that the outer call inserted.
    if (!loaded->beingRead.insert(name).second) throw std::runtime_error("template " + name + " includes itself");
    struct AtEnd {
        const std::string& name;
        ~AtEnd() { loaded->beingRead.erase(name); }
    } atEnd{name};
    return t = ParseTemplate(Assets::Read(*file).value(), ShortFileName(*file), loaded->common);
}

// LoadTemplate then returns this one without looking for a file. Templates that have already
// included an earlier one keep their copies.
void ProvideTemplate(const std::string& name, Ref<Template> provided) { loaded->byName[name] = std::move(provided); }

Ref<Template> Template::Named(const std::string& name) const {
    auto* p = pieces->Find(name);
    if (!p) return LoadTemplate(name);
    auto t = New<Template>();
    t->file = p->file;
    t->pieces = pieces;
    t->root.name = name;
    Reader r{p->file, p->line, pieces};
    // Use takes the name from `token`. The empty rest of the line gives no parameters, so a piece
    // that needs one throws.
    r.token = "+" + name;
    std::string_view nothing;
    r.Use(nothing, t->root);
    return t;
}
