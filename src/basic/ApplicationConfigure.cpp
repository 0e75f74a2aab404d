/*
 * Holds the settings that the rest of the client reads: the font table, the addresses and keys
 * from the services file, and what the phone reports about itself. readServices has to run before
 * the service settings are used, and it throws if a required one is absent. The phone's details
 * are asked for at first need and then remembered.
 */
#include "basic/ApplicationConfigure.h"

#include "ane/kivpubfun.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "utils/ChannelSettings.h"

#include <filesystem>
#include <fstream>

namespace game {

namespace {

// Empty until readServices has succeeded; isServerGone relies on that.
std::string servicesFile;

}

// The size is part of the type: a row too many does not compile, but with one too few the array
// ends in an empty row. Change the 18 here and in the header along with the rows.
const std::array<FontRow, 18> ApplicationConfigure::FONTS{{
    {"fonts/X9.obj", "fonts/numbers.png", "bitmaoFontNum0"},
    {"fonts/X10.obj", "fonts/numbers.png", "bitmaoFontNum1"},
    {"fonts/roundNum.obj", "fonts/roundNum.png", "bitmaoFontNum2"},
    {"fonts/VIPnumber.obj", "fonts/VIPnumber.png", "bitmaoFontNum3"},
    {"fonts/hitRate.obj", "fonts/hitRate.png", "bitmaoFontNum4"},
    {"fonts/successRate.obj", "fonts/successRate.png", "bitmaoFontNum5"},
    {"fonts/EXP.obj", "fonts/EXP.png", "bitmaoFontNum6"},
    {"fonts/pingfang.obj", "fonts/pingfang.png", "bitmapFont"},
    {"fonts/font.obj", "fonts/font_0.png", "bitmaoFontNum7"},
    {"fonts/zhanli.obj", "fonts/zhanli.png", "bitmaoFontNum8"},
    {"fonts/huihe.obj", "fonts/huihe.png", "bitmapFontNum9"},
    {"fonts/enemyHP.obj", "fonts/enemyHP.png", "bitmapFontNum10"},
    {"fonts/number_0.obj", "fonts/number_0.png", "bitmapFontNum11"},
    {"fonts/number_1.obj", "fonts/number_1.png", "bitmapFontNum12"},
    {"fonts/lz_zymc.obj", "fonts/lz_zymc.png", "bitmapFontNum13", true},
    {"fonts/wenzi.obj", "fonts/wenzi_0.png", "bitmapFontNum14"},
    {"fonts/czsz.obj", "fonts/czsz_0.png", "bitmapFontNum15"},
    {"fonts/ljsz.obj", "fonts/ljsz_0.png", "bitmapFontNum16"},
}};

std::string ApplicationConfigure::languageName(const std::string& language)
{
    if (language == LANGUAGE_SIMPLIFIED) return "简体中文";
    if (language == LANGUAGE_TRADITIONAL) return "繁體中文";
    // Other languages have no display name here and come back as their own code.
    return language;
}

void ApplicationConfigure::readServices(const std::string& file)
{
    std::ifstream stream(file, std::ios::binary);
    if (!stream) throw rt::Error("the services file cannot be read: " + file);
    const rt::Value services = rt::json::parse(std::string(std::istreambuf_iterator<char>(stream), {}));
    // An entry that is absent or empty stops the start with a message naming it and the file.
    const auto textIn = [&](const rt::Value& value, const char* name) {
        if (value.text().empty()) throw rt::Error(rt::textOf("the services file lacks ", name, ": ", file));
        return std::string(value.text());
    };
    const auto text = [&](const char* name) { return textIn(services[name], name); };
    // A list needs at least one entry, and a single empty entry fails the whole list.
    const auto list = [&](const char* name) {
        std::vector<std::string> all;
        for (const rt::Value& one : services[name].items())
            all.push_back(textIn(one, name));
        if (all.empty()) throw rt::Error(rt::textOf("the services file lacks ", name, ": ", file));
        return all;
    };

    // All required values are read before one is assigned, so a throw leaves the earlier settings
    // whole. The order here has to match the one in std::tie below; several members share a type,
    // and a swap would compile unnoticed.
    std::tuple all(list("GET_SERVER_URLS"), list("RESOURCE_SERVERS"), text("LOG_PRINT_NET_URL"),
                   text("BASE64_CHARS_Encode"), text("MD5_CHARS_Encode"), text("publicKey"));
    std::tie(GET_SERVER_URLS, RESOURCE_SERVERS, LOG_PRINT_NET_URL, BASE64_CHARS_Encode, MD5_CHARS_Encode, publicKey) =
        std::move(all);
    // Kept as an absolute path, so a later change of the working directory does not make the file
    // seem gone.
    servicesFile = std::filesystem::absolute(file);
    // These three are optional and are taken over without a check.
    GIFT_CODE_URL = services["GIFT_CODE_URL"].text();
    ID_CHECK_URL = services["ID_CHECK_URL"].text();
    ChannelSettings::agreed = services["channels"];
}

bool ApplicationConfigure::isServerGone()
{
    std::error_code error;
    // Before readServices the answer is false. With an error code exists does not throw but
    // returns false, so a path that cannot be examined counts as gone too.
    return !servicesFile.empty() && !std::filesystem::exists(servicesFile, error);
}

rt::Value ApplicationConfigure::androidInfoObj()
{
    static auto& known = *new rt::Value(nullptr);
    if (!known.isNull()) return known;
    // A failed call or unreadable answer leaves null, so the next caller tries again; any other
    // answer is kept for the rest of the run.
    known = rt::attempt([] { return rt::json::parse(kivpubfun::tryCall("getPhoneStatus").text()); }, nullptr);
    return known;
}

std::string ApplicationConfigure::getAndroidType()
{
    std::string model = rt::toText(androidInfoObj()["MODEL"].orElse(""));
    // Shifts only a to z, by 32 (a is 97, A is 65), whatever the locale. Digits, signs and bytes
    // of other scripts stay, so "abc-1" becomes "ABC-1".
    std::ranges::transform(model, model.begin(), [](char c) { return c >= 'a' && c <= 'z' ? char(c - 32) : c; });
    return model;
}

} // namespace game
