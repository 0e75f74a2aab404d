// Run: statements.
#include "script/Limits.h"
#include "script/Operators.h"
#include "script/Run.h"
#include "script/Script.h"

namespace game::script {

namespace {

// An error as the catch of a script gets it.
class Failure final : public rt::Object
{
public:
    explicit Failure(const std::exception& error) : message_(error.what()) {}

    const rt::ClassInfo& info() const override
    {
        static const auto info = rt::describe<Failure>("Error").property("message", &Failure::message).forScripts();
        return info;
    }
    std::string message() const { return message_; }
    std::string toText() const override { return "Error: " + message_; }

private:
    std::string message_;
};

} // namespace

rt::Value Run::result(rt::Value* variables)
{
    variables_ = variables;
    Limits::spend();
    return block(method_.body) == Flow::back ? std::move(result_) : rt::Value();
}

std::string Run::whereabouts()
{
    std::string all;
    for (const Run* run = innermost_; run; run = run->outer_) {
        const std::string method = run->method_.name ? run->method_.name.text() : "";
        all += rt::textOf("\n    ", run->self_.toText(), ".", method, ":", run->line_);
    }
    return all;
}

Run::Flow Run::block(const Node& list, std::size_t from)
{
    const std::size_t count = list.children.size();
    for (std::size_t i = from; i < count; ++i)
        if (const Flow flow = statement(list.children[i]); flow != Flow::next) return flow;
    return Flow::next;
}

Run::Flow Run::statement(const Node& node)
{
    if (self_.isReleased()) self_.needAlive();
    line_ = node.line;
    switch (node.kind) {
    case NodeKind::assign: assign(node); return Flow::next;
    case NodeKind::var: declare(node); return Flow::next;
    case NodeKind::call: called(node); return Flow::next;
    case NodeKind::after:
    case NodeKind::before: increased(node); return Flow::next;
    case NodeKind::import: Script::import(self_.tree(), node.name); return Flow::next;
    case NodeKind::block: return block(node);
    case NodeKind::choose: return choose(node);
    case NodeKind::loop: return loop(node);
    case NodeKind::count: return count(node);
    case NodeKind::eachKey:
    case NodeKind::eachItem: return each(node);
    case NodeKind::select: return select(node);
    case NodeKind::attempt: return attempt(node);
    case NodeKind::leave: return Flow::leave;
    case NodeKind::again: return Flow::again;
    case NodeKind::back:
        if (!node.children.empty()) result_ = value(node.children[0]);
        return Flow::back;
    default: return Flow::next; // any other expression that stands alone is not worked out
    }
}

// The place is found before the value is worked out.
void Run::assign(const Node& node)
{
    const Node &path = node.children[0], &source = node.children[1];
    if (rt::Value* variable = path.kind == NodeKind::name ? variableOf(path) : nullptr) {
        rt::Value given = value(source);
        *variable = node.op == Op::none ? std::move(given) : arithmetic(node.op, *variable, given);
        return;
    }
    const Place place = placeOf(path);
    if (!place) throw rt::Error("nothing can be stored under \"" + path.name.text() + "\"");
    const rt::Value given = value(source);
    place.write(node.op == Op::none ? given : arithmetic(node.op, place.read(), given));
}

void Run::declare(const Node& node)
{
    if (node.children.empty()) return setVariable(node, 0);
    const rt::Value given = value(node.children[0]);
    if (node.op == Op::none) return setVariable(node, given);
    setVariable(node, arithmetic(node.op, node.slot < 0 ? self_.field(node.name) : variables_[node.slot], given));
}

// Outside a method there are no variables but the instance's fields.
void Run::setVariable(const Node& node, const rt::Value& value)
{
    if (node.slot < 0)
        self_.set(node.name, value);
    else
        variables_[node.slot] = value;
}

// An "else" does not end the statement: arms behind it are tried as well.
Run::Flow Run::choose(const Node& node)
{
    for (const Node& arm : node.children) {
        const bool isConditional = arm.kind == NodeKind::arm;
        if (isConditional && !isTrue(arm.children[0])) continue;
        const Flow flow = block(isConditional ? arm.children[1] : arm);
        if (isConditional || flow != Flow::next) return flow;
    }
    return Flow::next;
}

Run::Flow Run::pass(const Node& body)
{
    Limits::spend();
    const Flow flow = block(body);
    return flow == Flow::again ? Flow::next : flow;
}

Run::Flow Run::loop(const Node& node)
{
    while (isTrue(node.children[0]))
        if (const Flow flow = pass(node.children[1]); flow != Flow::next) return flow == Flow::back ? flow : Flow::next;
    return Flow::next;
}

Run::Flow Run::count(const Node& node)
{
    for (statement(node.children[0]); isTrue(node.children[1]); statement(node.children[2]))
        if (const Flow flow = pass(node.children[3]); flow != Flow::next) return flow == Flow::back ? flow : Flow::next;
    return Flow::next;
}

Run::Flow Run::each(const Node& node)
{
    const rt::Value collection = value(node.children[0]);
    if (DY::in(collection)) throw rt::Error("the members of a script's instance cannot be listed");
    const auto walk = [&](auto range, const auto& part) {
        for (const auto member : range) {
            if (node.slot < 0) throw rt::Error("this loop needs a method around it");
            variables_[node.slot] = part(member);
            if (const Flow flow = pass(node.children[1]); flow != Flow::next) return flow;
        }
        return Flow::next;
    };
    const Flow flow = node.kind == NodeKind::eachItem
                          ? walk(collection.items(), [](const rt::Value& item) { return item; })
                          : walk(collection.entries(), [](const rt::Entry& entry) { return rt::Value(entry.key); });
    return flow == Flow::back ? flow : Flow::next;
}

// From the first case that fits on, all statements run until a break, however deep it stands.
Run::Flow Run::select(const Node& node)
{
    const rt::Value subject = value(node.children[0]);
    bool isEntered = false;
    for (std::size_t i = 1; i < node.children.size(); ++i) {
        const Node& branch = node.children[i];
        const bool isCase = branch.kind == NodeKind::when;
        if (isCase && !isEntered && !compare(Op::equal, subject, value(branch.children[0]))) continue;
        isEntered = true;
        if (const Flow flow = block(branch, isCase ? 1 : 0); flow != Flow::next)
            return flow == Flow::leave ? Flow::next : flow;
    }
    return Flow::next;
}

Run::Flow Run::attempt(const Node& node)
{
    Flow flow = Flow::next;
    std::exception_ptr escaped;
    try {
        flow = attemptOrCatch(node);
    } catch (...) {
        escaped = std::current_exception();
    }
    if (node.children.size() > 2)
        if (const Flow last = block(node.children[2]); last != Flow::next) return last;
    if (escaped) std::rethrow_exception(escaped);
    return flow;
}

Run::Flow Run::attemptOrCatch(const Node& node)
{
    rt::Value failure;
    try {
        return block(node.children[0]);
    } catch (const std::exception& error) {
        if (Limits::isSpent()) throw;
        failure = rt::make<Failure>(error);
    }
    setVariable(node, failure);
    return block(node.children[1]);
}

} // namespace game::script
