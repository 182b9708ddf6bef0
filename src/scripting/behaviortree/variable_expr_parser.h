#pragma once
#include "scripting/behaviortree/script_value.h"

namespace BehaviorTree {
enum class Token { Text, Name, Index, IndirectIndex, Property, Method, Param, IndirectParam, End };

struct TokenValue {
    Token type;
    Ref<IBValue> value;
};

// Splits text with references, such as $name.property[index], into tokens, and finds their values in a blackboard. A
// reference in an index or parameter is one level deeper. The deepest level is resolved first.
class VariableExprParser {
public:
    // If `escapeString` is true, $ { } after a backslash are plain text. The backslash stays in the text.
    void Parse(std::string expr, bool escapeString);
    void ResolveVariableRef(Ref<Blackboard> blackboard);

    const std::vector<Ref<IBValue>>& GetResolvedValues() const { return values[0]; }
    Ref<IBValue> GetResolvedValue() const; // the first value, or the null value
    Ref<IBValue> GetResolvedValue(int typeID) const;
    // Sets the parameters to the target of an assignment, such as $name[key][key]. Returns false if there is none.
    bool GetResolvedVariableTokens(std::string& name, std::vector<std::string>& properties) const;

private:
    struct TokenData {
        Token token;
        int startIndex, endIndex;
        bool hasEntityChar;
    };
    void ScanText(char c);
    void ScanSymbol(char c);
    void ScanArgument(char c);
    void ScanAfterNested(char c);
    void SaveLastToken();

    char At(int i) const { return i < int(text.size()) ? text[size_t(i)] : '\0'; }
    int SkipWhitespace(int i) const;
    void BeginArgument(Token kind);
    void PushDepth();
    void PopDepth(int position);
    void SaveToken(Token token, int endIndex);
    bool DetermineNextTokenAfterSymbolEnd();
    void BeginNextToken(int textStart);
    void SwitchTo(Token token, int start) {
        currentToken = token;
        startIndex = start;
    }
    std::string Content(const TokenData& t) const;
    std::vector<TokenValue> GetVariableDependentTokens(size_t atDepth, size_t& next, size_t& nested) const;
    Ref<IBValue> Nested(size_t atDepth, size_t& nested) const;

    std::string text;
    std::vector<std::vector<TokenData>> tokens; // indexed by depth
    std::vector<std::vector<Ref<IBValue>>> values{1};

    // while scanning
    Token currentToken = Token::Text;
    size_t depth = 0;
    int index = 0, startIndex = 0, lastQuotedToken = 0;
    bool escapes = false, escaped = false, inBraces = false, quoted = false, hasEntity = false;
};
}
