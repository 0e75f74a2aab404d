#include "ane/kivpubfun.h"

#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"

namespace game {

using rt::Value;

namespace {

enum Result
{
    TEXT, // null for anything else
    FLAG,
    ANY,
    EMPTY, // "", whatever came
    NONE
};
enum Guard
{
    RAISES,
    CAUGHT,
    ANDROID_ONLY, // and caught
    IOS_ONLY
};
struct Operation
{
    std::string_view name;
    const char* defaults; // one for each argument that is passed on
    Result result;
    Guard guard = RAISES;
    const char* native = nullptr; // where it is not the name
};

constexpr auto sevenArguments = "[null, null, null, null, null, null, null]";
constexpr Operation operations[]{
    {"textFieldAlert", R"([null, "", "确定", "取消"])", NONE, IOS_ONLY, "showFieldAlert"},
    {"getNetWorkInf", "[]", TEXT, CAUGHT, "kivCheckNetWork"},
    {"moveToBack", "[]", EMPTY, ANDROID_ONLY, "kivMoveToBack"},
    {"getCpuInfo", "[]", TEXT, ANDROID_ONLY, "kivGetCpuInfo"},
    {"getSystemMemory", "[]", TEXT, ANDROID_ONLY, "kivGetSystemMemory"},
    {"getSDCardInfo", "[]", TEXT, ANDROID_ONLY, "kivGetSDCardInfo"},
    {"showGame", "[null, null]", EMPTY, ANDROID_ONLY, "kivShowGame"},
    {"loadFile", "[null, null]", EMPTY, ANDROID_ONLY, "kivLoadFile"},
    {"showNotification", R"([null, null, null, null, "FLAG_AUTO_CANCLE", 2130837507])", EMPTY, ANDROID_ONLY,
     "kivShowNotification"},
    {"clearNotification", "[null]", EMPTY, ANDROID_ONLY, "kivClearNotification"},
    {"alarmNotify", R"([null, null, null, null, null, null, "FLAG_AUTO_CANCLE", 2130837507])", EMPTY, ANDROID_ONLY,
     "kivAlarmNotify"},
    {"ClearlarmNotify", "[0]", EMPTY, ANDROID_ONLY, "kivClearAlarmNotify"},
    {"setNetworkListener", "[]", TEXT, RAISES, "kivNetworkChangeInit"},
    {"installApk", "[null]", TEXT},
    {"unInstallApk", "[null]", TEXT},
    {"getAndroidAddress", "[]", TEXT},
    {"getAndroidID", "[null]", TEXT},
    {"getApkInfo", "[]", TEXT},
    {"sendApp", "[]", TEXT},
    {"systemShare", "[null, null, null, null]", NONE},
    {"getEGLContext", "[]", FLAG},
    {"getPackName", "[]", TEXT},
    {"getPhoneStatus", "[]", TEXT},
    {"getMem", "[]", TEXT},
    {"gotoShop", R"([""])", TEXT},
    {"isAppInstalled", R"([""])", FLAG},
    {"killOtherProcesses", "[]", NONE},
    {"restartApp", "[1]", NONE},
    {"sceenInit", "[]", NONE},
    {"timerService", "[null, null, null]", NONE},
    {"phpCall", "[null, null, null]", NONE},
    {"setDefaultLanguages", R"(["zh-Hans"])", TEXT},
    {"resCall", "[null, null, null]", TEXT},
    {"setSoftkeyboardShow", R"(["0"])", TEXT},
    {"modifySystemDefinition", R"(["wm size 480x800"])", TEXT},
    {"kivBatteryLevelChangeInit", "[]", NONE},
    {"getBatteryLevel", "[]", TEXT},
    {"isCanRecord", "[]", FLAG},
    {"showBar", "[]", FLAG},
    {"hideBar", "[]", FLAG},
    {"kivExit", "[]", TEXT},
    {"oepnQQGroup", R"([null, ""])", FLAG},
    {"addShortCut", R"([null, ""])", FLAG},
    {"downloadApk", R"([""])", FLAG},
    {"startDownloadExt", R"([""])", FLAG},
    {"googleCall", sevenArguments, ANY},
    {"callSDK", sevenArguments, ANY},
};
constexpr Operation setSceenMode{"setSceenMode", "[]", TEXT, ANDROID_ONLY, "kivSetSceenMode"}; // guarded, but raises

const Operation& operationNamed(std::string_view name)
{
    if (name == setSceenMode.name) return setSceenMode;
    const auto found = std::ranges::find(operations, name, &Operation::name);
    if (found == std::end(operations)) throw rt::Error(rt::textOf("the device extension has no ", name));
    return *found;
}

rt::Arguments filledUp(rt::Arguments arguments, const Value& defaults)
{
    arguments.resize(std::size_t(defaults.size()));
    for (int i = 0; Value & argument : arguments)
        if (const Value otherwise = defaults[i++]; argument.isUndefined()) argument = otherwise;
    return arguments;
}

Value typed(const Value& answer, Result result)
{
    switch (result) {
    case TEXT: return answer.isText() ? answer : nullptr;
    case FLAG: return answer.truthy();
    case ANY: return answer;
    case EMPTY: return "";
    default: return nullptr;
    }
}

} // namespace

Value kivpubfun::call(std::string_view name, rt::Arguments arguments)
{
    const Operation& operation = operationNamed(name);
    if ((operation.guard == ANDROID_ONLY && !Phone::isAndroid()) || (operation.guard == IOS_ONLY && !Phone::isIOS()))
        return "notSupport";
    try {
        return typed(callNative(operation.native ? operation.native : name,
                                filledUp(std::move(arguments), rt::json::parse(operation.defaults))),
                     operation.result);
    } catch (const rt::Error& error) {
        if (operation.guard == RAISES || &operation == &setSceenMode) throw;
        return error.text();
    }
}

Value kivpubfun::tryCall(std::string_view operation, const rt::Arguments& arguments)
{
    return rt::attempt([&] { return getInstance().call(operation, arguments); }, Value());
}

Value kivpubfun::callNative(const rt::Key& function, const rt::Arguments& arguments)
{
    if (context_.findOnPhone(EXTENSION_ID)) context_.listen(rt::handler(this, &kivpubfun::onStatus));
    if (!context_) throw rt::Error("this device has no extension");
    return context_.call(function, arguments);
}

void kivpubfun::onStatus(rt::Event& event)
{
    const Value code = event.data["code"], level = event.data["level"];
    type = rt::textOf("e.code:", code, "  e.level:", level);
    dispatchEvent(CHANGE);
    dispatchEvent(event);
    if (code == "textAlertCallBack") dispatchEvent(KIVPUB_TEXTALERTEVENT, rt::record({{"typeEvent", level}}));
}

} // namespace game
