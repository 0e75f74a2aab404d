#include "basic/net/NetworkBasic.h"

#include "basic/ApplicationConfigure.h"
#include "basic/net/logic/LogicImport.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "stream/StreamManager.h"
#include "stream/message/AreaMessages.h"
#include "utils/DelayCall.h"
#include "utils/Log.h"
#include "utils/Notice.h"
#include "utils/SystemTime.h"

#include <deque>

namespace game {

using rt::Key;
using rt::Value;

const Key NetworkBasic::NET_CMD_RECIVED{"NET_CMD_RECIVED"};

namespace {

struct Push
{
    Key area;
    int logic;
    std::vector<PushedPair> pairs;
};

struct Hub
{
    bool isRunning = false, responds = true;
    std::unordered_map<int, rt::Ref<LogicEditorBase>> editors;
    std::deque<Push> waiting;
};
Hub& hub()
{
    static auto& one = *new Hub;
    return one;
}

std::string describe(const Push& push)
{
    const Value keys = rt::array(), values = rt::array();
    for (const auto& [key, value] : push.pairs) {
        keys.push(key);
        values.push(value);
    }
    return rt::textOf(" area:", push.area.text(), " logic:", push.logic, " keys:", keys.join(","),
                      " values:", rt::json::write(values));
}

void trace(const char* what, const Push& push)
{
    if (Log::run) Log::print(NetworkBasic::NAME, what + describe(push));
}

// Oldest first. A pair without a stamp keeps its place; equal stamps may change theirs.
void order(std::vector<PushedPair>& pairs)
{
    static const Key timeStamp{"timeStamp"};
    std::vector<double> stamps;
    for (const auto& [key, value] : pairs)
        stamps.push_back(rt::toNumber(value[timeStamp]));
    for (std::size_t i = 0; i < pairs.size(); ++i)
        for (std::size_t j = i + 1; j < pairs.size(); ++j)
            if (stamps[i] > stamps[j]) {
                std::swap(stamps[i], stamps[j]);
                std::swap(pairs[i], pairs[j]);
            }
}

void offer(LogicEditorBase& editor, Push& push)
{
    order(push.pairs);
    editor.exeComPre(push.area, push.pairs);
    std::erase_if(push.pairs, [&](const PushedPair& pair) {
        // What fails once would fail each time, so it counts as taken.
        return rt::guarded(NetworkBasic::NAME, [&] { return editor.exeCom(push.area, pair.key, pair.value); }, true);
    });
    editor.exeComPost(push.area, push.pairs);
}

void execute(Push push)
{
    const auto found = hub().editors.find(push.logic);
    if (found == hub().editors.end())
        return Log::save(NetworkBasic::NAME, "执行命令时无法找到处理类实例" + describe(push));
    const auto editor = found->second;
    if (hub().responds) rt::guarded(NetworkBasic::NAME, [&] { offer(*editor, push); });
    if (push.pairs.empty()) return;
    trace("推入轮询命令", push);
    hub().waiting.push_back(std::move(push));
}

void receive(rt::Event& event)
{
    const Value& message = event.data;
    Push push{rt::toText(message["area"]), rt::toInt(message["dataType"]), {}};
    const Value keys = message["key"], values = message["value"];
    for (int i = 0; i < std::min(keys.size(), values.size()); ++i)
        push.pairs.push_back({rt::toText(keys[i]), values[i]});
    trace("接收服务器命令", push);
    SystemTime::setTimestamp(1000.0 * rt::toUint(message["timeStamp"])); // whose 32 bits last until 2106
    execute(std::move(push));
    Notice::dispatchEvent(NetworkBasic::NET_CMD_RECIVED);
}

// One a second, and only while there are stores that could take it.
void poll()
{
    if (hub().waiting.empty() || !UsrDtSystem::instance().running()) return;
    Push push = std::move(hub().waiting.front());
    hub().waiting.pop_front();
    trace("轮询处理命令", push);
    execute(std::move(push));
}

} // namespace

void NetworkBasic::init()
{
    if (std::exchange(hub().isRunning, true)) return;
    enterLogicEditors();
    DelayCall::addTimeEvtFun(NAME, rt::handler(&poll), 0, 0, 1000, {}, false);
    StreamManager::instance().addEventListener(GCArea.event, rt::handler(&receive));
}

void NetworkBasic::putCommand(const Key& area, int command, const Value& par)
{
    static const Message& message = *new Message(CGArea); // one for all commands, so all have its id
    if (area.text().empty()) return;
    if (Log::run) {
        const std::string info = par.isNothing() ? "" : rt::json::write(par);
        Log::print(NAME, rt::textOf("发送请求命令 area:", area.text(), " command:", command, " info:", info));
    }
    message.fields.set("area", area);
    message.fields.set("cver", ApplicationConfigure::CLIENT_VER);
    message.fields.set("dataType", command);
    message.fields.set("info", par);
    StreamManager::instance().SendMessage(message);
}

void NetworkBasic::addEditor(int logic, const rt::Ref<LogicEditorBase>& editor) { hub().editors[logic] = editor; }

void NetworkBasic::respond(bool respond) { hub().responds = respond; }

} // namespace game
