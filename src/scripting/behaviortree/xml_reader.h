#pragma once
#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// Reads the XML of the script files into a tree, and nothing more of XML than they use: elements, attributes in double
// quotes that are separated by blanks, and the text before the first child. Entities stay as they are.
class XMLReader {
public:
    struct XMLNode {
        std::string tagName, textValue;
        int line = 0; // on which its tag begins, from 1
        XMLNode* parentNode = nullptr;
        std::vector<XMLNode*> children;
        std::map<std::string, std::string, std::less<>> attributes;

        int GetChildCount() const { return int(children.size()); }
        bool TryGetAttribute(std::string_view attr, std::string& value) const;
        std::string GetAttribute(std::string_view attr) const; // empty when there is none
        std::string GetAttribute(
            std::string_view attr, std::string_view secondaryAttr, std::string_view defaultVal = {}) const;
        // The default is for a missing attribute; one that can't be read throws.
        bool GetAttributeAsBool(std::string_view attr, bool defaultVal = false) const;
        int32_t GetAttributeAsInt(std::string_view attr, int32_t defaultVal = 0) const;
        float GetAttributeAsFloat(std::string_view attr, float defaultVal = 0) const;
    };

    XMLReader() = default;
    XMLReader(const XMLReader&) = delete; // its nodes point at each other
    void Parse(std::string_view xml);
    const XMLNode& GetRootNode() const { return *rootNode; } // lives as long as the reader; empty without an element
    std::string ToString() const;

private:
    XMLNode* ParseTag(std::string_view tag, XMLNode* parent);

    std::deque<XMLNode> nodes{1}; // the first stands above the root
    XMLNode* rootNode = &nodes[0];
};
