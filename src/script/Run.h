// One run of a method, or of a text outside of any: walks its tree.
#pragma once

#include "script/DY.h"

namespace game::script {

class Run
{
public:
    Run(DY& self, const Method& method) : self_(self), method_(method), outer_(innermost_), line_(method.body.line)
    {
        innermost_ = this;
    }
    ~Run() { innermost_ = outer_; }
    Run(const Run&) = delete;
    Run& operator=(const Run&) = delete;

    rt::Value result(rt::Value* variables); // none outside a method

    static std::string whereabouts(); // the methods that are running, innermost first, each with its line

private:
    enum class Flow : std::uint8_t
    {
        next,
        leave, // break
        again, // continue
        back   // return
    };

    // What can be assigned: a variable, or a member of something.
    struct Place
    {
        rt::Value* variable = nullptr;
        rt::Value owner;
        const rt::Key* name = nullptr; // else the index
        rt::Value index;

        explicit operator bool() const { return variable || !owner.isNothing(); }
        rt::Value read() const;
        void write(const rt::Value& value) const;
    };

    // Statements.cpp
    Flow block(const Node& list, std::size_t from = 0);
    Flow statement(const Node& node);
    void assign(const Node& node);
    void declare(const Node& node);
    void setVariable(const Node& node, const rt::Value& value);
    Flow choose(const Node& node);
    Flow loop(const Node& node);
    Flow count(const Node& node);
    Flow each(const Node& node);
    Flow pass(const Node& body); // one turn of a loop; leave and back end it
    Flow select(const Node& node);
    Flow attempt(const Node& node);
    Flow attemptOrCatch(const Node& node);

    // Expressions.cpp
    rt::Value value(const Node& node);
    const rt::Value* atHand(const Node& node) const;
    template <class Work>
    auto withSides(const Node& node, Work work);
    bool isTrue(const Node& node);
    rt::Value nameValue(const Node& path);
    rt::Value pathValue(const Node& path);
    rt::Value compared(const Node& node);
    rt::Value increased(const Node& node);
    rt::Value listed(const Node& node);
    rt::Value recorded(const Node& node);
    rt::Value made(const Node& node);

    rt::Value called(const Node& node);
    rt::Value calledByName(const rt::Key& name, Values arguments);
    void evaluate(const Node& node, std::size_t from, rt::Value* values);
    void evaluateIndexes(const Node& path, rt::Value* indexes);

    // Where a path begins, and the value before its last step.
    rt::Value startOfPath(const Node& path);
    rt::Value startOfCall(const Node& path);
    rt::Value ownerOf(const Node& path, const rt::Value* indexes);
    Place placeOf(const Node& path);
    Place placeOfName(const Node& path);

    rt::Value* variableOf(const Node& node) const // while it has a value
    {
        return node.slot >= 0 && !variables_[node.slot].isNothing() ? variables_ + node.slot : nullptr;
    }
    std::string missing(int number, std::string_view name) const;
    [[gnu::noinline]] rt::Value refused(int number) const; // an object that cannot be made
    [[noreturn, gnu::noinline]] void failReceiver(const Node& path) const;

    DY& self_;
    const Method& method_;
    Run* outer_;
    int line_;
    rt::Value* variables_ = nullptr;
    rt::Value result_;

    static inline Run* innermost_ = nullptr;
};

} // namespace game::script
