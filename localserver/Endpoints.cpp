#include "localserver/Endpoints.h"

#include "localserver/Control.h"
#include "localserver/GiftCodes.h"
#include "localserver/IdCheck.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "utils/data/SignedBody.h"

namespace server {

using rt::Value;

namespace {

constexpr std::int64_t day = 86400;

WebAnswer json(const Value& value, int status = 200)
{
    return {.status = status, .type = "application/json", .body = rt::json::write(value)};
}

std::string field(const WebRequest& request, const std::string& name)
{
    const auto found = request.form.find(name);
    return found == request.form.end() ? "" : rt::toUtf8(found->second);
}

// The digits stand in the alphabet in an order that was drawn once and is kept with it.
Value channelSettings(const game::Signing& signing)
{
    const Value groups = rt::array();
    for (const char sign : signing.alphabet)
        if (sign >= '0' && sign <= '9') groups.push(sign - '0');
    return rt::record({{"passwordGroups", groups}, {"femiAppId", "local"}, {"talkingdata", std::string(32, '0')}});
}

} // namespace

struct Endpoints::Endpoint
{
    std::string_view method, begin; // of the path; the function gets what follows
    WebAnswer (Endpoints::*answer)(const WebRequest&, std::string_view rest);
    bool forTests = false;
};

const Endpoints::Endpoint Endpoints::endpoints[] = {
    {"POST", "/serverList.php", &Endpoints::serverList},
    {"GET", "/res/", &Endpoints::resource},
    {"GET", "/res_debug/", &Endpoints::resource},
    {"GET", "/package/", &Endpoints::package},
    {"POST", "/edlog/l.php", &Endpoints::errorLog},
    {"GET", "/control/log", &Endpoints::controlLog, true},
    {"GET", "/quickLogin", &Endpoints::quickLogin},
    {"GET", "/sns/", &Endpoints::signIn},
    {"GET", "/wechatSn/", &Endpoints::giftCodes},
    {"POST", "/wechatSn/", &Endpoints::giftCodes},
    {"POST", "/channel/", &Endpoints::channelCheck},
    {"GET", "/channel/", &Endpoints::channelCheck},
    {"POST", "/idcheck.php", &Endpoints::idCheck},
    {"POST", "/control", &Endpoints::control, true},
    {"POST", "/s", &Endpoints::webCommand}, // "/s1/cb.php"
};

Endpoints::Endpoints(World& world, int port, std::map<int, int> gamePorts)
    : world_(world),
      base_(rt::textOf("http://127.0.0.1:", port)),
      gamePorts_(std::move(gamePorts))
{}

Value Endpoints::services() const
{
    const auto at = [&](std::string_view path) { return Value(base_ + std::string(path)); };
    return rt::record({{"GET_SERVER_URLS", rt::array({at("/serverList.php"), at("/b/serverList.php")})},
                       {"RESOURCE_SERVERS", rt::array({at("/res"), at("/b/res")})},
                       {"LOG_PRINT_NET_URL", at("/edlog/l.php?k=")},
                       {"GIFT_CODE_URL", at("/wechatSn/getcode_new.php")},
                       {"ID_CHECK_URL", at("/idcheck.php")},
                       {"BASE64_CHARS_Encode", world_.signing.alphabet},
                       {"MD5_CHARS_Encode", world_.signing.suffix},
                       {"channels", channelSettings(world_.signing)},
                       {"publicKey", world_.content.publicKey()}});
}

WebAnswer Endpoints::answer(const WebRequest& request)
{
    std::string_view path = request.path;
    if (path.starts_with("/b/")) path.remove_prefix(2);
    for (const auto& [method, begin, answer, forTests] : endpoints) {
        if (request.method != method || !path.starts_with(begin)) continue;
        if (forTests && !world_.journal.isKept()) break;
        return rt::guarded(
            "web", [&] { return (this->*answer)(request, path.substr(begin.size())); }, WebAnswer{.status = 500});
    }
    return {.status = 404};
}

WebAnswer Endpoints::serverList(const WebRequest&, std::string_view)
{
    const Value servers = rt::array();
    const std::int64_t now = world_.clock.seconds();
    for (const auto& row : gameServers()) {
        const int id = row.ids.front();
        const auto port = gamePorts_.find(id);
        const Realm* realm = port == gamePorts_.end() ? nullptr : &world_.realmFor(rt::record({{"server", id}}));
        const Value ids = rt::array();
        for (const int one : row.ids)
            ids.push(one);
        servers.push(rt::record({{"host", "127.0.0.1"},
                                 {"port", realm ? port->second : 0},
                                 {"cutinto", row.state},
                                 {"sub_cutinto", 0},
                                 {"dot", row.load},
                                 {"name", row.name},
                                 {"create_time", (realm ? realm->begun() : now) - row.daysOpen * day},
                                 {"create_time_offset", 0},
                                 {"close_time", now + 3650 * day},
                                 {"time_zone", Clock::timeZone},
                                 {"nowTime", now},
                                 {"id", ids},
                                 {"web", rt::textOf(base_, "/s", id, "/")},
                                 {"msg", ""}}));
    }
    const Value list = rt::deepCopy(world_.offers.billboard.orElse(rt::record()));
    list.set("servers", servers);
    return json(list);
}

WebAnswer Endpoints::quickLogin(const WebRequest&, std::string_view) { return json(rt::record({{"quickSelf", true}})); }

// In place of WeChat: a code gives the token of the player who is called after it, and the token gives his name.
WebAnswer Endpoints::signIn(const WebRequest& request, std::string_view rest)
{
    const std::string code = field(request, "code"), player = field(request, "openid");
    if (rest == "oauth2/access_token" && !code.empty() && !field(request, "secret").empty())
        return json(rt::record({{"openid", "open" + code}, {"access_token", "token-open" + code}}));
    if (rest == "userinfo" && field(request, "access_token") == "token-" + player)
        return json(rt::record({{"openid", player}, {"nickname", "过客"}}));
    return json(rt::record({{"errcode", 1}}));
}

// In place of the channels, each in its own form: was that token given to that user?
WebAnswer Endpoints::channelCheck(const WebRequest& request, std::string_view rest)
{
    const auto& tickets = world_.offers.tickets;
    const auto holderOf = [&](const char* token) {
        const auto found = tickets.find(field(request, token));
        return found == tickets.end() ? "" : found->second;
    };
    const auto isHis = [&](const char* token, const char* user) {
        return !holderOf(token).empty() && holderOf(token) == field(request, user);
    };
    if (rest == "harwin") return {.body = isHis("sess", "uin") ? "SUCCESS" : "FAIL"};
    if (rest == "femi") { // it sends no token
        const auto isHe = [&](const auto& ticket) { return ticket.second == field(request, "open_id"); };
        return json(rt::record({{"code", std::ranges::any_of(tickets, isHe) ? "A0000" : "A0001"}}));
    }
    const bool passes = rest == "brosk" ? !holderOf("token").empty() : isHis("token", "open_id"); // it asks who it is
    return json(passes ? rt::record({{"code", "0"}, {"uin", holderOf("token")}}) : rt::record({{"code", "1"}}));
}

// {type 9999, lang, info: {language, vers}}: the configurations that the client lacks.
WebAnswer Endpoints::webCommand(const WebRequest& request, std::string_view rest)
{
    const int id = rt::plainIndex(rest.substr(0, rest.find('/')));
    if (!gamePorts_.contains(id) || !rest.ends_with("/cb.php")) return {.status = 404};
    const Value info = game::readSignedBody(field(request, "info"), world_.signing);
    Value reply = rt::record({{"msg", "error"}});
    if (info.isUndefined()) {
        reply.set("error", "请求签名错误");
        world_.journal.add("refusal", rt::record({{"of", request.path}, {"why", "signature"}}));
    } else if (field(request, "type") != "9999") {
        reply.set("error", "未知请求");
    } else {
        const Value changes = world_.content.changesSince(info["vers"], field(request, "lang"));
        reply = rt::record({{"msg", "ok"}, {"returndata", changes}});
    }
    const auto packed = rt::deflate(rt::bytesOf(rt::json::write(reply)));
    return {.body = std::string(rt::textIn(packed))};
}

// {uid}, and with a post {code}.
WebAnswer Endpoints::giftCodes(const WebRequest& request, std::string_view rest)
{
    const bool isOfStyles = rest == "textures/scenery/panorama_wash.png";
    if (const auto picture = rest == "gift.png" ? world_.content.asset("pages/help/gift.png")
                             : isOfStyles       ? world_.content.asset(std::string(rest))
                                                : std::nullopt)
        return {.type = "image/png", .body = std::string(rt::textIn(*picture))};
    if (rest != "getcode_new.php") return {.status = 404};
    const auto code = request.method == "POST" ? std::optional(field(request, "code")) : std::nullopt;
    return {.type = "text/html; charset=utf-8", .body = giftCodePage(world_, field(request, "uid"), code)};
}

WebAnswer Endpoints::idCheck(const WebRequest& request, std::string_view)
{
    return json(checkIdentity(world_, field(request, "account"), field(request, "realName"), field(request, "cardNo"),
                              field(request, "k")));
}

WebAnswer Endpoints::download(std::string_view path) const
{
    const auto bytes = world_.content.download(path);
    return bytes ? WebAnswer{.body = std::string(rt::textIn(*bytes))} : WebAnswer{.status = 404};
}

WebAnswer Endpoints::resource(const WebRequest&, std::string_view rest) { return download("res/" + std::string(rest)); }

WebAnswer Endpoints::package(const WebRequest&, std::string_view rest)
{
    const auto& offered = world_.offers.packages;
    if (const auto found = offered.find(rest); found != offered.end())
        return {.body = std::string(rt::textIn(found->second))};
    return download("package/" + std::string(rest));
}

WebAnswer Endpoints::errorLog(const WebRequest& request, std::string_view)
{
    const std::string text = field(request, "msg");
    rt::note("a client", text);
    world_.journal.add("upload", rt::record({{"text", text}}));
    return {};
}

WebAnswer Endpoints::control(const WebRequest& request, std::string_view)
{
    try {
        server::control(world_, rt::json::parse(request.body));
        return json(rt::record({{"ok", 1}}));
    } catch (const rt::Error& error) {
        return json(rt::record({{"error", error.text()}}), 400);
    }
}

WebAnswer Endpoints::controlLog(const WebRequest&, std::string_view) { return json(world_.journal.entries()); }

} // namespace server
