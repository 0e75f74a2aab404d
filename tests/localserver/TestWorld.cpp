#include "tests/localserver/TestWorld.h"

#include "runtime/value/Amf3.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"

#include <filesystem>
#include <fstream>
#include <httplib.h>

namespace test {

namespace fs = std::filesystem;

namespace {

void write(const fs::path& path, std::string_view text)
{
    fs::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << text;
}

// "http://127.0.0.1:1/res" in its two parts.
std::pair<std::string, std::string> split(const std::string& address)
{
    const auto slash = address.find('/', 8);
    return {address.substr(0, slash), address.substr(slash)};
}

TestWorld::Answer whole(const httplib::Result& result)
{
    if (!result) throw rt::Error("web: " + httplib::to_string(result.error()));
    return {result->status, result->body};
}

httplib::Client connect(const std::string& host, int patience = 60)
{
    httplib::Client client(host);
    client.set_read_timeout(patience);
    return client;
}

} // namespace

void writeContent(const std::string& folder)
{
    const auto table = [&](const char* edition, const char* name, const char* json) {
        write(fs::path(folder) / "web" / edition / "cfgs" / name, rt::textIn(rt::amf3::encode(rt::json::parse(json))));
    };
    table("1", "allcfginfo", R"({"ver":1,"allcfginfo":{"cfgType":0,"toLocal":1},"cityData":{"cfgType":0,"toLocal":1},
        "propCon":{"cfgType":0,"toLocal":1},"srvdiff":{"cfgType":1,"toLocal":1}})");
    table("1", "srvdiff", R"({"ver":1,"vipTopLv":19})");
    table("1", "cityData", R"({"ver":1,"cC4_5":{"masterId":"user0","lv":1},"cC4_6":{"masterId":"uG1001","lv":2}})");
    table("1", "genData", R"({"ver":1,"g1":{"masterId":"uG1001","lv":5}})");
    table("1", "vipInfo", R"({"ver":1,"vipIntegral":{"data":[0,10,100]}})");
    table("1", "propCon", R"({"ver":1,"prop1000":{},"prop1001":{},"prop1":{"mainType":1},
        "prop1033":{"stackType":1,"stackingTime":3600}})");
    table("2", "propCon", R"({"ver":2,"prop1000":{},"prop1001":{"prize":5},"prop1":{"mainType":1}})");
    write(folder + "/web/1/res/a1", "an old picture");
    write(folder + "/web/1/res/b2", std::string(1000, 'b'));
    write(folder + "/web/2/res/a1", "a new picture");
    write(folder + "/keys/public", "0123abcd\n");
}

namespace {
std::string newFolder()
{
    const auto folder = fs::temp_directory_path() / ("vermilion-test-" + std::to_string(::getpid()));
    fs::remove_all(folder);
    writeContent(folder / "out");
    return folder;
}
} // namespace

TestWorld::TestWorld(const std::vector<const server::Feature*>& features)
    : folder_(newFolder()),
      server_({.content = content(), .state = state(), .isControlled = true}, features)
{}

TestWorld::~TestWorld()
{
    stop();
    fs::remove_all(folder_);
}

void TestWorld::stop() { EXPECT_TRUE(server_.stop()); }

std::string TestWorld::address(std::string_view path) const
{
    return split(rt::toText(services()["GET_SERVER_URLS"][0])).first + std::string(path);
}

TestWorld::Answer TestWorld::get(const std::string& address, const std::string& range, int patience) const
{
    const auto [host, path] = split(address);
    return whole(
        connect(host, patience).Get(path, range.empty() ? httplib::Headers() : httplib::Headers{{"Range", range}}));
}

TestWorld::Answer TestWorld::post(const std::string& address, const std::map<std::string, std::string>& form) const
{
    const auto [host, path] = split(address);
    return whole(connect(host).Post(path, httplib::Params(form.begin(), form.end())));
}

Value TestWorld::control(const Value& verbs) const
{
    const auto [host, path] = split(address("/control"));
    return rt::json::parse(whole(connect(host).Post(path, rt::json::write(verbs), "application/json")).body);
}

Value TestWorld::log(std::string_view what) const
{
    const Value found = rt::array();
    for (const Value entry : rt::json::parse(get(address("/control/log")).body).items())
        if (entry["what"] == what) found.push(entry);
    return found;
}

int TestWorld::portOf(int server) const
{
    const Value list = rt::json::parse(post(rt::toText(services()["GET_SERVER_URLS"][0]), {}).body);
    for (const Value one : list["servers"].items())
        if (one["id"].indexOf(server) >= 0) return rt::toInt(one["port"]);
    return 0;
}

} // namespace test
