/*
 * Turns each command into a POST form, queues it with Net and files the caller's handler under the
 * id that Net gives back. When the answer arrives, the handler is found by that id and gets the
 * decoded record or a failure. No command goes out before setPhp has named a script.
 */
#include "utils/comm/ShortConnection.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"
#include "utils/data/CompactJson.h"
#include "utils/data/SignedBody.h"
#include "utils/net/Net.h"

namespace game {

using rt::Value;

namespace {

struct Commands
{
    std::string script; // with "?k=" behind it
    Value common = rt::record();
    std::unordered_map<std::uint32_t, ShortConnection::Handler> sent;
};

Commands& commands()
{
    static auto& all = *new Commands;
    return all;
}

Value formOf(int type, const Value& info, const Value& urlParam)
{
    const Value form = rt::record();
    // Later entries win: a parameter of this call replaces a common one of the same name, and type
    // and info replace both.
    for (const Value& part : {commands().common, urlParam})
        for (const auto& [name, value] : part.entries())
            form.set(name, value);
    form.set("type", type);
    form.set("info", writeSignedBody(info, {.alphabet = ApplicationConfigure::BASE64_CHARS_Encode,
                                            .suffix = ApplicationConfigure::MD5_CHARS_Encode}));
    return form;
}

Value readReply(rt::ByteView packed)
{
    // Bytes that do not inflate are treated as an empty text, which parses to undefined, and
    // onReply then reports a failure.
    const auto json = rt::attempt([&] { return rt::inflate(packed); }, {});
    const Value reply = parseCompactJson(rt::toUtf8(json));
    for (const char* ours : {"update", "act"})
        if (reply[ours].truthy()) reply.erase(ours);
    return reply;
}

void onReply(const NetAnswer& answer)
{
    // The handler is taken out before it is called, so it runs at most once. After dltRequest
    // there is none, and a late answer is dropped.
    const auto command = commands().sent.extract(answer.id);
    if (!command) return;
    const Value data = answer.ok ? readReply(answer.bytes) : Value(answer.text);
    command.mapped()(answer.ok && !data.isUndefined(), data);
}

} // namespace

void ShortConnection::setPhp(const std::string& script)
{
    if (!script.empty()) commands().script = script + "?k=";
}

void ShortConnection::setNetParam(const std::string& name, const Value& value)
{
    if (!name.empty()) commands().common.set(name, value.orElse(nullptr));
}

std::uint32_t ShortConnection::addRequest(int type, const Value& info, const Handler& handler, const Value& urlParam,
                                          double timeOut, int style)
{
    if (info.isNothing() || commands().script.empty()) return 0;
    // If building the form throws, for example because info is nested too deeply, the call gives 0
    // and Net is not asked.
    const Value form = rt::guarded("ShortConnection", [&] { return formOf(type, info, urlParam); });
    if (form.isUndefined()) return 0;
    const std::uint32_t id = Net::addRequest(
        {.address = rt::textOf(commands().script, rt::random()), .method = "POST", .form = form}, NetDataType::BINARY,
        rt::handler(&onReply), style | NetItemStyle::SINGLE | NetItemStyle::DOMAIN, timeOut);
    if (id) commands().sent.emplace(id, handler);
    return id;
}

bool ShortConnection::dltRequest(std::uint32_t id)
{
    if (!commands().sent.erase(id)) return false;
    Net::dltRequest(id);
    return true;
}

} // namespace game
