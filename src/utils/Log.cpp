#include "utils/Log.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/io/Digest.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"
#include "utils/Channel.h"
#include "utils/LogView.h"
#include "utils/Session.h"
#include "utils/net/Net.h"

#include <iostream>
#include <set>

namespace game {

namespace {

using Configure = ApplicationConfigure;

std::set<std::uint32_t>& sentReports()
{
    static auto& sums = *new std::set<std::uint32_t>;
    return sums;
}

std::uint32_t sumOf(std::string_view text) { return rt::digest::crc32(rt::bytesOf(text)); }

// Who, where and which build, before the text itself.
std::string messageOf(std::string_view text)
{
    const auto orBlank = [](const std::string& known, const char* blank) { return known.empty() ? blank : known; };
    return rt::textOf(orBlank(Session::uid, " "), "|", orBlank(Session::serverId, " "), "|", Configure::CLIENT_VER, "|",
                      orBlank(Channel::source(), "  "), "|", Configure::PLANT_FORM, "|", Configure::BUILD_TIME, "|",
                      text);
}

void ignore() {}

void send(std::string_view text)
{
    const std::string source = Channel::source();
    const rt::HttpRequest request{.address = rt::textOf(Configure::LOG_PRINT_NET_URL, rt::random()),
                                  .method = "POST",
                                  .form = rt::record({{"msg", messageOf(text)},
                                                      {"kivsource", source.empty() ? "  " : source},
                                                      {"version", Configure::CLIENT_VER}})};
    if (!Net::addRequest(request, NetDataType::BINARY, rt::handler(&ignore), NetItemStyle::SINGLE))
        throw rt::Error("the queue of requests is not there yet");
}

// What this throws brings the report to standard error.
void hear(const rt::Report& report)
{
    std::string text(report.text);
    if (report.error) text = report.error->stack() + text;
    if (!report.module.empty()) text = rt::textOf("module：", report.module, "    ", text);
    const std::uint32_t sum = sumOf(text);
    if (sentReports().contains(sum)) return;
    send(text);
    sentReports().insert(sum);
}

} // namespace

void Log::start() { rt::setReportSink(&hear); }

void Log::save(std::string_view module, std::string_view text)
{
    if (!module.empty() && !text.empty()) rt::note(module, text);
}

void Log::pushLogToNet(std::string_view text, bool again)
{
    if (text.empty()) return;
    if (again) sentReports().erase(sumOf(text));
    rt::note({}, text);
}

void Log::print(std::string_view module, std::string_view text, std::uint32_t color)
{
    if (!run || !filter.allows(module)) return;
    std::cerr << '[' << module << "] " << text << '\n';
    LogView::print(module, text, color);
}

} // namespace game
