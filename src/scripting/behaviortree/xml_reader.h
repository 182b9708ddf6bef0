#pragma once
#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// Reads the XML of scripts and waypoints into a tree. It supports only what they use: elements, attributes in double
// quotes that are separated by spaces, and the text before the first child. Entities aren't decoded.
class XMLReader {
public:
    struct XMLNode {
        std::string tagName, textValue;
        int line = 0; // the line where the element's tag begins, counted from 1
        XMLNode* parentNode = nullptr;
        std::vector<XMLNode*> children;
        std::map<std::string, std::string, std::less<>> attributes;

        int GetChildCount() const { return int(children.size()); }
        bool TryGetAttribute(std::string_view attr, std::string& value) const;
        std::string GetAttribute(std::string_view attr) const; // empty if the attribute is missing
        std::string GetAttribute(
            std::string_view attr, std::string_view secondaryAttr, std::string_view defaultVal = {}) const;
        // These return the default if the attribute is missing, and throw if it can't be parsed.
        bool GetAttributeAsBool(std::string_view attr, bool defaultVal = false) const;
        int32_t GetAttributeAsInt(std::string_view attr, int32_t defaultVal = 0) const;
        float GetAttributeAsFloat(std::string_view attr, float defaultVal = 0) const;
    };

    XMLReader() = default;
    XMLReader(const XMLReader&) = delete; // can't be copied, because its nodes point to each other
    void Parse(std::string_view xml);
    const XMLNode& GetRootNode() const { return *rootNode; } // valid while the reader exists; empty: no root node
    std::string ToString() const;

private:
    XMLNode* ParseTag(std::string_view tag, XMLNode* parent);

    std::deque<XMLNode> nodes{1}; // the first is the parent of the root
    XMLNode* rootNode = &nodes[0];
};
