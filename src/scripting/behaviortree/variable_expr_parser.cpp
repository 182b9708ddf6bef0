#include "scripting/behaviortree/variable_expr_parser.h"
#include "foundation/log/debug.h"
#include "scripting/behaviortree/blackboard.h"

namespace BehaviorTree {
namespace {
constexpr std::pair<std::string_view, char> entities[] = {
    {"&quot;", '"'}, {"&amp;", '&'}, {"&apos;", '\''}, {"&lt;", '<'}, {"&gt;", '>'}};

const std::pair<std::string_view, char>* EntityAt(std::string_view text) {
    for (auto& entity : entities)
        if (text.starts_with(entity.first)) return &entity;
    return nullptr;
}

std::string Decoded(std::string_view text) {
    std::string out;
    while (!text.empty()) {
        auto* entity = EntityAt(text);
        out += entity ? entity->second : text[0];
        text.remove_prefix(entity ? entity->first.size() : 1);
    }
    return out;
}

bool IsValidSymbolChar(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
}

bool IsIndex(Token t) { return t == Token::Index || t == Token::IndirectIndex; }

bool Closes(Token argument, char c) { return IsIndex(argument) ? c == ']' : c == ',' || c == ')'; }
}

void VariableExprParser::Parse(std::string expr, bool escapeString) {
    text = std::move(expr);
    escapes = escapeString;
    escaped = inBraces = quoted = hasEntity = false;
    for (auto& list : tokens) list.clear(); // keeps their memory
    if (tokens.empty()) tokens.emplace_back();
    depth = 0;
    lastQuotedToken = 0;
    SwitchTo(Token::Text, 0);
    for (index = 0; index < int(text.size()); ++index) {
        char c = At(index);
        switch (currentToken) {
        case Token::Text: ScanText(c); break;
        case Token::Name:
        case Token::Property: ScanSymbol(c); break;
        case Token::Index:
        case Token::Param: ScanArgument(c); break;
        default: ScanAfterNested(c);
        }
    }
    SaveLastToken();
}

void VariableExprParser::ScanText(char c) {
    if (c == '\\' && escapes) {
        if (!inBraces) escaped = !escaped;
        return;
    }
    if (c == '$' && inBraces) return SwitchTo(Token::Name, index + 1);
    if (std::exchange(escaped, false)) return; // after a backslash, $ { } are plain text
    if (c == '$') {
        SaveToken(Token::Text, index);
        SwitchTo(Token::Name, index + 1);
    } else if (c == '{') {
        SaveToken(Token::Text, index);
        startIndex = index + 1;
        inBraces = true;
    } else if (c == '}' && inBraces) {
        startIndex = index + 1;
        inBraces = false;
    }
}

void VariableExprParser::ScanSymbol(char c) {
    if (IsValidSymbolChar(c) || (c == '}' && !inBraces)) return;
    bool isCall = c == '(' && currentToken == Token::Property;
    SaveToken(isCall ? Token::Method : currentToken, index);
    if (c == '.')
        SwitchTo(Token::Property, index + 1);
    else if (c == '[')
        BeginArgument(Token::Index);
    else if (isCall)
        BeginArgument(Token::Param);
    else if (c == ',') {
        --index;
        DetermineNextTokenAfterSymbolEnd();
    } else if (c == '}') {
        SwitchTo(Token::Text, index + 1);
        inBraces = false;
    } else if ((c == ')' || c == ']') && depth > 0) {
        PopDepth(index);
        BeginNextToken(index + 1);
    } else
        SwitchTo(Token::Text, index);
}

void VariableExprParser::ScanArgument(char c) {
    if (c == '"') {
        quoted = !quoted;
        if (quoted)
            startIndex = index + 1;
        else
            lastQuotedToken = index;
    } else if (quoted)
        hasEntity = hasEntity || EntityAt(std::string_view(text).substr(size_t(index)));
    else if (Closes(currentToken, c)) {
        SaveToken(currentToken, lastQuotedToken ? lastQuotedToken : index);
        lastQuotedToken = 0;
        hasEntity = false;
        if (c == ',')
            BeginArgument(Token::Param);
        else
            BeginNextToken(index + 1);
    } else if (c == '$') {
        SaveToken(IsIndex(currentToken) ? Token::IndirectIndex : Token::IndirectParam, -1);
        PushDepth();
        SwitchTo(Token::Name, index + 1);
    }
}

void VariableExprParser::ScanAfterNested(char c) {
    bool closes = Closes(currentToken, c);
    if (closes && depth > 0) PopDepth(index + 1);
    BeginNextToken(closes ? index + 1 : index);
}

void VariableExprParser::SaveLastToken() {
    if (IsIndex(currentToken) || (currentToken == Token::Text && inBraces)) return;
    if (startIndex < int(text.size())) SaveToken(currentToken, int(text.size()));
}

int VariableExprParser::SkipWhitespace(int i) const {
    while (At(i) == ' ') ++i;
    return i;
}

void VariableExprParser::BeginArgument(Token kind) {
    SwitchTo(kind, SkipWhitespace(index + 1));
    index = startIndex - 1;
}

void VariableExprParser::PushDepth() {
    if (++depth == tokens.size()) tokens.emplace_back();
}

void VariableExprParser::PopDepth(int position) {
    auto& pending = tokens[--depth].back(); // the token that contains the nested reference
    pending.endIndex = position;
    SwitchTo(pending.token, pending.startIndex);
}

void VariableExprParser::SaveToken(Token token, int endIndex) {
    if (startIndex < endIndex || IsIndex(token) || token == Token::IndirectParam)
        tokens[depth].push_back({token, startIndex, endIndex, hasEntity});
}

bool VariableExprParser::DetermineNextTokenAfterSymbolEnd() {
    switch (At(index + 1)) {
    case '.': SwitchTo(Token::Property, ++index + 1); return true;
    case '[': SwitchTo(Token::Index, ++index + 1); return true;
    case '(': SwitchTo(Token::Param, ++index + 1); return true;
    case ']':
    case ')':
        if (depth > 0) PopDepth(index + 1);
        return true;
    case ',':
        ++index;
        if (depth > 0) PopDepth(index);
        BeginArgument(Token::Param);
        return true;
    default: return false;
    }
}

void VariableExprParser::BeginNextToken(int textStart) {
    if (!DetermineNextTokenAfterSymbolEnd()) SwitchTo(Token::Text, textStart);
}

std::string VariableExprParser::Content(const TokenData& t) const {
    if (t.endIndex <= t.startIndex) return "";
    auto content = std::string_view(text).substr(size_t(t.startIndex), size_t(t.endIndex - t.startIndex));
    return t.hasEntityChar ? Decoded(content) : std::string(content);
}

void VariableExprParser::ResolveVariableRef(Ref<Blackboard> blackboard) {
    values.resize(tokens.size());
    for (auto& list : values) list.clear();
    for (size_t d = tokens.size(); d-- > 0;) {
        size_t nested = 0;
        for (size_t i = 0; i < tokens[d].size();) {
            auto& t = tokens[d][i++];
            if (t.token == Token::Text) values[d].push_back(New<TextValue>(Content(t)));
            if (t.token != Token::Name) continue; // text, or what follows a $ without a name
            std::string name = Content(t);
            auto value = blackboard->GetValue(name, GetVariableDependentTokens(d, i, nested));
            if (!value) Debug::LogWarning(Debug::Quests, "[Blackboard] Expr is invalid: " + name + " [" + text + "]");
            values[d].push_back(value ? value : Const->Null);
        }
    }
}

std::vector<TokenValue> VariableExprParser::GetVariableDependentTokens(
    size_t atDepth, size_t& next, size_t& nested) const {
    std::vector<TokenValue> found;
    for (auto& list = tokens[atDepth]; next < list.size(); ++next) {
        auto& t = list[next];
        if (t.token == Token::Text || t.token == Token::Name) break;
        if (t.token == Token::IndirectIndex)
            found.push_back({Token::Index, Nested(atDepth, nested)});
        else if (t.token == Token::IndirectParam)
            found.push_back({Token::Param, Nested(atDepth, nested)});
        else
            found.push_back({t.token, New<StringValue>(Content(t))});
    }
    return found;
}

Ref<IBValue> VariableExprParser::Nested(size_t atDepth, size_t& nested) const {
    size_t d = atDepth + 1, i = nested++;
    return d < values.size() && i < values[d].size() ? values[d][i] : Const->Null;
}

Ref<IBValue> VariableExprParser::GetResolvedValue() const { return values[0].empty() ? Const->Null : values[0][0]; }

Ref<IBValue> VariableExprParser::GetResolvedValue(int typeID) const {
    auto& found = values[0];
    switch (typeID) {
    case BType::Bool: return found.empty() ? Const->False : found[0]->ConvertTo(typeID);
    case BType::Int:
    case BType::Long:
    case BType::Float: return (found.empty() ? Const->Zero : found[0])->ConvertTo(typeID);
    case BType::Reference: return found.empty() ? Const->Null : found[0]->ConvertTo(typeID);
    case BType::String: {
        if (found.size() == 1) return found[0];
        std::string joined;
        for (auto& v : found) joined += v->ToString();
        return New<StringValue>(joined);
    }
    }
    return found.empty() ? Const->Null : As<IBRefValue>(found[0]) ? found[0] : nullptr;
}

bool VariableExprParser::GetResolvedVariableTokens(std::string& name, std::vector<std::string>& properties) const {
    name.clear();
    bool found = false;
    size_t nested = 0;
    for (auto& t : tokens[0]) {
        if (t.token == Token::Name && !found) {
            name = Content(t);
            found = true;
        } else if (IsIndex(t.token) && found)
            properties.push_back(t.token == Token::Index ? Content(t) : Nested(0, nested)->ToString());
        else if (found || IsIndex(t.token))
            break;
    }
    return found;
}
}
