// From the bytes of the game socket to messages. The peer's part of our time is what zlib has of it.
#include "bench/Measure.h"
#include "stream/Frame.h"
#include "stream/message/AreaMessages.h"

using namespace game;
using rt::Value;

namespace {

constexpr int pushes = 100'000;
const rt::Bytes key{3, 1, 4, 1, 5, 9, 2, 6};

// What a server says all day: some values of the player have changed. About 300 bytes before they are packed.
rt::Bytes push(int number)
{
    const Value general = rt::record({{"lv", number % 90}, {"exp", number * 7}, {"timeStamp", 1'700'000'000 + number}});
    const Value message =
        rt::record({{"dataType", 10009},
                    {"timeStamp", 1'700'000'000 + number},
                    {"area", "qmPveu1000001"},
                    {"key", rt::array({"genData.g" + std::to_string(number % 300), "num.9", "vip"})},
                    {"value", rt::array({general, rt::record({{"num", number}, {"timeStamp", number}}),
                                         rt::record({{"level", 3}, {"name", "关羽"}})})},
                    {"cver", "1.3.4"}});
    return writeBody(GCArea, message);
}

struct Wire
{
    rt::Bytes all;
    std::vector<rt::ByteView> packed; // zlib's part of each frame
};

const Wire& wire(bool isEnciphered)
{
    static const auto make = [](rt::ByteView with) {
        Wire made;
        std::vector<std::size_t> ends;
        for (int i = 0; i < pushes; ++i) {
            const auto frame = writeFrame({.type = 1602, .body = push(i)}, with);
            made.all.insert(made.all.end(), frame.begin(), frame.end());
            ends.push_back(made.all.size());
        }
        for (std::size_t i = 0, begin = 0; i < ends.size(); begin = ends[i++])
            made.packed.push_back(rt::ByteView(made.all).subspan(begin + 5, ends[i] - begin - 5));
        return made;
    };
    static const Wire enciphered = make(key), clear = make({});
    return isEnciphered ? enciphered : clear;
}

const Measure reading(
    "100,000 pushes to messages", "zlib's part of it", 0,
    [] {
        rt::Bytes bytes = wire(true).all; // they are deciphered in place
        for (std::size_t at = 0; at < bytes.size();) {
            const auto frame = readFrame(std::span(bytes).subspan(at), key);
            at += std::size_t(frame.length);
            benchmark::DoNotOptimize(readBody(GCArea, frame.block->body));
        }
    },
    [] {
        for (const auto packed : wire(false).packed)
            benchmark::DoNotOptimize(rt::inflate(packed));
    });

} // namespace
