/*
 * Turns XML text into a tree of nodes in one forward pass and gives typed access to their
 * attributes. Parse goes from tag to tag, keeps the innermost open element in `current`, and lets
 * ParseTag create each node. One deque owns the nodes; its elements keep their addresses while it
 * grows, so parents and children can point to each other. Parsing again clears the deque and
 * invalidates references to earlier nodes.
 */
#include "scripting/behaviortree/xml_reader.h"
#include "engine/object/parse.h"
#include <algorithm>
#include <stdexcept>

namespace {
template<class T> T Parsed(std::string_view attr, std::string_view text) {
    T value{};
    if (!Parse(text, value))
        throw std::invalid_argument("attribute " + std::string(attr) + " can't be read: " + std::string(text));
    return value;
}

template<class T> T Read(const XMLReader::XMLNode& node, std::string_view attr, T defaultVal) {
    auto it = node.attributes.find(attr);
    return it == node.attributes.end() ? defaultVal : Parsed<T>(attr, it->second);
}

std::map<std::string, std::string, std::less<>> ParseAttributes(std::string_view text) {
    std::map<std::string, std::string, std::less<>> found;
    for (size_t from = 0;;) {
        size_t equals = text.find("=\"", from);
        if (equals == text.npos) return found;
        // Without a blank, rfind returns npos, and adding 1 wraps it to 0. For ` ID="a b"`, equals
        // is 3, value 5, end 8 and name 1, so ID gets the value `a b`.
        size_t value = equals + 2, end = text.find('"', value), name = text.rfind(' ', equals) + 1;
        if (end == text.npos) return found;
        // If a name occurs twice, the last value wins.
        found[std::string(text.substr(name, equals - name))] = text.substr(value, end - value);
        from = end;
    }
}
}

bool XMLReader::XMLNode::TryGetAttribute(std::string_view attr, std::string& value) const {
    auto it = attributes.find(attr);
    value = it == attributes.end() ? "" : it->second;
    return it != attributes.end();
}

std::string XMLReader::XMLNode::GetAttribute(std::string_view attr) const { return GetAttribute(attr, attr); }

std::string XMLReader::XMLNode::GetAttribute(
    std::string_view attr, std::string_view secondaryAttr, std::string_view defaultVal) const {
    std::string value;
    // An attribute that is present but empty still wins over the secondary one and the default.
    return TryGetAttribute(attr, value) || TryGetAttribute(secondaryAttr, value) ? value : std::string(defaultVal);
}

bool XMLReader::XMLNode::GetAttributeAsBool(std::string_view attr, bool defaultVal) const {
    return Read(*this, attr, defaultVal);
}

int32_t XMLReader::XMLNode::GetAttributeAsInt(std::string_view attr, int32_t defaultVal) const {
    return Read(*this, attr, defaultVal);
}

float XMLReader::XMLNode::GetAttributeAsFloat(std::string_view attr, float defaultVal) const {
    return Read(*this, attr, defaultVal);
}

void XMLReader::Parse(std::string_view xml) {
    nodes.clear();
    XMLNode* const above = &nodes.emplace_back();
    XMLNode* current = rootNode = above;
    int line = 1;
    for (size_t at = 0, counted = 0;;) {
        // Without a `<`, the search starts at the end of the text and finds nothing, so testing
        // `close` covers both cases.
        size_t open = xml.find('<', at), close = xml.find('>', std::min(open, xml.size()));
        if (close == xml.npos) return;
        at = close;
        auto tag = xml.substr(open + 1, close - open - 1);
        if (tag.empty() || tag[0] == '?' || tag[0] == '!') continue;
        // The name in a closing tag isn't compared. The tag just ends the innermost open element.
        if (tag[0] == '/') {
            if (current != above) current = current->parentNode; // closing tags without an element are ignored
            continue;
        }
        bool selfClosing = tag.ends_with('/');
        if (selfClosing) tag.remove_suffix(1);
        XMLNode* node = ParseTag(tag, current);
        // Adds only the newlines since the last element. Skipped tags leave `counted` unchanged,
        // so the newlines around them are included here.
        node->line = line += int(std::ranges::count(xml.substr(counted, open - counted), '\n'));
        counted = open;
        // A further element at the top level replaces the root.
        if (current == above)
            rootNode = node;
        else
            current->children.push_back(node);
        if (selfClosing) continue;
        size_t textEnd = xml.find('<', close);
        if (textEnd != xml.npos) node->textValue = Trimmed(xml.substr(close + 1, textEnd - close - 1));
        current = node;
    }
}

XMLReader::XMLNode* XMLReader::ParseTag(std::string_view tag, XMLNode* parent) {
    XMLNode* node = &nodes.emplace_back();
    node->parentNode = parent;
    size_t blank = std::min(tag.find(' '), tag.size());
    node->tagName = tag.substr(0, blank);
    node->attributes = ParseAttributes(tag.substr(blank));
    return node;
}

std::string XMLReader::ToString() const {
    std::string out = ">XML: " + rootNode->tagName + "\n";
    size_t level = 1;
    std::vector<std::pair<const XMLNode*, size_t>> open{{rootNode, 0}}; // with the index of the next child
    while (!open.empty()) {
        auto& [node, next] = open.back();
        if (next == node->children.size()) {
            open.pop_back();
            --level;
            continue;
        }
        // The index must advance before emplace_back, which can move the vector's items and
        // invalidate `node` and `next`.
        const XMLNode* child = node->children[next++];
        out += std::string(level + 1, '>') + " " + child->tagName + " [" + child->textValue + "] ";
        for (auto& [name, value] : child->attributes) out += "<" + name + ": " + value + "> ";
        out += "\n";
        open.emplace_back(child, 0);
        ++level;
    }
    return out;
}
