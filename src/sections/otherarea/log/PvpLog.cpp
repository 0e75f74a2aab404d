#include "sections/otherarea/log/PvpLog.h"

#include "basic/language/Say.h"
#include "basic/net/command/CityCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/rules/Tables.h"
#include "sections/help/LogRows.h"
#include "utils/resource/Resources.h"

namespace game {

using rt::Value;

namespace {

constexpr int mostTips = 10000;

std::string tipKey(int kind, int part) { return rt::textOf("newPvpTip_", kind, "_", part); }

std::string rowsOf(const Value& entries, const Value& tips)
{
    std::vector<LogLine> lines;
    for (const Value entry : entries.items()) {
        const Value what = tips[tipKey(rt::toInt(entry["outcome"]), entry["attacker"] != UserData::uid())];
        if (!what.isText()) continue;
        std::string text = rt::toText(what);
        for (const char* field : {"terms", "why"})
            if (const rt::Key details = rules::keyOf(entry[field])) text += say(details);
        const Value pieces = rt::record();
        for (const auto& [field, value] : entry.entries()) { // a text may name any of them
            const bool isPerson = field == "attackerName" || field == "defenderName";
            pieces.set(field, marked(isPerson ? "name" : "where", rt::toText(value)));
        }
        lines.insert(lines.begin(), {rt::toInt64(entry["ts"]), fillHoles(text, pieces)}); // the newest came first
    }
    if (!lines.empty()) return logRows(std::move(lines));
    return "<p class=\"empty\">" + rt::escapeHtml(say("pvpLog_empty")) + "</p>";
}

} // namespace

void PvpLog::initEvtFun()
{
    WebWindow::initEvtFun();
    listen(Logic110Editor::LOGEVENT, rt::handler(this, &PvpLog::onLog));
    DoPvpAction::getPvpLogs();
}

void PvpLog::onLog(const rt::Key&, const Value& entries)
{
    if (!page() || entries.isNothing()) return;
    const Value blank = Resources::readData(NAME, "res/pvplog/pvplog.htm", DataType::string);
    if (!blank.truthy()) return;
    showText(pageOf(say("pvpLog_title"), fillMarkers(rt::toText(blank), {{"@pvplog@", rowsOf(entries, tips())},
                                                                         {"@loginfo@", jsonForPage(tips())},
                                                                         {"@uid@", UserData::uid()}})));
}

const Value& PvpLog::tips()
{
    if (std::exchange(tipsVersion_, Value(Languages::ver())) == Value(Languages::ver())) return tips_;
    for (int kind = 0, part = 1; part > 0 && kind < mostTips; ++kind)
        for (part = 0; part < mostTips && Languages::isLanguageExist(tipKey(kind, part)); ++part)
            tips_.set(tipKey(kind, part), say(tipKey(kind, part)));
    return tips_;
}

} // namespace game
