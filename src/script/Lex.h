// The words of a script: names, values, keywords and signs, each with its line.
#pragma once

#include "runtime/value/Value.h"

namespace game::script {

enum class TokenType : std::uint8_t
{
    end, // what stands behind the last word
    ident,
    constant,
    assign,
    arithmetic,
    logical,
    comparison,
    increment,
    negation,
    leftBrace,
    rightBrace,
    leftParenthesis,
    rightParenthesis,
    leftBracket,
    rightBracket,
    dot,
    comma,
    semicolon,
    colon,
    keyClass,
    keyImport,
    keyFunction,
    keyIf,
    keyElse,
    keyFor,
    keyEach,
    keyWhile,
    keyVar,
    keyReturn,
    keyNew,
    keyExtends,
    keyPackage,
    keyAccess, // public, private, protected
    keySwitch,
    keyCase,
    keyDefault,
    keyBreak,
    keyContinue,
    keyTry,
    keyCatch,
    keyFinally
};

// Which of its kind an operator is. An assignment has the operator that it applies: "+=" is add, "=" is none.
enum class Op : std::uint8_t
{
    none,
    add,
    subtract,
    multiply,
    divide,
    remainder,
    bitOr,
    bitAnd,
    shiftLeft,
    shiftRight,
    both,
    either,
    greater,
    less,
    lessOrEqual,
    greaterOrEqual,
    equal,
    notEqual,
    is,
    as,
    in
};

struct Token
{
    TokenType type = TokenType::end;
    Op op = Op::none;
    int line = 0;
    rt::Value word; // a literal's value, and the text of everything else
};

// How an error of the parser or of the words begins; the class name stands before it, the word behind it. The line is
// the error's id.
constexpr std::string_view syntaxError = "语法错误>行号:单词：";

enum class Syntax
{
    script,
    literals // whatever stands before a colon is a key
};
std::vector<Token> lex(std::string_view text, Syntax syntax = Syntax::script);

} // namespace game::script
