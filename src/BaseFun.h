// Everyday helpers for lists, texts and classes, beside those of FunLib that are needed everywhere.
#pragma once

#include "runtime/value/ClassInfo.h"
#include "utils/FunLib.h"

namespace game {

class BaseFun : FunLib
{
public:
    using FunLib::Base64Decode;
    using FunLib::Base64Encode;
    using FunLib::ChangeValueFromObjByPath;
    using FunLib::DltNodeFromObjByPath;
    using FunLib::DltObj;
    using FunLib::GetValueFromObjByPath;
    using FunLib::JsonParse;
    using FunLib::JsonStringify;
    using FunLib::MD5Encode;
    using FunLib::PhpParse;
    using FunLib::PhpStringify;

    // The last place whose value equals this one loosely: the text "11" is found as the number 11. -1 when there is
    // none.
    static int indexOf(const rt::Value& list, const rt::Value& value);
    static void shuffleExchange(const rt::Value& list);

    // The array comes from ArrayPool, and the caller gives it back there.
    static rt::Value getStrSplit(std::string_view text, std::string_view separator);
    // Ends before the first piece that is empty.
    static std::string getJoinedStr(std::string_view st0 = {}, std::string_view st1 = {}, std::string_view st2 = {},
                                    std::string_view st3 = {}, std::string_view st4 = {}, std::string_view st5 = {});

    // --- Classes that may be found by name. A domain is where to look: &rt::Classes::find is the program itself.
    using Domain = const rt::ClassInfo*(std::string_view className);
    static const rt::ClassInfo* GetClassFromDomain(Domain* domain, std::string_view className);
    static rt::Value GetObjByClassName(Domain* domain, std::string_view className); // null when none can be made
    static const rt::ClassInfo* getObjectCls(const rt::Value& value);

    // Without the marks that some editors put before UTF-8 texts: the same buffer when it has none, else a new one, and
    // the old one is cleared.
    static rt::Ref<rt::ByteBuffer> KillBom(const rt::Ref<rt::ByteBuffer>& byteArr);
};

} // namespace game
