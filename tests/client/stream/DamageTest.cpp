// Whatever a broken or hostile server sends, the client neither fails nor grows. Inputs are damaged behind one layer
// after the other, for damage at the outermost seldom gets past the next.
#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "stream/Frame.h"
#include "stream/message/AreaMessages.h"
#include "stream/message/FrameMessages.h"
#include "stream/message/Registered.h"
#include "stream/message/SessionMessages.h"
#include "utils/data/CompactJson.h"

#include <iostream>
#include <random>
#include <sys/resource.h>

using namespace game;
using rt::Bytes;

namespace {

// Feeds damaged frames, message bodies and JSON texts to the readers of the stream and checks that
// they get through with bounded memory. Each input starts as something valid, is spoiled at one
// chosen layer and then takes the normal way inwards from there: deciphering, unpacking, reading
// the fields. Counters show how far the inputs came, so a run in which nearly all stop at the
// outermost layer can be seen. The random numbers have a fixed seed, which makes each run repeat
// the same inputs.
constexpr std::string_view trees[] = {
    R"([{"id":5,"name":"吕布","lv":[1,2.50,-3e2],"ok":true,"no":null},{"a\"b\\":"\u66F9\n"}])",
    R"({"uG1":{"timeStamp":1700000000,"0":{"1":{"2":{}}}},"k":"","x":[[[[]]]]})",
};

// The pointers are kept after the loop's copies of the lists are gone, so the lists must be views
// of tables that outlive the test.
std::vector<const MessageType*> allTypes()
{
    std::vector<const MessageType*> all{&GCCryptKey,   &GCLoginAccount, &GCVersion,
                                        &GCServerInfo, &GCPlayerOnline, &GCArea};
    for (const auto types : {chatMessages(), levelMessages(), fightWorldMessages(), teamMessages()})
        for (const MessageType& type : types)
            all.push_back(&type);
    return all;
}

class Damage
{
public:
    void run(int inputs)
    {
        // Every second turn is JSON, so half of the inputs are texts, and the other three layers
        // get a sixth each.
        constexpr Layer turns[] = {json, wire, json, deciphered, json, inflated};
        for (int i = 0; i < inputs; ++i)
            spoil(turns[i % std::size(turns)], *types_[index(types_.size())]);
    }

    // Indexed by Layer, so the order of the enum must stay in step with the output in survive.
    std::array<int, 4> reached{}; // frames, whole frames, bodies, JSON texts

private:
    enum Layer
    {
        wire,
        deciphered,
        inflated,
        json
    };

    void spoil(Layer layer, const MessageType& type)
    {
        if (layer == json) return read(text(trees[index(2)]));
        Bytes body = bodyOf(type);
        if (layer == inflated) {
            damage(body);
            return read(type, body);
        }
        Bytes frame = writeFrame({.type = std::uint16_t(type.type), .body = body});
        // Damage done before enciphering comes out of the deciphering as it was made and so
        // reaches the readers behind it; the first five bytes are spared. Damage on the wire comes
        // after enciphering and may hit any byte of the frame.
        if (layer == deciphered) damage(frame, 5);
        encipher(std::span(frame).subspan(1), key_);
        if (layer == wire) damage(frame);
        ++reached[wire];
        const auto result = readFrame(frame, key_);
        // A frame can have a length and still yield no block, so whole frames and bodies read are
        // counted apart.
        reached[deciphered] += result.length > 0;
        if (result.block) read(type, result.block->body);
    }

    // The count must not be 0, which is why damage stops when no bytes are left beyond from.
    std::size_t index(std::size_t count) { return random_() % count; }

    void damage(Bytes& bytes, std::size_t from = 0)
    {
        constexpr std::uint8_t telling[] = {0,   0xFF, 0x7F, 0x80, '{', '[', '"', '\\',
                                            ',', '}',  ']',  ':',  'u', '-', '1'};
        for (auto times = 1 + index(4); times && bytes.size() > from; --times) {
            // Both stay inside the bytes: with 10 bytes and from = 5, at lies between 5 and 9, and
            // for at = 8 the length is 1 or 2. The end is therefore never past the last byte.
            const std::size_t at = from + index(bytes.size() - from), length = index(bytes.size() - at) + 1;
            const auto place = bytes.begin() + std::ptrdiff_t(at), end = place + std::ptrdiff_t(length);
            switch (index(6)) {
            case 0: *place ^= std::uint8_t(1 << index(8)); break;
            case 1: *place = telling[index(std::size(telling))]; break;
            case 2: bytes.erase(place, end); break;
            case 3: bytes.resize(at); break;
            case 4: {
                // The piece is copied first, because a vector must not insert a range of its own
                // elements.
                const Bytes again(place, end);
                bytes.insert(place, again.begin(), again.end());
                break;
            }
            default: bytes.insert(place, index(64) + 1, telling[index(std::size(telling))]);
            }
        }
    }

    std::string text(std::string_view whole)
    {
        Bytes bytes(whole.begin(), whole.end());
        damage(bytes);
        return std::string(rt::textIn(bytes));
    }

    Bytes bodyOf(const MessageType& type)
    {
        // Fills every field up to the first without a name: a whole tree for the JSON kinds, a
        // word for text and 7 for the rest, so that the body is valid before it is damaged.
        const rt::Value fields = rt::record();
        for (const Field& field : type.fields) {
            if (field.name.empty()) break;
            const bool isTree = field.kind == Field::json || field.kind == Field::ownJson;
            fields.set(field.name, isTree ? trees_[index(2)] : field.kind == Field::text ? rt::Value("text") : 7);
        }
        return writeBody(type, fields);
    }

    void read(const MessageType& type, const Bytes& body)
    {
        ++reached[inflated];
        readBody(type, body);
    }

    void read(const std::string& damaged)
    {
        ++reached[json];
        // The text is closed with a zero byte and read as the body of a message, then read
        // directly in both styles. readBody is called bare, so an exception from it fails the
        // test, while readCompactJson may refuse a text inside rt::attempt.
        readBody(GCServerInfo, rt::bytesOf(damaged + '\0'));
        for (const JsonStyle style : {JsonStyle::web, JsonStyle::local})
            rt::attempt([&] { return readCompactJson(damaged, style); }, {});
    }

    std::mt19937_64 random_{1};
    const std::vector<const MessageType*> types_ = allTypes();
    const rt::Value trees_[2] = {rt::json::parse(trees[0]), rt::json::parse(trees[1])};
    const Bytes key_{7, 77, 177};
};

void survive(int inputs)
{
    rt::setReportSink([](const rt::Report&) {});
    Damage damage;
    damage.run(inputs);
    const auto& reached = damage.reached;
    std::cout << "Of " << inputs << " inputs " << reached[0] << " were frames, " << reached[1] << " of them whole; "
              << reached[2] << " bodies and " << reached[3] << " JSON texts were read.\n";
    EXPECT_GE(reached[3], inputs / 2);
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    // Linux gives the peak in kilobytes, hence the division. It is the peak of the whole process,
    // so tests run before this one in the same process count too.
    EXPECT_LT(used.ru_maxrss / 1024, 500) << "megabytes";
}

} // namespace

TEST(Damage, IsSurvived) { survive(20'000); }

// Has a suite name of its own, so a filter on Damage.* leaves it out.
TEST(DamageLong, IsSurvivedAMillionTimes) { survive(1'000'000); }
