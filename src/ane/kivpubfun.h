// What only a phone can do or tell, through the maker's own extension. Its operations stand in the table of
// kivpubfun.cpp, and are called by their names:
//
//     const bool hasOpened = kivpubfun::tryCall("oepnQQGroup", {key}).truthy();
//
// It sends on the extension's "status" events, each after a "change", and the answer to "textFieldAlert".
#pragma once

#include "ane/NativeLibrary.h"

namespace game {

class kivpubfun final : public rt::Counted, public rt::EventDispatcher
{
public:
    static constexpr auto EXTENSION_ID = "com.kiv.ane.kivpubfun";
    static kivpubfun& getInstance() { return rt::singleton<kivpubfun>(); }

    static constexpr auto CHANGE = "change", KIVPUB_TEXTALERTEVENT = "kiv_textFieldAlertEvent"; // data {typeEvent}
    static constexpr auto NET_WIFI = "ReachableViaWiFi", NET_3G = "ReachableViaWWAN", NET_NO = "NotReachable";
    static constexpr auto FLAG_AUTO_CANCLE = "FLAG_AUTO_CANCLE", FLAG_NO_CLEAR = "FLAG_NO_CLEAR";
    static constexpr auto READ_RAW = "getResourcesFromRaw", READ_ASSETS = "getResourcesFromAssets",
                          READ_STREAM = "readByStream", READ_FILE = "readByFile", WRITE_STREAM = "writeByStream",
                          WRITE_FILE = "writeByFile"; // for "resCall"
    enum AndroidId
    {
        ANDROID_ID,
        ANDROID_MACADDRESS,
        ANDROID_SERIALNUM,
        ANDROID_IMSIS
    };

    static bool isSupported() { return Phone::isSupported(); }

    // Operations of one platform answer "notSupport" on the others. They and "getNetWorkInf" answer a failure with its
    // text; all others raise it, also where there is no extension.
    rt::Value call(std::string_view operation, rt::Arguments arguments = {});
    static rt::Value tryCall(std::string_view operation, const rt::Arguments& arguments = {}); // undefined for that

    std::string type; // the last status, in words

private:
    friend kivpubfun& rt::singleton<kivpubfun>();
    kivpubfun() = default;

    rt::Value callNative(const rt::Key& function, const rt::Arguments& arguments);
    void onStatus(rt::Event& event);

    NativeLibrary context_;
};

} // namespace game
