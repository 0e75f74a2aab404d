#include "utils/server/Servers.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "runtime/value/Random.h"
#include "runtime/value/Subscribers.h"
#include "utils/Channel.h"
#include "utils/Cookie.h"
#include "utils/Log.h"
#include "utils/Session.h"
#include "utils/net/Net.h"

#include <deque>

namespace game {

using rt::Value;
using Item = Servers::Item;

namespace {

constexpr const char* NAME = "Servers";
const rt::Key lastUrl{"serverListUrl"};

// Where newcomers go, from the best.
constexpr ServerIconState preferred[] = {ServerIconState::NEW,  ServerIconState::NOMAL,       ServerIconState::HOT,
                                         ServerIconState::TEST, ServerIconState::MAINTENANCE, ServerIconState::STOP};

struct State
{
    std::vector<std::string> urls;
    std::vector<Item> servers;
    Value reply;
    Item current;
    bool isAuto = false, isDefault = false;
    rt::Subscribers<const Item&> changes{NAME};

    // The refresh under way
    bool isRunning = false;
    std::deque<std::string> untried;
    std::string url; // that is being tried
    int attempt = 0;
    Value form;
    std::vector<Servers::RefreshHandler> waiting;
};

State& state()
{
    static auto& one = *new State;
    return one;
}

std::string textIn(const Value& value) { return rt::toText(value.orElse("")); }

// None for an entry that nobody could use.
Item readItem(const Value& entry)
{
    const Item item = rt::make<ServerItem>();
    for (const Value& id : entry["id"].items()) {
        const bool isNumber = !id.isNothing() && std::isfinite(rt::toNumber(id));
        if (isNumber && !std::ranges::count(item->ids, rt::toInt(id))) item->ids.push_back(rt::toInt(id));
    }
    item->host = textIn(entry["host"]);
    if (item->ids.empty() || item->host.empty()) return {};

    item->port = rt::toInt(entry["port"]);
    item->name = textIn(entry["name"]);
    const int id = item->ids.front();
    if (id == 5 || id == 15) item->name = textIn(Channel::sourceObj()[rt::textOf("sname", id)].orFalsy(item->name));
    item->iconState = ServerIconState(rt::toInt(entry["cutinto"]));
    item->subCutinto = rt::toInt(entry["sub_cutinto"]);
    item->dotState = ServerDotState(rt::toInt(entry["dot"]));
    item->domains = {textIn(entry["web"])};
    item->msg = textIn(entry["msg"]);
    item->createTime = rt::toInt64(entry["create_time"]);
    item->createTimeOffset = rt::toInt(entry["create_time_offset"]);
    item->closeTime = rt::toInt64(entry["close_time"]);
    item->timeZone = rt::toInt(entry["time_zone"]);
    item->nowTime = rt::toUint(entry["nowTime"]);
    return item;
}

// --- The refresh

void onReply(const NetAnswer& answer);

void finish(bool ok, const std::string& reason)
{
    state().isRunning = false;
    for (const auto& handler : std::exchange(state().waiting, {}))
        rt::guarded(NAME, [&] { handler(ok, reason); });
}

// The next address, or the end with the reason why the last one failed.
void tryNext(const std::string& reason)
{
    auto& all = state();
    if (all.untried.empty()) return finish(false, reason);
    all.url = all.untried.front();
    all.untried.pop_front();
    ++all.attempt;
    const auto id =
        Net::addRequest({.address = rt::textOf(all.url, "?k=", rt::random()), .method = "POST", .form = all.form},
                        NetDataType::TEXT, rt::handler(&onReply));
    if (!id) finish(false, reason);
}

void takeList(const Value& entries)
{
    Cookie::basic().set(lastUrl, state().url);
    Cookie::flush();
    state().servers.clear();
    for (const Value& entry : entries.items())
        if (const Item item = readItem(entry)) state().servers.push_back(item);
    if (!state().current) Servers::setCurServer(Servers::getDefaultServer());
    finish(true, "");
}

void onReply(const NetAnswer& answer)
{
    const Value reply = rt::attempt([&] { return rt::json::parse(answer.text); }, {});
    if (reply.isRecord())
        state().reply = reply;
    else
        Log::save(NAME, answer.text);
    const Value info = reply["info"].orElse({});
    if (reply["servers"].isArray() && info.isUndefined()) return takeList(reply["servers"]);

    const std::string reason = reply.isRecord() ? textIn(info) : answer.text;
    const std::string why = info.isUndefined() ? "" : ": " + reason;
    Log::save(NAME, rt::textOf("第", state().attempt, "次更新服务器列表失败", why));
    tryNext(reason);
}

} // namespace

void Servers::setServerUrls(const std::vector<std::string>& urls)
{
    if (!urls.empty()) state().urls = urls;
}

void Servers::refreshServers(const std::string& source, std::string_view ver, const RefreshHandler& handler)
{
    auto& all = state();
    if (source.empty() || ver.empty()) return;
    if (handler && !std::ranges::count(all.waiting, handler)) all.waiting.push_back(handler);
    if (all.isRunning) return;

    all.isRunning = true;
    all.attempt = 0;
    all.untried.assign(all.urls.begin(), all.urls.end());
    const auto last = std::ranges::find(all.untried, Cookie::basic()[lastUrl].text());
    if (last != all.untried.end()) std::rotate(all.untried.begin(), last, last + 1);
    all.form = rt::record({{"source", source}, {"ver", ver}, {"language", ApplicationConfigure::LANGUAGE}});
    tryNext("");
}

const std::vector<Item>& Servers::servers() { return state().servers; }

const Value& Servers::serversObj() { return state().reply; }

Item Servers::getServerById(int id)
{
    for (const Item& server : servers())
        if (std::ranges::count(server->ids, id)) return server;
    return {};
}

int Servers::getNowServerId(int id)
{
    if (const Item server = getServerById(id)) return server->ids.front();
    if (!servers().empty()) Log::save(NAME, rt::textOf("can not find serverId from getNowServerId:", id));
    return -1;
}

bool Servers::isServerOpen(const ServerItem& server) { return std::int64_t(server.nowTime) >= server.createTime; }

Item Servers::getDefaultServer()
{
    if (const Value user = Cookie::getLastLoginUser(); user.isRecord()) {
        if (const Item server = getServerById(rt::toInt(user["serverID"]))) {
            state().isDefault = false;
            return server;
        }
    }
    if (servers().empty()) return {};
    state().isDefault = true;
    for (const ServerIconState wanted : preferred) {
        std::vector<Item> best;
        for (const Item& server : servers()) {
            if (server->iconState != wanted || !isServerOpen(*server)) continue;
            if (!best.empty() && server->subCutinto > best.front()->subCutinto) best.clear();
            if (best.empty() || server->subCutinto == best.front()->subCutinto) best.push_back(server);
        }
        if (!best.empty()) return best[std::size_t(rt::randomIndex(int(best.size())))];
    }
    return servers().front(); // none is open
}

// --- The current server

const Item& Servers::curServer() { return state().current; }

void Servers::setCurServer(Item server, bool isAuto)
{
    if (!server) return;
    state().isAuto = isAuto;
    if (state().current != server) {
        state().current = server;
        Net::setDomains(server->domains);
        Session::serverIds = server->ids;
        Session::timeZone = server->timeZone;
        state().changes.call(server);
    }
    if (!isAuto) state().isDefault = false; // also if he has confirmed the one that was chosen for him
}

bool Servers::isAuto() { return state().isAuto; }

bool Servers::isDefaultServer() { return state().isDefault; }

void Servers::addServerChangeHandler(const ChangeHandler& handler, int priority)
{
    state().changes.add(handler, priority);
}

void Servers::dltServerChangeHandler(const ChangeHandler& handler) { state().changes.remove(handler); }

} // namespace game
