#include "BaseFun.h"

#include "runtime/value/Random.h"
#include "runtime/value/Text.h"
#include "utils/ObjectPool.h"

namespace game {

int BaseFun::indexOf(const rt::Value& list, const rt::Value& value)
{
    int place = list.size() - 1;
    while (place >= 0 && !rt::looseEquals(list[place], value))
        --place;
    return place;
}

void BaseFun::shuffleExchange(const rt::Value& list)
{
    const int count = list.size();
    if (count < 2) return;
    for (int i = 0; i < count * 20; ++i) {
        const int one = rt::randomIndex(count), other = rt::randomIndex(count);
        list.swap(one, other);
    }
}

rt::Value BaseFun::getStrSplit(std::string_view text, std::string_view separator)
{
    const rt::Value pieces = ArrayPool::getItem();
    for (const auto& piece : rt::split(text, separator))
        pieces.push(piece);
    return pieces;
}

std::string BaseFun::getJoinedStr(std::string_view st0, std::string_view st1, std::string_view st2,
                                  std::string_view st3, std::string_view st4, std::string_view st5)
{
    std::string all;
    for (const auto piece : {st0, st1, st2, st3, st4, st5}) {
        if (piece.empty()) break;
        all += piece;
    }
    return all;
}

const rt::ClassInfo* BaseFun::GetClassFromDomain(Domain* domain, std::string_view className)
{
    return domain && !className.empty() ? domain(className) : nullptr;
}

rt::Value BaseFun::GetObjByClassName(Domain* domain, std::string_view className)
{
    const auto* found = GetClassFromDomain(domain, className);
    if (!found) return nullptr;
    return rt::attempt([&]() -> rt::Value { return found->create(); }, nullptr);
}

const rt::ClassInfo* BaseFun::getObjectCls(const rt::Value& value)
{
    const auto object = value.as<rt::Object>();
    return object ? &object->info() : rt::Classes::find(value.className());
}

rt::Ref<rt::ByteBuffer> BaseFun::KillBom(const rt::Ref<rt::ByteBuffer>& byteArr)
{
    constexpr std::string_view mark = "\xEF\xBB\xBF";
    auto rest = rt::textIn(byteArr->view());
    while (rest.starts_with(mark))
        rest.remove_prefix(mark.size());
    byteArr->setPosition(0);
    if (rest.size() == byteArr->length()) return byteArr;
    const auto bytes = rt::bytesOf(rest);
    const auto clean = rt::make<rt::ByteBuffer>(rt::Bytes(bytes.begin(), bytes.end()));
    byteArr->clear();
    return clean;
}

} // namespace game
