// The syntax tree of a script: what the parser builds and Run walks.
#pragma once

#include "script/Lex.h"

namespace game::script {

enum class NodeKind : std::uint8_t
{
    // statements         children
    block,     //          statements
    assign,    //          path, value
    var,       //          value, if there is one
    choose,    //          arms (if, else if) and blocks (else), in the order of the text
    arm,       //          condition, block
    loop,      //          condition, block (while)
    count,     //          first statement, condition, step, block (for)
    eachKey,   //          collection, block (for in)
    eachItem,  //          collection, block (for each)
    select,    //          subject, cases, at last the default (switch)
    when,      //          label, statements (case)
    otherwise, //         statements (default)
    attempt,   //          block, block of the catch, block of the finally if there is one (try)
    leave,     //          break
    again,     //          continue
    back,      //          value, if there is one (return)
    import,

    // expressions
    constant,
    name,       //        a name alone
    path,       //        steps behind the first name
    step,       //        a step by name; any other node in a path is an index
    call,       //        path, arguments
    make,       //        step with the short class name, arguments (new)
    list,       //        items
    record,     //        values in pairs with steps: key, value
    arithmetic, //        left, right
    logical,    //        left, right
    comparison, //        left, right
    negation,   //        operand (!)
    minus,      //        operand
    after,      //        operand (a++)
    before      //        operand (++a)
};

struct Node
{
    Node() = default;
    Node(NodeKind kind, const Token& token) : kind(kind), op(token.op), line(token.line) {}

    NodeKind kind = NodeKind::block;
    Op op = Op::none;
    std::uint16_t depth = 1; // levels from here to the furthest leaf
    int line = 0;
    int slot = -1;      // where the method keeps the variable of this name; -1 outside a method
    int indexCount = 0; // steps of a path that are worked out at run time
    rt::Key name;
    rt::Value constant;
    std::vector<Node> children;
};

// A method, or a text that runs outside of any. Whoever runs it holds it, so it may be replaced meanwhile.
struct Method final : rt::Counted
{
    rt::Key name;
    int parameterCount = 0;
    int slotCount = 0; // the parameters' come first
    Node body;
};

} // namespace game::script
