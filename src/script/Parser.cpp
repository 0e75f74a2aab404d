/*
 * Turns the words of a script into syntax trees by recursive descent, with place_ as the one
 * cursor that the methods move on. Statements call down through expression, comparison, sum,
 * product and primary, so the deeper method binds tighter. Finished methods and fields go into
 * tree_ while the text is still being read, and variables_ gathers the names of the method at hand
 * so that each gets a numbered slot. A text is read by classText, declares, declare or literal,
 * depending on what it may hold; the first word that does not fit throws.
 */
#include "script/Parser.h"

#include "runtime/value/Convert.h"
#include "script/Script.h"
#include "utils/Log.h"

namespace game::script {

// --- Words

const Token& Parser::token(std::size_t ahead) const
{
    // One shared token stands for whatever lies past the last word, so looking ahead needs no
    // range check by the caller.
    static const auto& end = *new Token;
    return place_ + ahead < words_.size() ? words_[place_ + ahead] : end;
}

Token Parser::match(TokenType type)
{
    // The end is not a word that can be taken, so asking for it fails even there.
    if (!at(type) || type == TokenType::end) fail();
    return take();
}

bool Parser::skip(TokenType type)
{
    if (!at(type)) return false;
    ++place_;
    return true;
}

void Parser::fail() const
{
    // The end has no line of its own; the last word's line is reported instead.
    const int line = at(TokenType::end) && !words_.empty() ? words_.back().line : token().line;
    const std::string word = at(TokenType::end) ? "" : rt::toText(token().word);
    throw rt::Error(rt::textOf(tree_.name ? tree_.name.text() : "", syntaxError, word), line);
}

void Parser::failDepth() const { throw rt::Error("the script is nested too deeply", token().line); }

// The child must be complete when it is added, because its depth is read here and not followed
// later. A leaf has depth 1, so 1 + 2 has 2 and 1 + 2 + 3 has 3. The limit also covers the loops
// of sum and product, which deepen a tree without recursion.
void Parser::add(Node& parent, Node child) const
{
    parent.depth = std::max<std::uint16_t>(parent.depth, child.depth + 1);
    if (parent.depth > maxDepth) failDepth();
    parent.children.push_back(std::move(child));
}

// --- Classes

void Parser::classText()
{
    const bool isPacked = skip(TokenType::keyPackage);
    if (isPacked) {
        // The name of the package may be missing; if it is there, it is read and dropped.
        if (skip(TokenType::ident))
            while (skip(TokenType::dot))
                match(TokenType::ident);
        match(TokenType::leftBrace);
    }
    while (at(TokenType::keyImport))
        import();
    match(TokenType::keyClass);
    // Set before the members are read, so that fail can name the class in its message.
    tree_.name = rt::Key(match(TokenType::ident).word.text());
    if (skip(TokenType::keyExtends)) match(TokenType::ident); // classes do not inherit from each other
    match(TokenType::leftBrace);
    members();
    match(TokenType::rightBrace);
    if (isPacked) match(TokenType::rightBrace);
}

// Reads until a word begins no member; classText then demands the closing brace. Access words are
// skipped and have no effect on the member behind them. The results of import and function can be
// dropped here, since both have already handed theirs on.
void Parser::members()
{
    while (true) {
        if (at(TokenType::keyImport))
            import();
        else if (at(TokenType::keyVar))
            field(variable());
        else if (at(TokenType::keyFunction))
            function();
        else if (!skip(TokenType::keyAccess))
            return;
    }
}

// A later field of the same name takes the earlier one's place.
void Parser::field(Node declaration)
{
    Node& fields = tree_.fields->body;
    // The new field goes to the end of the list, not to the old position: after a, b, a the order
    // is b, a.
    std::erase_if(fields.children, [&](const Node& other) { return other.name == declaration.name; });
    add(fields, std::move(declaration));
}

rt::Ref<Method> Parser::function()
{
    match(TokenType::keyFunction);
    auto method = rt::make<Method>();
    method->name = rt::Key(match(TokenType::ident).word.text());
    std::vector<rt::Key> variables;
    // While the body is read, slotOf adds the names it meets to this list. The parameters are in
    // it first and so have slots 0 up to parameterCount - 1.
    const auto outer = std::exchange(variables_, &variables);
    match(TokenType::leftParenthesis);
    if (!at(TokenType::rightParenthesis)) {
        do {
            // Not through slotOf, so that each argument keeps its own slot even if a name is
            // repeated. With f(a, a) the body's "a" is slot 1, the last one.
            variables.emplace_back(match(TokenType::ident).word.text());
            skipType();
        } while (skip(TokenType::comma));
    }
    match(TokenType::rightParenthesis);
    skipType();
    method->parameterCount = int(variables.size());
    method->body = block();
    // Counted after the body, which may have added variables.
    method->slotCount = int(variables.size());
    variables_ = outer;
    // A method that is already there under this name is replaced.
    tree_.methods[method->name] = method;
    return method;
}

// Types are not checked: a colon and the one word behind it are dropped.
void Parser::skipType()
{
    if (skip(TokenType::colon) && !at(TokenType::end)) take();
}

Node Parser::import()
{
    Node made = node(NodeKind::import);
    match(TokenType::keyImport);
    std::string path(match(TokenType::ident).word.text());
    while (skip(TokenType::dot))
        path.append(".").append(match(TokenType::ident).word.text());
    skip(TokenType::semicolon);
    made.name = rt::Key(path);
    // The tree gets the import now, during the parse; the returned node carries the path for lists
    // of statements.
    Script::import(tree_, made.name);
    return made;
}

Node Parser::variable()
{
    match(TokenType::keyVar);
    // The name gets its slot before the value is read, so the value may already mention it.
    Node made = name();
    made.kind = NodeKind::var;
    skipType();
    if (at(TokenType::assign)) {
        // This node was made at the name, so the operator has to be copied from its own word.
        made.op = take().op;
        add(made, expression());
    }
    skip(TokenType::semicolon);
    return made;
}

// An instance may be setting its fields right now: it goes on with the list that it began.
void Parser::renewFields()
{
    auto fields = rt::make<Method>();
    fields->body = tree_.fields->body;
    tree_.fields = fields;
}

rt::Ref<Method> Parser::declares()
{
    // Needed before the first call of field, which changes the list in place.
    renewFields();
    auto all = rt::make<Method>();
    while (!at(TokenType::end)) {
        if (at(TokenType::keyFunction)) {
            function();
            continue;
        }
        Node next = statement();
        // A variable outside a method is both a field and a statement that runs. The field gets a
        // copy, as the node itself is moved into the list next.
        if (next.kind == NodeKind::var) field(next);
        add(all->body, std::move(next));
    }
    return all;
}

rt::Ref<Method> Parser::declare()
{
    renewFields();
    // A function is returned as it is, not wrapped in a method that runs it.
    if (at(TokenType::keyFunction)) return function();
    auto one = rt::make<Method>();
    // statement knows no left brace, so a bare block is told apart here.
    Node next = at(TokenType::leftBrace) ? block() : statement();
    if (next.kind == NodeKind::var) field(next);
    add(one->body, std::move(next));
    return one;
}

// --- Statements

Node Parser::block()
{
    Node made = node(NodeKind::block);
    match(TokenType::leftBrace);
    // A missing right brace cannot loop forever: at the end of the words statement fails.
    while (!skip(TokenType::rightBrace))
        add(made, statement());
    return made;
}

Node Parser::statement()
{
    const Level level(*this);
    switch (token().type) {
    case TokenType::keyIf: return choice();
    case TokenType::keyFor: return forLoop();
    case TokenType::keyTry: return attempt();
    case TokenType::keySwitch: return selection();
    case TokenType::keyVar: return variable();
    case TokenType::keyImport: return import();
    case TokenType::ident: return pathStatement();
    case TokenType::constant:
    case TokenType::leftParenthesis:
    case TokenType::keyNew:
    case TokenType::negation:
    case TokenType::increment: return expressionStatement();
    case TokenType::arithmetic:
        // Of the arithmetic words only a minus can begin a statement.
        if (at(Op::subtract)) return expressionStatement();
        fail();
    case TokenType::keyWhile: {
        Node made = node(NodeKind::loop);
        take();
        add(made, condition());
        add(made, block());
        return made;
    }
    case TokenType::keyReturn: {
        Node made = node(NodeKind::back);
        take();
        // The semicolon tells whether there is a value, so unlike in other statements it is
        // required, even before a right brace.
        if (!at(TokenType::semicolon)) add(made, expression());
        match(TokenType::semicolon);
        return made;
    }
    case TokenType::keyBreak:
    case TokenType::keyContinue: {
        const Node made = node(at(TokenType::keyBreak) ? NodeKind::leave : NodeKind::again);
        take();
        skip(TokenType::semicolon);
        return made;
    }
    default: fail();
    }
}

// A name begins an assignment or an expression; which one shows only behind its path.
Node Parser::pathStatement()
{
    // The path is read once to see what follows it, and read again as part of an expression if
    // that is no assignment. Names that got slots the first time are found again by slotOf, so
    // none is added twice.
    const std::size_t start = place_;
    Node target = path();
    if (!at(TokenType::assign)) {
        place_ = start;
        return expressionStatement();
    }
    // Made before the word is taken, because a Node copies op and line from its token; the
    // operator nodes further down keep the same order.
    Node made = node(NodeKind::assign);
    take();
    add(made, std::move(target));
    add(made, expression());
    skip(TokenType::semicolon);
    return made;
}

Node Parser::expressionStatement()
{
    Node made = expression();
    skip(TokenType::semicolon);
    return made;
}

// One round for each part: "if (a) {} else if (b) {} else {}" gives arm, arm, block. The blocks
// need their braces.
Node Parser::choice()
{
    Node made = node(NodeKind::choose);
    do {
        if (at(TokenType::keyIf)) {
            Node arm = node(NodeKind::arm);
            take();
            add(arm, condition());
            add(arm, block());
            add(made, std::move(arm));
        } else {
            add(made, block());
        }
    } while (skip(TokenType::keyElse));
    return made;
}

Node Parser::forLoop()
{
    Node made = node(NodeKind::count);
    take();
    if (skip(TokenType::keyEach)) return walk(NodeKind::eachItem, "for each 匹配失败");
    // From the left parenthesis, "(k in" has its comparison at 2 and "(var k in" at 3. In a
    // counting loop such as "(i = 0;" those places hold the assignment and the value.
    const bool isWalk = token(2).type == TokenType::comparison || token(3).type == TokenType::comparison;
    if (isWalk) return walk(NodeKind::eachKey, "for in 匹配失败");
    match(TokenType::leftParenthesis);
    // The first statement takes its own semicolon, while the condition's is matched here. None of
    // the parts may be empty, since both statement and expression fail at a semicolon.
    add(made, statement());
    add(made, expression());
    match(TokenType::semicolon);
    add(made, statement());
    match(TokenType::rightParenthesis);
    add(made, block());
    return made;
}

Node Parser::walk(NodeKind kind, std::string_view error)
{
    match(TokenType::leftParenthesis);
    skip(TokenType::keyVar);
    if (!at(TokenType::ident)) throw rt::Error(std::string(error), token().line);
    // The node of the loop's variable becomes the loop itself, so its name and slot are where the
    // loop keeps the key or item.
    Node made = name();
    made.kind = kind;
    if (kind == NodeKind::eachItem) skipType();
    // forLoop saw some comparison, not necessarily "in".
    if (!at(Op::in)) fail();
    take();
    add(made, expression());
    match(TokenType::rightParenthesis);
    add(made, block());
    return made;
}

Node Parser::selection()
{
    Node made = node(NodeKind::select);
    take();
    add(made, condition());
    match(TokenType::leftBrace);
    while (at(TokenType::keyCase)) {
        Node branch = node(NodeKind::when);
        take();
        add(branch, expression());
        caseStatements(branch);
        add(made, std::move(branch));
    }
    // The default has to come last: a case behind it fails at the right brace.
    if (at(TokenType::keyDefault)) {
        Node branch = node(NodeKind::otherwise);
        take();
        caseStatements(branch);
        add(made, std::move(branch));
    }
    match(TokenType::rightBrace);
    return made;
}

void Parser::caseStatements(Node& branch)
{
    constexpr std::size_t most = 201;
    match(TokenType::colon);
    const std::size_t before = branch.children.size();
    while (!at(TokenType::keyCase) && !at(TokenType::keyDefault) && !at(TokenType::rightBrace)) {
        // The label is not counted. A case may hold 201 statements; at a 202nd this returns, and
        // selection then fails because it finds no right brace. The default has no such limit.
        if (branch.kind == NodeKind::when && branch.children.size() - before == most) {
            Log::print("Script", "分析case结构陷入死循环，请查看case部分代码");
            return;
        }
        add(branch, statement());
    }
}

Node Parser::attempt()
{
    Node made = node(NodeKind::attempt);
    take();
    add(made, block());
    match(TokenType::keyCatch);
    match(TokenType::leftParenthesis);
    // The catch variable is stored on the attempt node and is no child, so the children are the
    // two or three blocks alone. A catch is required even when there is a finally.
    const Node variable = name();
    made.name = variable.name;
    made.slot = variable.slot;
    skipType();
    match(TokenType::rightParenthesis);
    add(made, block());
    if (skip(TokenType::keyFinally)) add(made, block());
    return made;
}

// --- Expressions

Node Parser::condition()
{
    match(TokenType::leftParenthesis);
    Node made = expression();
    match(TokenType::rightParenthesis);
    return made;
}

Node Parser::expression()
{
    const Level level(*this);
    // A written list or record is the whole expression: operators behind it are not read here.
    if (at(TokenType::leftBracket)) return list();
    if (at(TokenType::leftBrace)) return record();
    Node left = comparison();
    if (!at(TokenType::logical)) return left;
    Node made = node(NodeKind::logical);
    take();
    add(made, std::move(left));
    // So a && b || c is a && (b || c). Going through expression also lets the right side be a list
    // or record.
    add(made, expression()); // all logical operators are on one level and group to the right
    return made;
}

Node Parser::comparison()
{
    const Level level(*this);
    Node left = sum();
    if (!at(TokenType::comparison)) return left;
    Node made = node(NodeKind::comparison);
    take();
    add(made, std::move(left));
    // a < b == c is read as a < (b == c).
    add(made, comparison()); // to the right as well
    return made;
}

Node Parser::sum()
{
    Node left = product();
    // Wrapping what was read so far groups to the left: 7 - 2 - 1 is (7 - 2) - 1, which is 4.
    while (at(TokenType::arithmetic) && (at(Op::add) || at(Op::subtract))) {
        Node made = node(NodeKind::arithmetic);
        take();
        add(made, std::move(left));
        add(made, product());
        left = std::move(made);
    }
    return left;
}

Node Parser::product()
{
    Node left = primary();
    // Every arithmetic operator except add and subtract has this one level, also grouped to the
    // left: 8 / 4 * 2 is 4.
    while (at(TokenType::arithmetic) && !at(Op::add) && !at(Op::subtract)) {
        Node made = node(NodeKind::arithmetic);
        take();
        add(made, std::move(left));
        add(made, primary());
        left = std::move(made);
    }
    return left;
}

Node Parser::primary()
{
    const Level level(*this);
    switch (token().type) {
    case TokenType::constant: {
        Node made = node(NodeKind::constant);
        made.constant = take().word;
        return made;
    }
    // Parentheses leave no node; the shape of the tree keeps the grouping.
    case TokenType::leftParenthesis: return condition();
    case TokenType::keyNew: return construction();
    case TokenType::negation: return prefixed(NodeKind::negation);
    case TokenType::increment: return prefixed(NodeKind::before);
    case TokenType::arithmetic: {
        if (!at(Op::subtract)) fail();
        Node made = prefixed(NodeKind::minus);
        const Node& operand = made.children[0];
        // A minus before a written number is worked out now, so -5 is a constant. literal depends
        // on it, as it refuses minus nodes.
        if (operand.kind != NodeKind::constant || !operand.constant.isNumber()) return made;
        Node number = operand;
        number.constant = -operand.constant.number();
        return number;
    }
    default: break;
    }
    Node made = path();
    if (at(TokenType::leftParenthesis)) {
        Node call = node(NodeKind::call);
        take();
        add(call, std::move(made));
        items(call, TokenType::rightParenthesis);
        return call;
    }
    if (at(TokenType::increment)) {
        Node increment = node(NodeKind::after);
        take();
        add(increment, std::move(made));
        return increment;
    }
    return made;
}

Node Parser::prefixed(NodeKind kind)
{
    Node made = node(kind);
    take();
    // The operand is a primary, so a prefix binds tighter than operators between two values: !a ==
    // b is (!a) == b.
    add(made, primary());
    return made;
}

// One name, with its place among the method's variables.
Node Parser::name()
{
    Node made = node(NodeKind::name);
    made.name = rt::Key(match(TokenType::ident).word.text());
    made.slot = slotOf(made.name);
    return made;
}

// Stays a plain name until a step follows. For a.b[i] the node is named a, its children are the
// step b and the name i, and indexCount is 1.
Node Parser::path()
{
    Node made = name();
    while (true) {
        if (skip(TokenType::dot)) {
            Node step = node(NodeKind::step);
            step.name = rt::Key(match(TokenType::ident).word.text());
            add(made, std::move(step));
        } else if (skip(TokenType::leftBracket)) {
            add(made, expression());
            ++made.indexCount;
            match(TokenType::rightBracket);
        } else {
            return made;
        }
        made.kind = NodeKind::path;
    }
}

Node Parser::construction()
{
    Node made = node(NodeKind::make);
    take();
    Node shortName = node(NodeKind::step);
    std::string path(token().word.text());
    // For new a.b.C(1) the node is named "a.b.C" and its first child is the step C, followed by
    // the arguments. The loop overwrites the short name until the last part stays.
    shortName.name = rt::Key(match(TokenType::ident).word.text());
    while (skip(TokenType::dot)) {
        path.append(".").append(token().word.text());
        shortName.name = rt::Key(match(TokenType::ident).word.text());
    }
    made.name = rt::Key(path);
    add(made, std::move(shortName));
    match(TokenType::leftParenthesis);
    items(made, TokenType::rightParenthesis);
    return made;
}

Node Parser::list()
{
    Node made = node(NodeKind::list);
    take();
    items(made, TokenType::rightBracket);
    return made;
}

Node Parser::nothing() const
{
    Node made = node(NodeKind::constant);
    made.constant = nullptr;
    return made;
}

// The caller has taken the opening word; the closing one is taken here.
void Parser::items(Node& parent, TokenType end)
{
    if (skip(end)) return;
    do {
        // Written arrays leave out what is null.
        const bool isLeftOut = syntax_ == Syntax::literals && (at(TokenType::comma) || at(end));
        add(parent, isLeftOut ? nothing() : expression());
    } while (skip(TokenType::comma));
    match(end);
}

Node Parser::record()
{
    Node made = node(NodeKind::record);
    take();
    if (skip(TokenType::rightBrace)) return made;
    // A comma directly behind the brace is let through, but one before the closing brace fails,
    // because a key must follow it.
    skip(TokenType::comma);
    do {
        Node key = node(NodeKind::step);
        key.name = rt::Key(match(TokenType::ident).word.text());
        add(made, std::move(key));
        match(TokenType::colon);
        // Unlike in items, this holds in any syntax: {a:, b: 2} gives a null.
        const bool isLeftOut = at(TokenType::comma) || at(TokenType::rightBrace);
        add(made, isLeftOut ? nothing() : expression());
    } while (skip(TokenType::comma));
    match(TokenType::rightBrace);
    return made;
}

rt::Value Parser::literal()
{
    // The lambda gets itself as its second argument, since it has no name to call itself by.
    // Names, calls and operators are refused, so nothing of the text is run.
    const auto plain = [](const Node& node, const auto& self) -> rt::Value {
        const auto& parts = node.children;
        if (node.kind == NodeKind::constant) return node.constant;
        const bool isRecord = node.kind == NodeKind::record;
        if (!isRecord && node.kind != NodeKind::list) throw rt::Error("this text is no plain value", node.line);
        const rt::Value made = isRecord ? rt::record() : rt::array();
        // A record's children are pairs of key and value, hence the step of 2.
        for (std::size_t i = 0; i < parts.size(); i += isRecord ? 2 : 1)
            isRecord ? made.set(parts[i].name, self(parts[i + 1], self)) : made.push(self(parts[i], self));
        return made;
    };
    const Node made = expression();
    skip(TokenType::semicolon);
    // The text must be one value and nothing more.
    if (!at(TokenType::end)) fail();
    return plain(made, plain);
}

int Parser::slotOf(const rt::Key& name)
{
    static const rt::Key self("this"), super("_super");
    if (!variables_ || name == self || name == super) return -1;
    // Searched from the back, so the latest of equal names wins: in a, b, a the name a gives 3 - 1
    // = 2.
    const auto found = std::ranges::find(variables_->rbegin(), variables_->rend(), name);
    if (found != variables_->rend()) return int(variables_->rend() - found) - 1;
    // The first mention makes the variable, whether it is declared, written or just read. There is
    // one list for the whole method, so inner blocks share its slots.
    variables_->push_back(name);
    return int(variables_->size()) - 1;
}

} // namespace game::script
