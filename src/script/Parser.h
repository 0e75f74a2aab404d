// Reads a script text into a class:
//
//     class Name {
//         import utils.Notice;                    // a class of the program that is open to scripts
//         var lv = 1;                             // a field; without a value it is 0
//         function Name(hero) { ... }             // the constructor
//         function add(a, b:int):int { return a + b; }
//     }
//
// Statements are those of C with braces around every body, "for (k in o)", "for each (v in o)", and "try" with one
// "catch". What a writer should know:
//
//     a && b || c         is a && (b || c): logical operators, and so comparisons, group to the right
//     a || b              gives true, not a; for a value that may be missing use an "if"
//     1 + 2 | 4           is 1 + (2 | 4): only + and - bind less than the other arithmetic operators
//     [1, 2], {k:1}       stand alone or in parentheses, never beside an operator
//     f(1).x              is refused: only names can be followed by "." and "["; use a variable
//     null                in a variable hides no field of the same name
//     a && f();           does nothing: of expressions that stand alone only calls, ++ and -- are run
#pragma once

#include "script/GenTree.h"

namespace game::script {

class Parser
{
public:
    Parser(GenTree& tree, std::string_view text, Syntax syntax = Syntax::script)
        : tree_(tree),
          words_(lex(text, syntax)),
          syntax_(syntax)
    {}

    void classText();
    rt::Ref<Method> declares(); // the whole text
    rt::Ref<Method> declare();  // its first declaration, block or statement
    rt::Value literal();        // a text of one value that needs nothing but itself

private:
    // Levels of nesting. Deeper texts are refused, so that no text can use up the stack.
    static constexpr int maxDepth = 400;
    struct Level
    {
        explicit Level(Parser& parser) : parser(parser)
        {
            if (++parser.depth_ > maxDepth) parser.failDepth();
        }
        ~Level() { --parser.depth_; }
        Level(const Level&) = delete;
        Level& operator=(const Level&) = delete;
        Parser& parser;
    };

    const Token& token(std::size_t ahead = 0) const;
    bool at(TokenType type) const { return token().type == type; }
    bool at(Op op) const { return token().op == op; }
    Token take() { return words_[place_++]; }
    Token match(TokenType type);
    bool skip(TokenType type); // whether it was there
    [[noreturn]] void fail() const;
    [[noreturn]] void failDepth() const;
    void add(Node& parent, Node child) const;
    Node node(NodeKind kind) const { return {kind, token()}; }

    void members();
    void field(Node declaration);
    void renewFields();
    rt::Ref<Method> function();
    void skipType();
    Node import();
    Node variable();

    Node block();
    Node statement();
    Node pathStatement();
    Node expressionStatement();
    Node choice();
    Node forLoop();
    Node walk(NodeKind kind, std::string_view error);
    Node selection();
    void caseStatements(Node& branch);
    Node attempt();

    Node condition();
    Node expression();
    Node comparison();
    Node sum();
    Node product();
    Node primary();
    Node prefixed(NodeKind kind);
    Node name();
    Node path();
    Node construction();
    Node list();
    Node record();
    void items(Node& parent, TokenType end);
    Node nothing() const; // stands for a value that is left out

    int slotOf(const rt::Key& name);

    GenTree& tree_;
    std::vector<Token> words_;
    Syntax syntax_;
    std::size_t place_ = 0;
    int depth_ = 0;
    std::vector<rt::Key>* variables_ = nullptr; // of the method that is being read
};

} // namespace game::script
